/*
 * Stores the state, then activates one object list and deactivates the other.
 */
#include "ui/UISwitch.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UISwitch)
}

void UISwitch::OnSwitch(bool value)
{
    _value = value;
    m_On.setActive(*this, value);
    m_Off.setActive(*this, !value);
}
