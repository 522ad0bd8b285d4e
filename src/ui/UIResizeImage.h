#pragma once

#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

/// Scales a picture to the screen, keeping its aspect ratio.
class UIResizeImage : public Component
{
public:
    bool runOnlyOnce = true; // true: each time the object is shown; false: in every frame
    bool imageBase = false;  // fits the whole picture instead, with bars beside it
    Ref<UIRoot> root;
    Ref<Widget> widget;

    void Resize();
    /// Removes the widget's anchors, and resizes it to a height of 722 units at an aspect ratio of 16:9.
    void Clear16_9();

    LAYOUT_FIELDS(runOnlyOnce, imageBase)

protected:
    void enabled() override;
    void updated() override;

private:
    bool bDone = false;
};
