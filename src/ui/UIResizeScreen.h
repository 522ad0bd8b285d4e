#pragma once

#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

/// Gives its widget the size of the screen.
class UIResizeScreen : public Component
{
public:
    bool runOnlyOnce = true;      // or else in every frame
    bool scaleAdjustment = false; // what is on it becomes smaller on a screen that is higher than the design

    void ResizeScreen();

    LAYOUT_FIELDS(runOnlyOnce, scaleAdjustment)

protected:
    void started() override;
    void updated() override;

private:
    Ref<UIRoot> root;
    Ref<Widget> widget;
};
