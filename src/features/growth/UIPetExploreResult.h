#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _REWARD_DATA;

/// What the pets have brought, if anything.
class UIPetExploreResult : public UIInternalBase
{
public:
    Ref<GameObject> goSuccess, goFail; // one of them shows
    Opt<Label> labelSuccessText;
    std::array<Ref<IconSlot>, 4> reward;
    Ref<Button> buttonDone;
    Ref<GameObject> goTime; // in its place while it does not show

    /// Shows once the player has got it all; if he cannot, he may ask again. The action is run when he has
    /// seen it.
    void OnOpen(int32_t nAdventureAreaID, Action actionExploreDone);
    /// The player has seen it, whether he says so or turns to something else.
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
