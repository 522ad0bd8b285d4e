/*
 * Fills the tab of daily quests and carries the player's choices to the server. The tab hands each
 * list item a quest by its position in QuestManager's daily list, and the item chooses its buttons
 * from the quest's state. Replies change that shared list and the user's record of points and
 * remaining quests; taking a reward then makes the tab fill all its items again, because the
 * positions may have shifted.
 */
#include "features/quests/UIDailyQuest.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "features/quests/WayToTask.h"
#include "net/protocol/packets/Quests.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/Prices.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

#include <cmath>

LAYOUT_COMPILED_HERE(UIDailyQuestItem)
LAYOUT_COMPILED_HERE(UIDailyQuest)

namespace
{
PART("UI/Parts/UIDailyQuestItem.json", UIDailyQuestItem)
PART("UI/Parts/UIDailyQuest.json", UIDailyQuest)

using enum eQUESTSTATE;
using enum eQUESTCOUNT;

/// Returns the name of the zone with the quest's first monster or herb, or an empty string.
std::string placeOf(const QuestInfo& quest)
{
    const auto prey = std::ranges::find_if(quest.clearCount, &QClearCount::isHunt);
    // Quests without such a target have no place, and neither do those whose zone is not in the
    // table. ShowPlace then offers no way there.
    if (prey == quest.clearCount.end()) return "";
    const int32_t zone = EntityMgr::instance()->GetHomePosition(prey->_target).nZone;
    const _TABLE_ZONE* const row = TableManager::instance()->mTableZone.Find(zone);
    return row ? row->ZoneName() : "";
}
} // namespace

// ---- List item

void UIDailyQuestItem::SetData(const Held<QuestInfo>& quest, int32_t index)
{
    constexpr uint32_t level = 717;
    // An item without a quest is hidden, but ShowDetails still receives the null; everything after
    // the return needs a quest.
    object()->setActive(quest != nullptr);
    ShowDetails(quest);
    if (!quest) return;
    // The position selects the end time: index 2 reads the entry two after DATETIME_DAILY_QUEST_1.
    // These enum values must therefore stay consecutive and in the order of the list.
    completeTime = GetDateTime(user(), eDATETIME(+eDATETIME::DATETIME_DAILY_QUEST_1 + index));
    spriteGrade->setSpriteName(StringMng::Format("Grade_{0}02", TableHelper::GetGradeName(quest->nQuestGrade)));
    labelreqLevel->setText(StringMng::Format(text(level), quest->dwQuestLevel));
    FuncChangeUI();
}

void UIDailyQuestItem::FuncChangeUI()
{
    // The conditions exclude each other, so at most one of these four controls is visible. An
    // accepted quest shows the button for completing it if it has a price in gold, and otherwise
    // just the label.
    btnStart->object()->setActive(IsIn(QUESTSTATE_NONE));
    const bool isForSale = _qData && _qData->nClearGold > 0;
    btnComplete->object()->setActive(IsIn(QUESTSTATE_REGIST) && isForSale);
    labelAccepted->object()->setActive(IsIn(QUESTSTATE_REGIST) && !isForSale);
    btnReward->object()->setActive(IsIn(QUESTSTATE_REWARD) && !_qData->getReward);
    ShowPlace();
}

void UIDailyQuestItem::ShowPlace()
{
    const std::string place = _qData ? placeOf(*_qData) : "";
    // The place appears once: on the button while the quest is accepted, otherwise as an extra
    // line below the description.
    const bool leadsThere = IsIn(QUESTSTATE_REGIST) && !place.empty();
    btnWay->object()->setActive(leadsThere);
    btnWay->label->setText(StringMng::Format(Localization::text("GoToPlace"), place));
    if (_qData) labelInfo->setText(_qData->szComment + (leadsThere || place.empty() ? "" : "\n" + place));
}

void UIDailyQuestItem::updated()
{
    constexpr uint32_t doneIn = 491;
    if (!_qData) return;
    // Compares with the server's time, not the device's clock.
    const TimeSpan left = completeTime - GameData::Inst()->GetServerDateTimeNow();
    const bool runs = IsIn(QUESTSTATE_REGIST) && left.totalSeconds() > 0;
    labelCompleteTime->object()->setActive(runs);
    // Rounds to whole minutes: 90 seconds show as 2, and fewer than 30 show as 0 until the label
    // disappears.
    if (runs) labelCompleteTime->setText(StringMng::Format(text(doneIn), std::lround(left.totalSeconds() / 60)));
}

/// Returns how many more daily quests can be accepted today.
int32_t UIDailyQuestItem::CheckEnableCount()
{
    const auto quests = QuestManager::instance()->_dailyQeust.All();
    // The stored number changes with the reward, not on acceptance, so quests that are accepted
    // but not yet rewarded are subtracted here. With 5 left and 2 of them under way, 3 more can be
    // accepted. The result may be negative, hence the test for less than 1 in OnStart.
    return QuestsLeft(QUESTCOUNT_DAILY) - static_cast<int32_t>(std::ranges::count_if(quests, [](const auto& quest) {
               return quest->eQuestState != QUESTSTATE_NONE;
           }));
}

void UIDailyQuestItem::OnStart()
{
    if (CheckEnableCount() < 1) return TellNoneIsLeft();
    QuestManager::instance()->ReqQuestRegist(_qData->QuestID);
}

void UIDailyQuestItem::OnComplete()
{
    Complete([](const _PACKET_RESPONSE_QUEST_COMPLETE& reply) {
        QuestManager::instance()->UpdateDailyQuest(reply.QuestData);
        // Takes over the amount from the reply instead of subtracting the price here.
        user().nPoint[+ePOINT::GOLD] = reply.nGold;
    });
}

void UIDailyQuestItem::OnReward()
{
    Analytics::LogEvent("quest_daily_reward");
    // Keeps the quest that was tapped, because the item may show another one by the time the reply
    // arrives.
    TakeReward({this, [this, quest = _qData](const _PACKET_RESPONSE_QUEST_REWARD& reply) {
                    quest->getReward = true;
                    const auto quests = QuestManager::instance();
                    // The rewarded quest has to leave the list before UpdateData runs, or it would
                    // be shown again next to its successor.
                    quests->_dailyQeust.Remove(quest->QuestID);
                    quests->UpdateDailyQuest(reply.NextQuestData);
                    QuestsLeft(QUESTCOUNT_DAILY) = reply.nQuestCount[+QUESTCOUNT_DAILY];
                    if (const auto all = object()->getAbove<UIDailyQuest>()) all->UpdateData();
                }});
}

void UIDailyQuestItem::OnWay()
{
    if (!IsIn(QUESTSTATE_REGIST)) return;
    // A hunt gets a condition that turns true once the quest is no longer merely accepted. It
    // holds the quest itself, so it does not depend on what the item shows later.
    if (_qData->IsForPlayer())
        _qData->LeadOn();
    else
        GoHunting(_qData->GetQuestTarget(), baseNGUI,
                  [quest = _qData] { return quest->eQuestState != QUESTSTATE_REGIST; });
}

// ---- Tab

void UIDailyQuest::created()
{
    // ReqRefresh uses the same two prices, so the labels match what is asked for.
    labelUpdateCost->setText(UICommon::GetDigitNumber(Prices::dailyQuests.gold));
    labelUpdateCash->setText(UICommon::GetDigitNumber(Prices::dailyQuests.rubies));
}

void UIDailyQuest::Opening()
{
    Analytics::LogEvent("quest_dailyquest");
    UpdateData();
}

void UIDailyQuest::UpdateData()
{
    constexpr int32_t questsOfADay = 12;
    constexpr uint32_t allAreDone = 27;
    const auto quests = QuestManager::instance()->_dailyQeust.All();
    // Items beyond the end of the list receive null and hide themselves.
    for (size_t i = 0; i < questItem.size(); ++i)
        questItem[i]->SetData(i < quests.size() ? quests[i] : nullptr, static_cast<int32_t>(i));
    labelNoHave->object()->setActive(quests.empty());
    labelNoHave->setText(text(allAreDone));

    auto& tables = *TableManager::instance();
    const auto rows = tables.Query("dwQuestType = {0}", tables.mTableQuest, +eQUESTTYPE::QUESTTYPE_DAILY_REWARD);
    for (size_t i = 0; i < rewarditem.size(); ++i) {
        rewarditem[i]->object()->setActive(i < rows.size());
        if (i >= rows.size()) continue;
        // The slider takes a fraction of the day's 12 quests: 3 give 0.25. The cast prevents an
        // integer division, which would give 0 for anything below 12. PlaceOn uses the same 12, so
        // rewards and slider share one scale.
        rewarditem[i]->SetData(
            *rows[i], [this](int32_t shown) { sliderReward->setValue(static_cast<float>(shown) / questsOfADay); });
        rewarditem[i]->PlaceOn(sliderReward->object()->get<Widget>(), questsOfADay);
    }
    if (const auto tracker = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false))
        tracker->UpdateDailyItem();
}

void UIDailyQuest::OnUpdate() { ReqRefresh(0); }
void UIDailyQuest::OnCashUpdate() { ReqRefresh(1); }

void UIDailyQuest::ReqRefresh(int32_t type)
{
    // The type selects the price and is also sent to the server: 0 pays with gold, 1 with rubies.
    // The request is handed over as a callback and not sent here directly.
    UIQuestDetails::AskForOthers(
        QuestManager::instance()->_dailyQeust, QUESTCOUNT_DAILY,
        type == 0 ? Prices::dailyQuests.gold : Prices::dailyQuests.rubies, type == 1,
        [type] { packets().Send_ReqQuestRefresh(covered([](const auto& reply) { TakeOver(*reply); }), type); });
}

void UIDailyQuest::TakeOver(const _PACKET_RESPONSE_QUEST_REFRESH& reply)
{
    const auto quests = QuestManager::instance();
    // Emptied first, because quests that the reply no longer contains would otherwise stay in the
    // list.
    quests->_dailyQeust.Clear();
    for (const _QUEST_DATA& quest : reply.QuestData) quests->UpdateDailyQuest(quest);
    auto& points = user().nPoint;
    points[+ePOINT::GOLD] = reply.nGold;
    points[+ePOINT::RUBY] = reply.nRuby;
}
