#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _REWARD_DATA;

/// Result panel of a pet adventure, with the rewards.
class UIPetExploreResult : public UIInternalBase
{
public:
    Ref<GameObject> goSuccess, goFail; // one of them is visible
    Opt<Label> labelSuccessText;
    std::array<Ref<IconSlot>, 4> reward;
    Ref<Button> buttonDone;
    Ref<GameObject> goTime; // hidden while this panel is open

    /// Requests the result of an adventure, and claims the rewards if the adventure was successful. Then opens the panel,
    /// unless a request has failed. OnExploreDone() runs `actionExploreDone`.
    void OnOpen(int32_t nAdventureAreaID, Action actionExploreDone);
    /// If the panel is open, closes it and runs the callback that OnOpen() received.
    void OnExploreDone();

    LAYOUT_FIELDS(goSuccess, goFail, labelSuccessText, reward, buttonDone)
    LAYOUT_HANDLERS(On(buttonDone, OnExploreDone))

    void Opening() override { goTime->setActive(false); }
    void Closing() override { goTime->setActive(true); }

private:
    void Send_PetAdventureReward(int32_t nAdventureAreaID, eADVENTURE_RESULT result);
    void ShowResult(eADVENTURE_RESULT result);
    void TakeReward(const _REWARD_DATA& rewardData);

    Action actionExploreDone;
};
