#pragma once

#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

/// Scales a picture to the size of the screen, without distortion.
class UIResizeImage : public Component
{
public:
    bool runOnlyOnce = true; // true: each time the object is shown; false: in every frame
    bool imageBase = false;  // fits the whole picture instead, with bars beside it
    Ref<UIRoot> root;
    Ref<Widget> widget;

    void Resize();
    /// Sets an aspect ratio of 16:9 and removes the anchors.
    void Clear16_9();

    LAYOUT_FIELDS(runOnlyOnce, imageBase)

protected:
    void enabled() override;
    void updated() override;

private:
    bool bDone = false;
};
