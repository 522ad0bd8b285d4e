#pragma once

#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

/// Resizes its widget to the screen.
class UIResizeScreen : public Component
{
public:
    bool runOnlyOnce = true;      // false: in every frame
    bool scaleAdjustment = false; // scales the content down on screens that are higher than the design

    void ResizeScreen();

    LAYOUT_FIELDS(runOnlyOnce, scaleAdjustment)

protected:
    void started() override;
    void updated() override;

private:
    Ref<UIRoot> root;
    Ref<Widget> widget;
};
