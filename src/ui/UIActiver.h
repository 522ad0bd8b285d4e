#pragma once

#include "ui/ObjectList.h"

/// Shows some objects and hides others when its own object is shown, if `triggerEnable` is true. Does the reverse when its own
/// object is hidden, if `triggerDisable` is true.
class UIActiver : public Component
{
public:
    bool triggerEnable = true, triggerDisable = false;
    ObjectList active_list, inactive_list;

    void Execute(bool active);
    void Execute_Enable() { Execute(true); }
    void Execute_Disable() { Execute(false); }

    LAYOUT_FIELDS(triggerEnable, triggerDisable, active_list, inactive_list)
    LAYOUT_HANDLERS(Execute_Enable, Execute_Disable)

protected:
    void enabled() override
    {
        if (triggerEnable) Execute(true);
    }
    void disabled() override
    {
        if (triggerDisable) Execute(false);
    }
};
