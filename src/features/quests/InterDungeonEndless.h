#pragma once

#include "engine/Slots.h"
#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEndlessInfo.h"
#include "features/quests/UIDungeonEndlessList.h"

struct _DUNGEON_DATA;

/// A tower of floors, each a dungeon of its own. The player climbs it floor by floor, and sweeps those below once a day.
class InterDungeonEndless : public DungeonWindow
{
public:
    /// What a sweep has brought.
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

    /// The next floor shows instead of those above it.
    void Choose(int32_t zone) override;
    /// A floor was chosen.
    void OnClickZone(int32_t zoneID);
    void SetClearReward(const std::vector<Held<_ITEM_DATA>>& itemData);
    void OnClickRewardClose() { uiDungeonClearReward.SetActive(false); }

    // ---- How far the player has come
    /// The result of the highest floor that has one, or none. It is as of the last GetEndlessDungeonData().
    inline static Held<_DUNGEON_DATA> currentDungeon;
    static void GetEndlessDungeonData();
    /// The next floor; the last one when there is none above.
    static int32_t GetCurrentDungeon();
    /// How many sweeps are left. With `getCurrentDungeon` it looks for the highest floor first.
    static int32_t EnableDungeonClear(bool getCurrentDungeon);

    LAYOUT_FIELDS(uiDungeonEndlessList, uiDungeonEndlessInfo, uiDungeonClearReward, labelTip)
    LAYOUT_HANDLERS(OnClickRewardClose)

protected:
    void started() override;
};
