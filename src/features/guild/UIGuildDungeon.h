#pragma once

#include "features/guild/UIGuildMenu10.h"
#include "features/guild/UIGuildMenu9.h"
#include "features/quests/UIDungeonIcon.h"
#include "net/protocol/records/Groups.h"

struct _TABLE_GUILD_DUNGEON;

/// Guild dungeon page. At fixed times, the members fight a boss together. The time of each player is limited, but can be
/// extended. A victory unlocks the next boss.
class UIGuildDungeon : public UIInternalBase
{
public:
    inline static int32_t nOpenState = 0; // 0 closed, 1 open, 2 boss defeated
    /// Next closing or opening time of the dungeon, as of the last update. In seconds since the midnight before that update;
    /// can be above 86400.
    inline static int32_t nOpenClock = 0;
    static int32_t SecondOfDay(); // by the server clock

    Ref<GameObject> liveGuildDungeon, finishGuildDungeon; // contents; replacement after the last boss
    std::array<Ref<Label>, 3> labelStage;                 // previous, current and next level
    Ref<UIDungeonIcon> bossSlot;
    Ref<ProgressBar> sliderHP; // boss health
    Ref<Label> labelInfo, labelRecommendPower, labelUserPower, labelCount, labelMessage, labelOpenTime, labelNextTime,
        labelRemainTime;
    Template<UIDungeonIcon> guildReward, Reward, Sell;
    Ref<Table> uiGuildRewradTable, uiRewardTable, uiSellTable;
    Ref<Button> btnEnter, btnReEnter, btnSituation;
    Ref<Label> labelFinish;
    Ref<UIGuildMenu10> uiGuildMenu;
    Ref<UIGuildMenu9> uiPurchase;

    static void SetDungeonOpenState(int32_t state) { nOpenState = state; }

    /// Requests the dungeon's state before opening the page.
    void OnOpen() override;
    void OnClose() override;
    /// Applies a new state of the boss and the dungeon.
    void Receive(const _MUNPA_DUNGEON& dungeon);

    LAYOUT_FIELDS(liveGuildDungeon, finishGuildDungeon, labelStage, bossSlot, sliderHP, labelInfo, labelRecommendPower,
                  labelUserPower, labelCount, labelMessage, labelOpenTime, labelNextTime, labelRemainTime, guildReward,
                  Reward, Sell, uiGuildRewradTable, uiRewardTable, uiSellTable, btnEnter, btnReEnter, btnSituation,
                  labelFinish, uiGuildMenu, uiPurchase)
    LAYOUT_HANDLERS(On(btnEnter, OnEnter), On(btnReEnter, OnReEnter), On(btnSituation, OnSituation))

protected:
    void updated() override;

private:
    void ShowGuildDungeon(bool bShow);
    void UpdateData();
    void OpenTime();
    void ShowHealth();
    void UpdateButton();
    void CalcRemainTime();
    int32_t RemainTime() const;
    /// Requests the dungeon's state. On success, `callback` receives whether the boss is alive, if the page is still open.
    void CheckDungeon(Callback<void(bool)> callback);
    void OnEnter();
    void OnReEnter();
    void OnSituation();
    void ReqDungeonInit(int32_t ntype);
    void ReqDungeonData();

    _MUNPA_DUNGEON MunpaDungeon;
    const _TABLE_GUILD_DUNGEON* tbl = nullptr; // table row of the displayed level
    int32_t dungeonLevel = 0;
    int32_t nGPrice = 0, nRPrice = 0; // price of more time in guild coins and in rubies
    bool isOpening_ = false;          // opening, reply pending
};
