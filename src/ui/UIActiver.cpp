/*
 * Switches two object lists to opposite states on request.
 */
#include "ui/UIActiver.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIActiver)
}

void UIActiver::Execute(bool active)
{
    active_list.setActive(*this, active);
    inactive_list.setActive(*this, !active);
}
