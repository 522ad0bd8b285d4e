#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "features/events/UIActivityItem.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// What there is to do today. Each task brings points, and the points open boxes.
class InterActivity : public NGUIBehaviour
{
public:
    static constexpr int32_t firstTask = +eQUESTSLOT::QUESTSLOT_DAILY_POINT_1,
                             firstReward = +eQUESTSLOT::QUESTSLOT_DAILY_POINT_REWARD_1,
                             end = +eQUESTSLOT::QUESTSLOT_SEASON_DAILY_1;

    Ref<UITitlebar> uiTitlebar;
    Ref<Label> labelDailyPoint, labelDailyMaxPoint;
    Ref<ProgressBar> sliderDailyPoint;
    Template<UIActivityItem> baseRewardItem; // stands at the bar
    Ref<Table> uiTable;
    Template<UIActivityItem> baseActivityItem;

    void OnOpen() override;
    void Repaint() override;
    /// Whether there is something to take.
    void CheckNewContent(bool update) override;
    void UpdateRubyGold() override;
    void PlayerLevelup() { CheckNewContent(false); }
    void UpdateQuest(const _QUEST_DATA& quest);
    /// A reward has been taken.
    void Refresh();

    LAYOUT_FIELDS(uiTitlebar, labelDailyPoint, labelDailyMaxPoint, sliderDailyPoint, baseRewardItem, uiTable,
                  baseActivityItem)

protected:
    void created() override;
    void updated() override;

private:
    void SetData();
    void UpdateData();
    void UpdatePoint();
    static int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);

    std::vector<Ref<UIActivityItem>> rewardItem;
    int32_t maxDailyPoint = 0, shownPoint = 0;
};
