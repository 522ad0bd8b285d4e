/*
 * Shows or hides three buttons by the first three of UILoginActivate's four store flags, then has
 * the table arrange them again.
 */
#include "frontend/UIAccLinkActivate.h"

#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "frontend/UILoginActivate.h"

namespace
{
COMPONENT(UIAccLinkActivate)
}

void UIAccLinkActivate::started()
{
    const auto shown = UILoginActivate::ShownIn(Purchase::GetMarkeType());
    for (size_t i = 0; i < activeObjects.size(); ++i)
        if (activeObjects[i]) activeObjects[i]->setActive(shown[i]);
    uiTable->reposition();
}
