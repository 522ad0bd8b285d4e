/*
 * Shows one reward with its progress, places it on a progress bar, and requests it on a tap.
 * SetData comes first: it stores the required number that PlaceOn uses and the quest id that
 * ShowState and the request use. The state comes from the QuestManager's _clearQeust, which Taken
 * updates after the reply.
 */
#include "features/quests/UIQuestRewardItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(UIQuestRewardItem)

namespace
{
PART("UI/Parts/UIQuestRewardItem.json", UIQuestRewardItem)

using enum eQUESTSTATE;
using enum eQUESTTYPE;

constexpr int32_t dailyQuests = 12, weeklyQuests = 105;
} // namespace

void UIQuestRewardItem::SetData(const _TABLE_Quest& row, const Callback<void(int32_t)>& callback)
{
    const auto& user = GameData::Inst()->_UserData;
    const auto own = EntityMgr::instance()->_MyChar;
    // Before the player's data is loaded, the item stays unchanged and the callback does not run.
    if (!user || !own || !own->info) return;

    int32_t done = 0;
    // The daily and weekly counters hold the quests that are left, so they are subtracted from the
    // full number. With 5 daily quests left, 12 - 5 = 7 are done.
    if (row.dwQuestType == +QUESTTYPE_DAILY_REWARD)
        done = dailyQuests - user->nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY];
    else if (row.dwQuestType == +QUESTTYPE_WEEKLY_REWARD)
        done = weeklyQuests - user->nQuestCount[+eQUESTCOUNT::QUESTCOUNT_WEEKLY_TOTAL];
    else if (row.dwQuestType == +QUESTTYPE_MAIN_REWARD)
        done = GetMainCont(row);
    _clearCount = row.QuestMission[0]._dwClearCount;
    // Progress stops at the required number: 15 done of 10 shows "10 / 10" in the colour for a
    // reached goal.
    const int32_t shown = std::min(_clearCount, done);
    _textCount->setText(StringMng::Format("{0:N0} / {1:N0}", shown, _clearCount));
    _textCount->setColor(Theme::color(shown < _clearCount ? "ash" : "jade"));

    const auto& reward = row.Reward[0];
    _icon->SetItemIcon(ItemOf(reward._dwReardID), reward._dwCount, 0);
    // ShowState looks up the state by this id, so it must be set first.
    _quiestid = row.dwID;
    ShowState();
    callback(shown);
}

int32_t UIQuestRewardItem::ItemOf(int32_t rewardID)
{
    const _TABLE_QuestReward* const items = TableManager::instance()->mTableQuestReward.Find(rewardID);
    const auto own = EntityMgr::instance()->_MyChar;
    return items ? items->GetItemId(own ? own->info.get() : nullptr) : rewardID;
}

void UIQuestRewardItem::PlaceOn(const Ref<Widget>& bar, int32_t all)
{
    const Rect rect = bar->localRect();
    // A reward for 30 on a bar with the maximum 120 lands at a quarter of its width. The lower
    // limit of 1 prevents a division by zero.
    const float x = lerp(rect.x0, rect.x1, static_cast<float>(_clearCount) / static_cast<float>(std::max(all, 1)));
    // The bar and this item may have different parents, so the point goes through world
    // coordinates. Only x is used, and the item keeps its height.
    const Vec3 place = object()->parent()->fromWorld(bar->object()->toWorld({x, 0}));
    object()->setPosition({place.x, object()->position().y, 0});
}

void UIQuestRewardItem::ShowState()
{
    const auto& known = QuestManager::instance()->_clearQeust;
    const auto found = known.find(_quiestid);
    // A quest without a record counts as not started, so it gets neither the effect nor the mark.
    const eQUESTSTATE state = found == known.end() ? QUESTSTATE_NONE : found->second.eQuestState;
    bReward = state == QUESTSTATE_REWARD;
    if (bReward)
        _icon->AddFx("FX_UI_AccessReward_01", 1);
    else
        _icon->ClearFx();
    _complete->setActive(state == QUESTSTATE_COMPLETE);
}

/// Returns how many zones of the chapter are completed.
int32_t UIQuestRewardItem::GetMainCont(const _TABLE_Quest& row)
{
    const auto quests = QuestManager::instance();
    auto& tables = *TableManager::instance();
    const std::string ofChapter = StringMng::Format("dwMainQuestGroup = {0}", row.dwMainQuestGroup);
    return static_cast<int32_t>(
        std::ranges::count_if(tables.Query(ofChapter, tables.mTableQuest), [&](const _TABLE_Quest* quest) {
            // Only rows with a zone check count, so other quests of the chapter do not raise the
            // number.
            return quest->dwZoneCheck != 0 && quests->IsClearQuest(quest->dwID);
        }));
}

void UIQuestRewardItem::OnbtnRecive()
{
    if (!bReward) return _icon->ShowToolTip(); // preview of the reward
    Analytics::LogEvent("quest_rewardchapter");
    // The callback captures the id and not the item, which may show another reward or be gone when
    // the reply arrives.
    const auto taken = [questID = _quiestid](const auto& reply) {
        if (reply->nQuestID == questID) Taken(questID);
    };
    packets().Send_ReqQuestReward(covered(taken), _quiestid);
}

/// Marks a reward as taken, and updates the quest window and its badges.
void UIQuestRewardItem::Taken(int32_t questID)
{
    constexpr uint32_t hereItIs = 451;
    const auto quests = QuestManager::instance();
    const auto found = quests->_clearQeust.find(questID);
    if (found == quests->_clearQeust.end()) return;
    // The change is made on a copy and goes through QuestUpdate, so the manager handles it like
    // any other update of a quest.
    _QUEST_DATA record = found->second;
    record.eQuestState = QUESTSTATE_COMPLETE;
    quests->QuestUpdate(record);
    const auto windows = NGUIManager::instance();
    // An active quest window checks its own content. Otherwise, only the badges on the path to it
    // are checked.
    if (windows->IsLoadedActive(NGType::Quest))
        windows->GetUI(NGType::Quest, false)->CheckNewContent(false);
    else
        BadgeManager::instance()->CheckBadgePath(NGType::Quest);
    InterMessage::Set(TableHelper::GetString(hereItIs));
}
