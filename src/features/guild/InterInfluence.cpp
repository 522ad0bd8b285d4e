/*
 * Runs the faction war window: shows the rewards, lists the results of past wars and tells the
 * player when the next war opens. The results are requested whenever the window is enabled, arrive
 * as JSON and become one row each. A repeating call, started in OnOpen and cancelled in OnClose,
 * runs UpdateTime, which shows either an enabled start button or a countdown.
 */
#include "features/guild/InterInfluence.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/FactionAlarm.h"
#include "net/Leaderboard.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/Periods.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterInfluence.prefab", InterInfluence)
COMPONENT(UIFactionLastInfo)
} // namespace

void UIFactionLastInfo::SetData(const FactionLastResult& result) const
{
    constexpr uint32_t order = 158, chaos = 159;
    const auto day = DateTime::parse(result.date, "yyyyMMdd");
    mDate->setText(day ? day->text("yyyy/MM/dd") : "-");
    const bool hasWinner = result.faction != 0;
    mLevel->setText(hasWinner ? std::to_string(result.level) : "-");
    mNickName->setText(hasWinner ? result.nickName.ToString() : "-");
    // The dash stays when nobody won, and the early return then leaves the label's colour as it
    // was.
    mFaction->setText("-");
    if (!hasWinner) return;
    const bool isOrder = result.faction == +eFACTION::FACTION_ORDER;
    mFaction->setText(TableHelper::GetString(isOrder ? order : chaos));
    mFaction->setColor(isOrder ? UICommon::ColorARGB(255, 84, 217, 255) : Color{1, 0.7f, 0.7f, 1});
}

void InterInfluence::started()
{
    constexpr uint32_t warOfFactions = 515;
    uiTitlebar->SetTitle(TableHelper::GetString(warOfFactions));
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(FactionAlarm::zone);
    if (zone) rewards->SetItem(zone->dungeon_reward);
}

void InterInfluence::enabled()
{
    const auto onReply = [this](ReturnCode code, const Json& reply) {
        // A failed or empty reply leaves the rows already shown in place.
        if (code != ReturnCode::OK || reply["data"].isNull()) return;
        std::vector<FactionLastResult> results;
        fromJson(reply["data"], results);
        SetData(results);
    };
    Leaderboard::instance()->Request("factiondungeonlog", Json::object({{"playerid", user().dwPlayerID}}),
                                     {this, onReply});
}

void InterInfluence::SetData(const std::vector<FactionLastResult>& results)
{
    // Rows of an earlier reply must go first, because each enabling of the window loads the whole
    // list again.
    UICommon::DestroyActiveChild(tableParent->object());
    for (const FactionLastResult& result : results) factionLastInfo.copy(tableParent->object())->SetData(result);
    labelNoResult->object()->setActive(results.empty());
    tableParent->reposition();
    scrollView->resetPosition();
}

void InterInfluence::OnOpen()
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData();
    CallEvery(0, 1, {this, &InterInfluence::UpdateTime});
}

void InterInfluence::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    CancelCalls(this);
    EnableNGUIDestroy(60);
}

void InterInfluence::UpdateTime()
{
    const auto war = FactionAlarm::Get();
    if (!war) return;
    const DateTime now = GameData::Inst()->GetServerDateTimeNow(), today = now.date();
    const TimeSpan opening = sinceMidnight(war->nOpenTime);
    // The opening time belongs to the war, the end time does not.
    const bool isOpen = FactionAlarm::IsDayOfWar(now.dayOfWeek()) && now.timeOfDay() >= opening &&
                        now.timeOfDay() < sinceMidnight(war->nPlayTime);
    UICommon::SetEnable(startButton, isOpen);
    remainTime->object()->setActive(!isOpen);
    if (isOpen) return;
    // Once today's opening has passed, the search starts tomorrow. Example: with wars on Monday
    // and Thursday at 20:00, Monday 21:00 starts at 1 and stops at 3, which shows 2 days and 23
    // hours. The limit of 7 ends the loop even if no weekday has a war.
    int days = now.timeOfDay() > opening ? 1 : 0;
    while (days < 7 && !FactionAlarm::IsDayOfWar((now.dayOfWeek() + days) % 7)) ++days;
    remainTime->setText(UICommon::GetStringTimeSpanSimple(today + TimeSpan::days(days) + opening - now));
}

void InterInfluence::ClickStart()
{
    // Runs as the callback of the zone change, so the window is not closed at the click itself.
    const auto onEntered = [this] {
        if (const auto war = FactionAlarm::Get()) war->bEnterFaction = true;
        OnClose(false);
    };
    if (const auto own = ownCharacter()) own->ChangeZone(FactionAlarm::zone, {this, onEntered});
}
