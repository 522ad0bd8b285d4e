/*
 * Shows the daily tasks as a sorted list and the reward boxes along a progress bar. SetData builds
 * both from the quest slots between firstTask and end and adds up the points that set the bar's
 * scale; Refresh then fills in states, points and the badge. UpdateQuest changes the player's
 * record and the badge but doesn't redraw the list, which needs a call to Refresh.
 */
#include "features/events/InterActivity.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterActivity.prefab", InterActivity)

using enum eQUESTSTATE;
} // namespace

void InterActivity::created()
{
    // Sorting is set up before SetData first lays out the list.
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = {&InterActivity::Sort};
}

void InterActivity::OnOpen()
{
    NGUIBehaviour::OnOpen();
    constexpr uint32_t title = 457; // set at each opening, because the language may have changed
    uiTitlebar->SetTitle(TableHelper::GetString(title));
    SetData();
    uiTitlebar->UpdateData();
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void InterActivity::Repaint() { SetData(); }

// Compares with the points last written by UpdatePoint, so the label and the bar change only when
// the points do.
void InterActivity::updated()
{
    // A daily reset or a reconnect can change the points without a notification.
    if (shownPoint != user().nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY_POINT]) UpdatePoint();
}

void InterActivity::UpdateRubyGold() { uiTitlebar->UpdateData(true); }

/// Recreates the list items of the tasks and the reward boxes, because the player's level or quests may have changed.
void InterActivity::SetData()
{
    UICommon::DestroyActiveChild(uiTable->object());
    maxDailyPoint = 0;
    for (int32_t slot = firstTask; slot < firstReward; ++slot) {
        const _TABLE_Quest* const row = UIActivityItem::FindRow(slot);
        // Slots without a table row get no list item and add no points.
        if (!row) continue;
        baseActivityItem.copy(uiTable->object())->SetData(slot);
        // The second reward of a task holds its points. Tasks worth 10, 20 and 30 points give
        // "/60".
        maxDailyPoint += row->Reward[1]._dwCount;
    }
    labelDailyMaxPoint->setText(StringMng::Format("/{0}", maxDailyPoint));

    // The exchange empties rewardItem first, so that it holds just the new boxes after the loop
    // below.
    for (const auto& box : std::exchange(rewardItem, {})) UICommon::HideDestroy(box->object());
    const auto bar = sliderDailyPoint->object()->get<Widget>();
    const Rect full = bar->localRect();
    for (int32_t slot = firstReward; slot < end; ++slot) {
        const _TABLE_Quest* const row = UIActivityItem::FindRow(slot);
        const int32_t needed = row ? row->QuestMission[0]._dwClearCount : 0;
        // Leaves out boxes that need more points than the tasks can give. The check for 0 also
        // protects the division below.
        if (!row || needed > maxDailyPoint || maxDailyPoint == 0) continue;
        const auto box = rewardItem.emplace_back(baseRewardItem.copy());
        box->SetData(slot);
        // Places the box in proportion to its points: 30 of 60 is the middle, so a bar from -200
        // to 200 gives x = 0.
        const float x = lerp(full.x0, full.x1, static_cast<float>(needed) / static_cast<float>(maxDailyPoint));
        // Converts from the bar's coordinates through world coordinates to those of the box's
        // parent, because the two need not share a parent. Only x is taken from the result; the
        // box keeps its height.
        const Vec3 place = box->object()->parent()->fromWorld(bar->object()->toWorld({x, 0}));
        box->object()->setPosition({place.x, box->object()->position().y, 0});
    }
    Refresh();
}

void InterActivity::Refresh()
{
    UpdateData();
    UpdatePoint();
    CheckNewContent(false);
}

void InterActivity::UpdateData()
{
    for (const auto& row : uiTable->object()->getAllBelow<UIActivityItem>()) row->UpdateData();
    // Sorts again after the items are updated, so a task whose reward has become due moves to the
    // top.
    uiTable->reposition();
    for (const auto& box : rewardItem) box->UpdateData();
}

void InterActivity::UpdatePoint()
{
    // Also records the points in shownPoint; otherwise updated() would call this method again and
    // again.
    const int32_t points = shownPoint = user().nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY_POINT];
    labelDailyPoint->setText(std::to_string(points));
    sliderDailyPoint->setValue(
        maxDailyPoint > 0 ? std::min(static_cast<float>(points) / static_cast<float>(maxDailyPoint), 1.0f) : 0);
}

/// Compares two list items. Tasks with a reward to claim come first, tasks with a claimed reward last.
int InterActivity::Sort(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    const auto key = [](const Ref<GameObject>& row) {
        const _QUEST_DATA& quest = row->get<UIActivityItem>()->quest();
        const bool isDue = quest.eQuestState == QUESTSTATE_REWARD, isDone = quest.eQuestState == QUESTSTATE_COMPLETE;
        // Pairs compare by group first and by quest ID second: (0, 12) comes before (1, 5), and
        // (1, 5) before (1, 9).
        return std::pair(isDue ? 0 : isDone ? 2 : 1, quest.nQuestID);
    };
    return key(a) < key(b) ? -1 : 1;
}

void InterActivity::UpdateQuest(const _QUEST_DATA& quest)
{
    const _TABLE_Quest* const row = TableManager::instance()->mTableQuest.Find(quest.nQuestID);
    if (!row) return;
    const auto type = static_cast<eQUESTTYPE>(row->dwQuestType);
    // Logged before the type check below, which ends the method for epic quests.
    if (type == eQUESTTYPE::QUESTTYPE_EPIC && quest.eQuestState == QUESTSTATE_REWARD)
        Analytics::LogEvent("quest_complete");
    if (type != eQUESTTYPE::QUESTTYPE_DAILY_POINT && type != eQUESTTYPE::QUESTTYPE_DAILY_POINT_REWARD) return;

    auto& quests = user().QuestData;
    // Searches just the slots of this window. A quest that is in none of them changes nothing in
    // the record.
    const auto own = std::find_if(quests.begin() + firstTask, quests.begin() + end,
                                  [&](const _QUEST_DATA& known) { return known.nQuestID == quest.nQuestID; });
    if (own != quests.begin() + end) *own = quest;
    CheckNewContent(false);
}

void InterActivity::CheckNewContent(bool)
{
    bool isThere = false;
    // Covers tasks and boxes alike. The table row is checked too, because SetData shows nothing
    // for a slot without one and the badge would point to an invisible reward.
    for (int32_t slot = firstTask; slot < end; ++slot)
        isThere |= user().QuestData[static_cast<size_t>(slot)].eQuestState == QUESTSTATE_REWARD &&
                   UIActivityItem::FindRow(slot);
    ShowBadgePath(isThere);
}
