#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/Unbuilt.h"

/// The button to gather with.
class CollectButton : public Component
{
public:
    Ref<ProgressBar> progressBar;
    Ref<Label> labelCollect, labelCollecting; // while it can be pressed, and while the player gathers

    static Ref<CollectButton> Get() { UNBUILT(); }
    void ReceiveCollect(int32_t player, int32_t target) { UNBUILT(); }
    void OnClickButton() { UNBUILT(); }

    LAYOUT_FIELDS(progressBar, labelCollect, labelCollecting)
    LAYOUT_HANDLERS(OnClickButton)
};
