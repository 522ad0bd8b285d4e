#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "features/events/UIActivityItem.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Activities window: daily tasks give points, which unlock reward boxes.
class InterActivity : public NGUIBehaviour
{
public:
    static constexpr int32_t firstTask = +eQUESTSLOT::QUESTSLOT_DAILY_POINT_1,
                             firstReward = +eQUESTSLOT::QUESTSLOT_DAILY_POINT_REWARD_1,
                             end = +eQUESTSLOT::QUESTSLOT_SEASON_DAILY_1;

    Ref<UITitlebar> uiTitlebar;
    Ref<Label> labelDailyPoint, labelDailyMaxPoint;
    Ref<ProgressBar> sliderDailyPoint;
    Template<UIActivityItem> baseRewardItem; // on the progress bar
    Ref<Table> uiTable;
    Template<UIActivityItem> baseActivityItem;

    void OnOpen() override;
    void Repaint() override;
    /// Updates the badge for rewards that can be claimed.
    void CheckNewContent(bool update) override;
    void UpdateRubyGold() override;
    void PlayerLevelup() { CheckNewContent(false); }
    void UpdateQuest(const _QUEST_DATA& quest);
    /// Updates the displayed tasks, points and reward boxes, and the badge.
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
