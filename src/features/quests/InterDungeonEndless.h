#pragma once

#include "engine/Slots.h"
#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEndlessInfo.h"
#include "features/quests/UIDungeonEndlessList.h"

struct _DUNGEON_DATA;

/// Window of the endless tower. Each floor is a dungeon. Once a day, or more often with a buff, the player can sweep the
/// cleared floors: complete them instantly for their rewards.
class InterDungeonEndless : public DungeonWindow
{
public:
    /// Panel that shows the rewards of a sweep.
    struct UIDungeonClearReward
    {
        Ref<GameObject> goClearReward;
        Ref<UIDungeonIconList> uiRewardList;

        void SetActive(bool active) { goClearReward->setActive(active); }
        void SetData(const std::vector<Held<_ITEM_DATA>>& itemData) { uiRewardList->SetItem(itemData, true); }

        FIELDS(goClearReward, uiRewardList)
    };

    Ref<UIDungeonEndlessList> uiDungeonEndlessList;
    Ref<UIDungeonEndlessInfo> uiDungeonEndlessInfo;
    UIDungeonClearReward uiDungeonClearReward;
    Ref<Label> labelTip;

    void OnOpen() override;
    void UpdateData();

    /// Selects a floor below GetCurrentDungeon(). Ignores other floors.
    void Choose(int32_t zone) override;
    /// Selects a floor, and shows its details.
    void OnClickZone(int32_t zoneID);
    void SetClearReward(const std::vector<Held<_ITEM_DATA>>& itemData);
    void OnClickRewardClose() { uiDungeonClearReward.SetActive(false); }

    // ---- Progress
    /// Record of the highest floor that the player has cleared, or null. Updated by GetEndlessDungeonData().
    inline static Held<_DUNGEON_DATA> currentDungeon;
    static void GetEndlessDungeonData();
    /// Returns the zone id of the next floor, or of the last floor once all are cleared.
    static int32_t GetCurrentDungeon();
    /// Returns the number of remaining sweeps. `getCurrentDungeon`: calls GetEndlessDungeonData() first.
    static int32_t EnableDungeonClear(bool getCurrentDungeon);

    LAYOUT_FIELDS(uiDungeonEndlessList, uiDungeonEndlessInfo, uiDungeonClearReward, labelTip)
    LAYOUT_HANDLERS(OnClickRewardClose)

protected:
    void started() override;
};
