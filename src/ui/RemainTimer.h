#pragma once

#include "engine/ui/Label.h"

/// On a label: counts down to zero, and then something happens. It stops for good when its object is switched off.
class RemainTimer : public Component
{
public:
    void SetTimer(float seconds, Action actionFinish = {});

    LAYOUT_FIELDS()

protected:
    void disabled() override;

private:
    void Invoke_Second();

    Opt<Label> label;
    double expireTime = 0; // in game time
    Action actionFinish;
};
