/*
 * Puts the target at one of two stored positions on each visibility change, and does nothing
 * without a target.
 */
#include "ui/SwitchPosition.h"

#include "engine/LayoutBuilder.h"
#include "ui/ObjectList.h"

namespace
{
COMPONENT(SwitchPosition)
}

void SwitchPosition::created()
{
    // A target that is already set takes precedence over the path from the layout.
    if (!target && !targetPath_.empty()) target = ObjectList::find(*this, targetPath_);
}

void SwitchPosition::enabled()
{
    if (target) target->setPosition(enablePosition);
}

void SwitchPosition::disabled()
{
    if (target) target->setPosition(disablePosition);
}

void SwitchPosition::SetEnablePosition()
{
    if (target) enablePosition = target->position();
}

void SwitchPosition::SetDisablePosition()
{
    if (target) disablePosition = target->position();
}
