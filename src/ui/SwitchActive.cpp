/*
 * Gives the first list the requested state and the second its opposite.
 */
#include "ui/SwitchActive.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(SwitchActive)
}

void SwitchActive::UpdateActive(bool bActive)
{
    listActivate.setActive(*this, bActive);
    listDeactivate.setActive(*this, !bActive);
}
