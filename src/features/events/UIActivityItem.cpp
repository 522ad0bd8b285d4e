/*
 * Draws one entry of the player's quest record, as a task with progress and buttons or as a point
 * box, and handles its taps. SetData stores the slot and fills in what the table row fixes;
 * UpdateData then draws state and count and keeps a copy in shown. Later, updated compares that
 * copy with the record and redraws on a difference, so a changed record is enough to refresh the
 * item.
 */
#include "features/events/UIActivityItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "features/events/InterActivity.h"
#include "features/quests/UIQuestRewardItem.h"
#include "features/quests/WayToTask.h"
#include "net/protocol/packets/Quests.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

#include <algorithm>

namespace
{
COMPONENT(UIActivityItem)

using enum eQUESTSTATE;

bool isBox(const _TABLE_Quest& row) { return row.dwQuestType == +eQUESTTYPE::QUESTTYPE_DAILY_POINT_REWARD; }
} // namespace

const _TABLE_Quest* UIActivityItem::FindRow(int32_t slot)
{
    // Slot -1 and an empty record both give id 0, which skips the table lookup and ends as null.
    const int32_t id = slot < 0 ? 0 : user().QuestData[static_cast<size_t>(slot)].nQuestID;
    const _TABLE_Quest* const row = id ? TableManager::instance()->mTableQuest.Find(id) : nullptr;
    return row && row->dwQuestLevel <= user().nPoint[+ePOINT::LEVEL] ? row : nullptr;
}

// Needs a slot that has been set: -1 would become a huge size_t, for which at() throws.
const _QUEST_DATA& UIActivityItem::quest() const { return user().QuestData.at(static_cast<size_t>(slotIndex)); }

void UIActivityItem::SetData(int32_t slot)
{
    slotIndex = slot;
    const _TABLE_Quest* const row = FindRow(slot);
    if (!row) return;
    for (size_t i = 0; i < iconSlot.size(); ++i) {
        const auto& reward = row->Reward[i];
        if (reward._dwReardID) iconSlot[i]->SetItemIcon(UIQuestRewardItem::ItemOf(reward._dwReardID), reward._dwCount);
    }
    if (isBox(*row)) {
        labelPoint->setText(std::to_string(row->QuestMission[0]._dwClearCount));
        iconSlot[0]->onClickItem = {this, [this](const Ref<IconSlot>&) { OnClick(); }};
    }
    labelTitle->setText(row->TitleName());
    labelComment->setText(row->QuestComment());
    UpdateData();
}

void UIActivityItem::UpdateData()
{
    const _TABLE_Quest* const row = FindRow(slotIndex);
    if (slotIndex >= 0) object()->setActive(row != nullptr);
    if (!row) return;
    // Copied before the box branch returns; otherwise updated would keep finding a difference and
    // redraw boxes on each pass.
    shown = quest();
    const eQUESTSTATE state = shown.eQuestState;
    const bool isDue = state == QUESTSTATE_REWARD, isDone = state == QUESTSTATE_COMPLETE;
    if (isBox(*row)) {
        UICommon::Show(spriteComplete, isDone);
        UICommon::Show(spriteReward, isDue);
        return;
    }
    const int32_t goal = row->QuestMission[0]._dwClearCount, count = quest().nCount[0];
    labelCount->setText(StringMng::Format("{0:N0}/{1:N0}", count, goal));
    // The casts keep the fraction: 3 of 5 gives 0.6, not 0. A goal of 0 counts as 1, which avoids
    // dividing by zero.
    sliderCount->setValue(static_cast<float>(count) / static_cast<float>(std::max(goal, 1)));
    // A completed task still shows the reward button, but disabled, since only a due reward can be
    // claimed.
    UICommon::Show(buttonReward, isDue || isDone);
    UICommon::Show(buttonAct, !isDue && !isDone);
    buttonReward->setEnabled(isDue);
}

void UIActivityItem::updated()
{
    if (slotIndex < 0) return;
    const auto drawn = [](const _QUEST_DATA& it) { return std::tuple(it.nQuestID, it.eQuestState, it.nCount[0]); };
    if (drawn(shown) != drawn(quest())) UpdateData();
}

void UIActivityItem::OnClickAct()
{
    const _TABLE_Quest* const row = FindRow(slotIndex);
    if (!row || quest().eQuestState != QUESTSTATE_REGIST) return;
    // Numbers start at 1, so the item in slot firstTask logs 01.
    Analytics::LogEvent(StringMng::Format("activity_perform_{0:00}", slotIndex + 1 - InterActivity::firstTask));
    const auto& task = row->QuestMission[0];
    LeadTo(static_cast<eQUESTTRIGGER>(task._dwClearType), task._dwValue);
}

void UIActivityItem::OnClick()
{
    if (quest().eQuestState == QUESTSTATE_REWARD)
        OnClickReward();
    else
        iconSlot[0]->ShowToolTip(); // content of the box
}

void UIActivityItem::OnClickReward()
{
    const int32_t id = quest().nQuestID;
    if (quest().eQuestState != QUESTSTATE_REWARD) return Log::information("Data State is not QUESTSTATE_REWARD");
    Analytics::LogEvent(StringMng::Format("activity_reward_{0:00}", slotIndex + 1 - InterActivity::firstTask));
    // The reply comes later, so this captures the id and not the item, and searches for the quest
    // again in case its slot has changed.
    const auto onTaken = [id](const auto& reply) {
        constexpr uint32_t hereItIs = 451;
        const auto own = std::ranges::find(user().QuestData, id, &_QUEST_DATA::nQuestID);
        if (own != user().QuestData.end()) own->eQuestState = QUESTSTATE_COMPLETE;
        user().nQuestCount = reply->nQuestCount;
        if (const auto activity = window<InterActivity>(NGType::Activity)) activity->Refresh();
        InterMessage::Set(TableHelper::GetString(hereItIs));
    };
    packets().Send_ReqQuestReward(covered(onTaken), id);
}
