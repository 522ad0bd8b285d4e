#pragma once

#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

/// A picture that covers the whole screen and keeps its shape: what is too much is cut off.
class UIResizeImage : public Component
{
public:
    bool runOnlyOnce = true; // each time that it is shown, or else in every frame
    bool imageBase = false;  // all of it shows, with bars beside it
    Ref<UIRoot> root;
    Ref<Widget> widget; // on its object

    void Resize();
    /// Makes it a picture of 16:9 that nothing holds.
    void Clear16_9();

    LAYOUT_FIELDS(runOnlyOnce, imageBase)

protected:
    void enabled() override;
    void updated() override;

private:
    bool bDone = false;
};
