#pragma once

#include "engine/ui/Button.h"

/// Repeats the clicks of its button while the button is held, until a drag starts.
class UIButtonPress : public Component, public TouchHandler
{
public:
    void pressed(bool down) override;
    void dragStarted() override;

protected:
    void enabled() override;
    void disabled() override;

private:
    void invokePressItem();

    Ref<Button> uiButton;
    bool lastPressState = false;
};
