#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

/// List item of a game server: name, load, and whether it is open.
class ServerNode : public Component
{
public:
    Opt<Label> labelName1; // server name
    Opt<Label> labelName2; // status
    Ref<ProgressBar> sliderGauge;

    int32_t serverid = 0;
    Callback<void(int32_t)> callback; // called with the selected server's id

    void SetNode(int32_t id, const UserText& name, int32_t traffic, int32_t active, Callback<void(int32_t)> action);
    void OnSelectClick();

    LAYOUT_FIELDS(labelName1, labelName2, sliderGauge)
    LAYOUT_HANDLERS(OnSelectClick)
};
