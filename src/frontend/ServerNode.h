#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

/// A game server in the list: its name, how busy it is, and whether the player can enter.
class ServerNode : public Component
{
public:
    Opt<Label> labelName1; // the name
    Opt<Label> labelName2; // how it is
    Ref<ProgressBar> sliderGauge;

    int32_t serverid = 0;
    Callback<void(int32_t)> callback; // the player chooses it

    void SetNode(int32_t id, const UserText& name, int32_t traffic, int32_t active, Callback<void(int32_t)> action);
    void OnSelectClick();

    LAYOUT_FIELDS(labelName1, labelName2, sliderGauge)
    LAYOUT_HANDLERS(OnSelectClick)
};
