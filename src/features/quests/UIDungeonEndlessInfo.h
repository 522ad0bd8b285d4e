#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/quests/UIDungeonIconList.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_DUNGEON_AUTO;

/// Details of a floor of the endless tower, with its rewards, and the buttons for entering and sweeping.
class UIDungeonEndlessInfo : public UIInternalBase
{
public:
    Ref<Label> labelName, labelRecommandedPower, labelFightPower;
    Ref<UIDungeonIconList> clearList, rewardList;
    Ref<Button> btnStart, btnClear;
    Opt<Label> labelEnableClear; // remaining sweeps

    /// Shows the floor with this zone id. 0: the next floor to clear, or the last one if all are cleared.
    void UpdateData(int32_t zoneID);
    void OnClickStart();
    /// Sweeps all cleared floors: completes them instantly for their rewards.
    void OnClickClear();
    void ShowRewardWindow();

    LAYOUT_FIELDS(labelName, labelRecommandedPower, labelFightPower, clearList, rewardList, btnStart, btnClear,
                  labelEnableClear)
    LAYOUT_HANDLERS(On(btnStart, OnClickStart), On(btnClear, OnClickClear))

private:
    int32_t Swept(const Held<_PACKET_RESPONSE_DUNGEON_AUTO>& reply);

    int32_t zoneid = 0;                       // zone id of the floor
    std::vector<Held<_ITEM_DATA>> rewardData; // rewards of the last sweep
};
LAYOUT_COMPILED_ONCE(UIDungeonEndlessInfo)
