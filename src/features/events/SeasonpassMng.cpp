/*
 * Keeps the season quests and works out which steps of the pass are reached, claimed or due.
 * Changes are written to the player's record or to the two quest maps first and then lead to
 * Update, which recounts the badges from scratch and hands them to the main status and the season
 * pass window. The step functions are static and read the tables and the record anew on each call,
 * so there is no stored list to keep in step.
 */
#include "features/events/SeasonpassMng.h"

#include "engine/Log.h"
#include "features/events/InterEvent.h"
#include "features/events/InterSeasonPass.h"
#include "features/quests/QuestManager.h"
#include "features/shop/InterShop.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Events.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/EventRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"

#include <algorithm>

// ---- Steps

std::vector<const _TABLE_SEASONPASS*> SeasonpassMng::Steps()
{
    const auto* const events = GameData::Inst()->tblEventControl;
    const auto tables = TableManager::instance();
    return tables->Query("dwEventSeasonpass = {0}", tables->mTableSeasonPass, events ? events->dwEventSeasonpass : 0);
}

const _TABLE_SEASONPASS* SeasonpassMng::getTbl()
{
    const auto steps = Steps();
    if (steps.empty()) return nullptr;
    const int32_t points = user().nPoint[+ePOINT::SEASONPASS];
    // Relies on steps ordered by points. With steps at 100, 200 and 300, a player with 100 points
    // gets the first, with 101 the second, and with 301 the last.
    const auto next = std::ranges::find_if(steps, [&](const auto* step) { return step->dwPoint >= points; });
    return next == steps.end() ? steps.back() : *next;
}

// The last two digits of the id are the number within the season: 1207 gives 7. Numbers start at
// 1, as IsTaken subtracts 1 to get an index.
int32_t SeasonpassMng::StepNumber(const _TABLE_SEASONPASS& step) { return step.dwID % 100; }

bool SeasonpassMng::IsReached(const _TABLE_SEASONPASS& step)
{
    return user().nPoint[+ePOINT::SEASONPASS] >= step.dwPoint;
}

bool SeasonpassMng::IsTaken(const _TABLE_SEASONPASS& step, bool premium)
{
    const _SEASON_PASS& pass = user().SeasonPass;
    const auto& taken = premium ? pass.nPremiumReward : pass.nNormalReward;
    const auto place = static_cast<size_t>(StepNumber(step)) - 1;
    // `premium` serves as the index: 0 is the free item, 1 the premium one. A step whose number
    // has no slot counts as taken, so it never causes a badge; number 0 wraps to a huge index and
    // ends up here too.
    return step.dwItemID[premium] == 0 || place >= taken.size() || taken[place] != 0;
}

void SeasonpassMng::TakeReward(const _PACKET_RESPONSE_SEASON_PASS_REWARD& reply, bool premium)
{
    const auto game = GameData::Inst();
    game->UpdatePointAdd(reply.RewardData[premium]);
    UpdateItemData(user(), reply.RewardData[premium].ItemData, &InterShop::UpdateInven);
    // Comes after UpdatePointAdd, so that the total from the reply is the value that remains.
    user().nPoint[+ePOINT::SEASONPASS] = reply.nPoint[+ePOINT::SEASONPASS]; // new total
    user().SeasonPass.nNormalReward = reply.nNormalReward;
    user().SeasonPass.nPremiumReward = reply.nPremiumReward;
    // Needs the new claim lists in the record, because IsTaken reads them to decide about the
    // badge.
    Update();
    InterEvent::MarkNew(); // the reward may be a roulette currency
}

// ---- Updates

void SeasonpassMng::UpdatePoint(int32_t point)
{
    int32_t& points = user().nPoint[+ePOINT::SEASONPASS];
    // Stores the new total and compares the old one with it, so an unchanged total causes no
    // refresh.
    if (std::exchange(points, point) != point) Update();
}

void SeasonpassMng::AddPoint(int32_t point)
{
    // Zero and negative amounts are ignored; a total can be lowered only through UpdatePoint.
    if (point > 0) UpdatePoint(user().nPoint[+ePOINT::SEASONPASS] + point);
}

void SeasonpassMng::UpdateDailyQuest(const _QUEST_DATA& quest)
{
    QuestManager::TakeOrAdd(dicDailyQuest, quest, eQUESTTYPE::QUESTTYPE_SEASON_DAILY);
    Update();
}

void SeasonpassMng::UpdateWeeklyQuest(const _QUEST_DATA& quest)
{
    QuestManager::TakeOrAdd(dicWeeklyQuest, quest, eQUESTTYPE::QUESTTYPE_SEASON_WEEKLY);
    Update();
}

void SeasonpassMng::RemoveQuest(int32_t questID)
{
    for (const QuestMap* const quests : {&dicDailyQuest, &dicWeeklyQuest})
        if (const auto quest = quests->Find(questID)) quest->eQuestState = eQUESTSTATE::QUESTSTATE_COMPLETE;
    Update();
}

void SeasonpassMng::RefreshQuest()
{
    // Emptied first, so that quests which are no longer in the record disappear. Quests of other
    // types are skipped below.
    dicDailyQuest.Clear();
    dicWeeklyQuest.Clear();
    for (const _QUEST_DATA& quest : user().QuestData) {
        const auto type = static_cast<eQUESTTYPE>(QuestManager::GetQuestType(quest.nQuestID));
        if (type == eQUESTTYPE::QUESTTYPE_SEASON_DAILY) QuestManager::TakeOrAdd(dicDailyQuest, quest, type);
        if (type == eQUESTTYPE::QUESTTYPE_SEASON_WEEKLY) QuestManager::TakeOrAdd(dicWeeklyQuest, quest, type);
    }
    Update();
}

void SeasonpassMng::ClearQuest()
{
    dicDailyQuest.Clear();
    dicWeeklyQuest.Clear();
    Update();
}

void SeasonpassMng::UpdateLanguage()
{
    for (const QuestMap* const quests : {&dicDailyQuest, &dicWeeklyQuest})
        for (const auto& quest : quests->All()) quest->UpdateTexts();
    Update();
}

void SeasonpassMng::Update()
{
    if (!GameData::Inst()->_UserData) return; // not in the game
    const auto isDue = [](const Held<QuestInfo>& quest) {
        return quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD;
    };
    // An open premium reward counts only for owners of the pass. If the free reward of a reached
    // step is claimed and the premium one is not, the step is due with nPremium 1 and not with 0.
    const auto hasReward = [](const _TABLE_SEASONPASS* step) {
        return IsReached(*step) &&
               (!IsTaken(*step, false) || (user().SeasonPass.nPremium == 1 && !IsTaken(*step, true)));
    };
    const bool daily = std::ranges::any_of(dicDailyQuest.All(), isDue);
    const bool weekly = std::ranges::any_of(dicWeeklyQuest.All(), isDue);
    const bool reward = std::ranges::any_of(Steps(), hasReward);
    const auto windows = NGUIManager::instance();
    if (const auto status = windows->GetUI<InterMainStatus>(NGType::MainStatus, false))
        status->SeasonPassNewCheck(reward || daily || weekly);
    const auto pass = windows->GetUI<InterSeasonPass>(NGType::SeasonPass, false);
    if (!pass) return;
    // The badges are set even while the window is closed. Its contents can wait, because opening
    // it calls Update again.
    pass->SetNew(reward, daily, weekly);
    if (pass->IsOpened()) pass->UpdateData();
}

// ---- Notifications

RECV(_PACKET_SEND_SEASON_PASS_INFO)
{
    const _SEASON_PASS& pass = data->SeasonPass;
    // Replaces the whole pass record before Update, which reads the claim lists and nPremium from
    // it.
    user().SeasonPass = pass;
    SeasonpassMng::instance()->Update();
    Log::information(" nPremium: " + std::to_string(pass.nPremium) +
                     "  nRoyalBounty: " + std::to_string(pass.nRoyalBounty) + "  nRate: " + std::to_string(pass.nRate) +
                     " nSeasonPassPoint: " + std::to_string(data->nSeasonPassPoint));
    return 0;
}
