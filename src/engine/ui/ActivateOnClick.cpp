/*
 * On a click, sets the active state of a target that is looked up by path on first need and then
 * kept.
 */
#include "engine/ui/ActivateOnClick.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/ToggledObjects.h"

namespace
{
COMPONENT(ActivateOnClick)
}

void ActivateOnClick::clicked()
{
    if (!target && !targetPath_.empty()) target = ToggledObjects::findAround(object(), targetPath_);
    if (target) target->setActive(state);
}
