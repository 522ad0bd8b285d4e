#pragma once

#include "features/guild/UIGuildMenu10.h"
#include "features/guild/UIGuildMenu9.h"
#include "features/quests/UIDungeonIcon.h"
#include "net/protocol/records/Groups.h"

struct _TABLE_GUILD_DUNGEON;

/// The guild's dungeon: at some hours of the day, all members fight its boss together. Each has a limited time there, and
/// can buy more. Whoever defeats him finds the next one.
class UIGuildDungeon : public UIInternalBase
{
public:
    inline static int32_t nOpenState = 0; // 0 closed, 1 open, 2 its boss has fallen, until it closes
    /// When it closes, or opens next, in seconds of the day; from 86400 on: tomorrow.
    inline static int32_t nOpenClock = 0;
    static int32_t SecondOfDay(); // by the server's clock

    Ref<GameObject> liveGuildDungeon, finishGuildDungeon; // the latter once there is no other boss
    std::array<Ref<Label>, 3> labelStage;                 // the level before, this one, and the next
    Ref<UIDungeonIcon> bossSlot;
    Ref<ProgressBar> sliderHP; // the boss's health
    Ref<Label> labelInfo, labelRecommendPower, labelUserPower, labelCount, labelMessage, labelOpenTime, labelNextTime,
        labelRemainTime;
    Template<UIDungeonIcon> guildReward, Reward, Sell;
    Ref<Table> uiGuildRewradTable, uiRewardTable, uiSellTable;
    Ref<Button> btnEnter, btnReEnter, btnSituation;
    Ref<Label> labelFinish;
    Ref<UIGuildMenu10> uiGuildMenu;
    Ref<UIGuildMenu9> uiPurchase;

    static void SetDungeonOpenState(int32_t state) { nOpenState = state; }

    /// It shows once the server has answered.
    void OnOpen() override;
    void OnClose() override;
    /// What has become of the boss and the dungeon; the page shows it.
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
    /// Hears whether the boss lives; nothing when the server does not say.
    void CheckDungeon(Callback<void(bool)> callback);
    void OnEnter();
    void OnReEnter();
    void OnSituation();
    void ReqDungeonInit(int32_t ntype);
    void ReqDungeonData();

    _MUNPA_DUNGEON MunpaDungeon;
    const _TABLE_GUILD_DUNGEON* tbl = nullptr; // of the level that shows
    int32_t dungeonLevel = 0;
    int32_t nGPrice = 0, nRPrice = 0; // of more time: in guild gold, in rubies
    bool isOpening_ = false;          // the answer is still out
};
