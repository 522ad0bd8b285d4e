#include "features/events/UIActivityItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "features/arena/InterArenaList.h"
#include "features/events/InterActivity.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterPartyDungeonList.h"
#include "features/quests/InterQuest.h"
#include "features/quests/UIQuestRewardItem.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/Quests.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/Journey.h"

#include <algorithm>

namespace
{
COMPONENT(UIActivityItem)

using enum eQUESTSTATE;

void openWindow(NGType type)
{
    if (const auto its = window<NGUIBehaviour>(type)) its->OnOpen();
}

/// To where such a task can be done.
void go(const _TABLE_Quest::_Mission& task)
{
    using enum eQUESTTRIGGER;
    using enum eZONETYPE;
    switch (static_cast<eQUESTTRIGGER>(task._dwClearType)) {
    case QUESTTRIGGER_ACHIEVEMENT_REWARD: return openWindow(NGType::Achievement);
    case QUESTTRIGGER_MUNPA: return openWindow(NGType::Guild);
    case QUESTTRIGGER_BUY: return InterShop::OnOpenRandomBox();
    case QUESTTRIGGER_CLEAR_QUEST_TYPE:
        if (const auto quests = window<InterQuest>(NGType::Quest)) {
            if (task._dwValue == +eQUESTTYPE::QUESTTYPE_WEEKLY) quests->OpenWeeklyTab();
            if (task._dwValue == +eQUESTTYPE::QUESTTYPE_DAILY) quests->OpenDailyTab();
        }
        return;
    case QUESTTRIGGER_ITEM_ENCHANT: {
        constexpr int32_t smithy = 6;
        if (!GameData::CheckContentLimit(smithy, true)) return;
        openWindow(NGType::ItemUpgrade);
        if (const auto upgrades = window<InterItemUpgrade>(NGType::ItemUpgrade)) upgrades->StartMenu(1);
        return;
    }
    case QUESTTRIGGER_SOCIALPOINT_SEND: return openWindow(NGType::Friend);
    case QUESTTRIGGER_DRINK_POTION: {
        constexpr int32_t supplies = 4;
        openWindow(NGType::Inventory);
        if (const auto bag = window<InterInventory>(NGType::Inventory)) bag->uiInventory->SetTab(supplies);
        return;
    }
    case QUESTTRIGGER_ENTER_DUNGEON:
        if (const auto zone = static_cast<eZONETYPE>(task._dwValue); zone == ZONETYPE_ARENA) {
            if (const auto arenas = window<InterArenaList>(NGType::ArenaList)) arenas->OpenArenaUI(zone);
        } else if (zone == ZONETYPE_ELITE_DUNGEON) {
            InterDungeonList::OpenDungeonUI(zone);
        } else if (const auto dungeons = window<InterPartyDungeonList>(NGType::PartyDungeonList)) {
            dungeons->OpenPartyDungeonUI(zone);
        }
        return;
    case QUESTTRIGGER_CLEAR_DUNGEON_SCHEDULE: return InterDungeonList::OpenDungeonUI(ZONETYPE_SCHEDULE_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS: return InterDungeonList::OpenDungeonUI(ZONETYPE_ENDLESS_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_GOLD: return InterDungeonList::OpenDungeonUI(ZONETYPE_GOLD_DUNGEON);
    case QUESTTRIGGER_CLEAR_DUNGEON_EXP: return InterDungeonList::OpenDungeonUI(ZONETYPE_EXP_DUNGEON);
    case QUESTTRIGGER_COUNT_DUNGEON_COLLECT: return InterDungeonList::OpenDungeonUI(ZONETYPE_COLLECT_DUNGEON);
    default: return;
    }
}

/// Dungeons and arenas open only in the field.
Begins placeOf(const _TABLE_Quest::_Mission& task)
{
    using enum eQUESTTRIGGER;
    constexpr eQUESTTRIGGER kinds[] = {QUESTTRIGGER_ENTER_DUNGEON,         QUESTTRIGGER_CLEAR_DUNGEON_SCHEDULE,
                                       QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS, QUESTTRIGGER_CLEAR_DUNGEON_GOLD,
                                       QUESTTRIGGER_CLEAR_DUNGEON_EXP,     QUESTTRIGGER_COUNT_DUNGEON_COLLECT};
    const bool isKnown = std::ranges::count(kinds, static_cast<eQUESTTRIGGER>(task._dwClearType)) > 0;
    return isKnown ? Begins::InTheField : Begins::Here;
}

bool isBox(const _TABLE_Quest& row) { return row.dwQuestType == +eQUESTTYPE::QUESTTYPE_DAILY_POINT_REWARD; }
} // namespace

const _TABLE_Quest* UIActivityItem::FindRow(int32_t slot)
{
    const int32_t id = slot < 0 ? 0 : user().QuestData[static_cast<size_t>(slot)].nQuestID;
    const _TABLE_Quest* const row = id ? TableManager::instance()->mTableQuest.Find(id) : nullptr;
    return row && row->dwQuestLevel <= user().nPoint[+ePOINT::LEVEL] ? row : nullptr;
}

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
    sliderCount->setValue(static_cast<float>(count) / static_cast<float>(std::max(goal, 1)));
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
    Analytics::LogEvent(StringMng::Format("activity_perform_{0:00}", slotIndex + 1 - InterActivity::firstTask));
    const auto& task = row->QuestMission[0];
    LeaveFor(placeOf(task), [task] { go(task); });
}

void UIActivityItem::OnClick()
{
    if (quest().eQuestState == QUESTSTATE_REWARD)
        OnClickReward();
    else
        iconSlot[0]->ShowToolTip(); // what is in it
}

void UIActivityItem::OnClickReward()
{
    const int32_t id = quest().nQuestID;
    if (quest().eQuestState != QUESTSTATE_REWARD) return Log::information("Data State is not QUESTSTATE_REWARD");
    Analytics::LogEvent(StringMng::Format("activity_reward_{0:00}", slotIndex + 1 - InterActivity::firstTask));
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
