#pragma once

#include "ui/ObjectList.h"

/// Switch that shows some objects while it is on, and other objects while it is off.
class UISwitch : public Component
{
public:
    ObjectList m_On, m_Off;

    bool value() const { return _value; }
    void setValue(bool value)
    {
        if (value != _value) OnSwitch(value);
    }
    void OnSwitch(bool value);

    LAYOUT_FIELDS(m_On, m_Off, (_value, "value"))
    LAYOUT_HANDLERS(OnSwitch)

protected:
    void started() override { OnSwitch(_value); }

private:
    bool _value = false;
};
