#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/quests/UIDungeonIconList.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_DUNGEON_AUTO;

/// A floor of the tower: who is there, what it brings, and the way in.
class UIDungeonEndlessInfo : public UIInternalBase
{
public:
    Ref<Label> labelName, labelRecommandedPower, labelFightPower;
    Ref<UIDungeonIconList> clearList, rewardList;
    Ref<Button> btnStart, btnClear;
    Opt<Label> labelEnableClear; // how many sweeps are left

    /// 0: the floor that the player can enter.
    void UpdateData(int32_t zoneID);
    void OnClickStart();
    /// Sweeps all floors that the player has cleared.
    void OnClickClear();
    void ShowRewardWindow();

    LAYOUT_FIELDS(labelName, labelRecommandedPower, labelFightPower, clearList, rewardList, btnStart, btnClear,
                  labelEnableClear)
    LAYOUT_HANDLERS(On(btnStart, OnClickStart), On(btnClear, OnClickClear))

private:
    int32_t Swept(const Held<_PACKET_RESPONSE_DUNGEON_AUTO>& reply);

    int32_t zoneid = 0;                       // the floor
    std::vector<Held<_ITEM_DATA>> rewardData; // of the last sweep
};
LAYOUT_COMPILED_ONCE(UIDungeonEndlessInfo)
