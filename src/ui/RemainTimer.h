#pragma once

#include "engine/ui/Label.h"

/// Countdown on a label, with an action at the end. Stops when its object is deactivated.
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
    double expireTime = 0; // game time
    Action actionFinish;
};
