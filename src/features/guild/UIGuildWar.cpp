/*
 * Shows the guild war page: own guild and opponent, the buttons that fit the state of the war, a
 * countdown, and one table shared by the ranking and past battles. MunpaArenaAlarm delivers the
 * state to CheckArenaState, which picks the buttons and sets nextStepTime. The updated method
 * counts down to that time and then asks the alarm for the state again. RequestRecords loads both
 * lists and the own record separately, so the replies may come in any order. Each list reply
 * replaces the rows with its own filter value, and UpdateList then shows the selected list.
 */
#include "features/guild/UIGuildWar.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/guild/GuildData.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/GuildWarData.h"
#include "features/guild/InterGuild.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "ui/FilterComponent.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIGuildWar.json", UIGuildWar)
PART("UI/Parts/UIGuildWarListData.json", UIGuildWarListData)

using enum eMUNPA_ARENA;

// Ranking is 0 and Log is 1, as both are indices of isKnown and typeList starts at 0. Gone matches
// neither list and marks rows that are being destroyed.
enum { Gone = -1, Ranking, Log };

std::string pointsText(const MunpaArenaData& data)
{
    return StringMng::Format(TableHelper::GetString(489), data.point);
}
std::string recordText(const MunpaArenaData& data)
{
    return StringMng::Format(TableHelper::GetString(796), data.win, data.draw, data.lose);
}

bool isDayOfWar(const _TABLE_SCHEDULE& schedule, DateTime day)
{
    // Sunday comes first because dayOfWeek is the index and counts from Sunday as 0.
    const int32_t days[] = {schedule.dwSunday,   schedule.dwMonday, schedule.dwTuesday, schedule.dwWednesday,
                            schedule.dwThursday, schedule.dwFriday, schedule.dwSaturday};
    return schedule.dwID != 0 && days[day.dayOfWeek()] != 0;
}

// The clock value replaces the time of day: date() drops the hours of the given day before the
// offset is added.
DateTime timeOn(DateTime day, int32_t clock) { return day.date() + sinceMidnight(clock); }

/// Returns when the next registration after today begins. DateTime() if no weekday has a war.
DateTime nextWar(const _TABLE_SCHEDULE& schedule, DateTime now)
{
    // Day 7 is included for a war held on a single weekday. Asked on a Wednesday with only
    // dwWednesday set, days 1 to 6 fail and day 7 matches.
    for (int days = 1; days <= 7; ++days)
        if (const DateTime day = now + TimeSpan::days(days); isDayOfWar(schedule, day))
            return timeOn(day, schedule.dwopendaytime2);
    return {};
}
} // namespace

// ---- Contents

void UIGuildWar::UIMunpaArenaData::SetMunpa(const MunpaArenaData* data)
{
    // Null stands for a guild not known yet, or for no opponent, and overwrites what the labels
    // showed before.
    InterGuild::SetSprite(spriteMark, data ? data->mark : "Icon_Guild_img02");
    labelName->setText(data ? data->munpaname.ToString() : "?");
    labelRecord->setText(data ? recordText(*data) : "");
    labelPoint->setText(data ? pointsText(*data) : "");
}

void UIGuildWarListData::SetData(const MunpaArenaLogData& logData)
{
    const auto result = static_cast<eGAME_RESULT>(logData.result);
    UICommon::Show(spriteWin, result == eGAME_RESULT::eGAME_WIN);
    UICommon::Show(spriteLose, result == eGAME_RESULT::eGAME_LOSE);
    UICommon::Show(spriteDraw, result == eGAME_RESULT::eGAME_DREW);
    // The date is one decimal number, yyyymmdd: dividing by 10000 leaves the year, the next two
    // digits are the month and the last two the day.
    labelDate->setText(
        StringMng::Format("{0}.{1}.{2}", logData.date / 10000, logData.date / 100 % 100, logData.date % 100));
    labelName->setText(logData.duelname);
}

void UIGuildWarListData::SetData(const MunpaArenaData& rankingData, int32_t ranking)
{
    InterGuild::SetSprite(spriteMark, rankingData.mark);
    labelRanking->setText(StringMng::Format(TableHelper::GetString(316), ranking));
    labelName->setText(rankingData.munpaname);
    labelRecord->setText(recordText(rankingData));
    labelPoint->setText(pointsText(rankingData));
}

void UIGuildWar::created()
{
    ReloadOnRefusal::loadWhenRefused(this, &UIGuildWar::RequestRecords);
    // Assigning replaces a handler set earlier, so the alarm reports to this page from now on.
    if (const auto alarm = MunpaArenaAlarm::Get()) alarm->ReturnArenaState = {this, &UIGuildWar::CheckArenaState};
    for (auto& guild : uiMunpaArenaData) guild.SetMunpa(nullptr);
}

void UIGuildWar::enabled()
{
    UIInternalBase::enabled();
    // CheckArenaState returns early without a schedule, so buttons and countdown from the last
    // visit are hidden here first.
    ButtonDisable();
    labelEmptyMessage->object()->setActive(false);
    for (auto& guild : uiMunpaArenaData) guild.SetMunpa(nullptr);
    if (const auto alarm = MunpaArenaAlarm::Get()) {
        // The state already held by the alarm is shown at once; the answer to the new request
        // comes later through ReturnArenaState.
        CheckArenaState(alarm->arenaState, alarm->arenaSchedule);
        alarm->RequestArenaState();
    }
    RequestRecords();
}

void UIGuildWar::RequestRecords()
{
    RequestArenaLog();
    RequestArenaRanking();
    // Only the own guild is filled here. The opponent is known from the war state and is requested
    // in CheckArenaState.
    const auto show = [this](const MunpaArenaData& own) { uiMunpaArenaData[0].SetMunpa(&own); };
    RequestArenaPoint(user().MunpaData.dwMunpaID, {this, show});
}

void UIGuildWar::ButtonDisable()
{
    for (const auto& button : {buttonReceipt, buttonCancel, buttonWaiting, buttonEnter, buttonProgress})
        button->object()->setActive(false);
    labelRemainTime->object()->setActive(false);
}

// ---- State

int32_t UIGuildWar::GetArenaStep(const _TABLE_SCHEDULE& tblSchedule)
{
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    if (!isDayOfWar(tblSchedule, now)) return -1;
    // Builds the number format of the schedule, hhmmss: 18:30:05 becomes 183005.
    const int32_t clock = now.hour() * 10000 + now.minute() * 100 + now.second();
    const int32_t ends[] = {tblSchedule.dwopendaytime2, tblSchedule.dwopentime, tblSchedule.dwopendaytime1,
                            tblSchedule.dwendtime1,     tblSchedule.dwendtime,  tblSchedule.dwendtime2};
    // The phase is the index of the first end still ahead, so the ends must ascend. With 180000,
    // 190000 and 193000 as the first three, 183005 gives 1, the registration. A time equal to an
    // end belongs to the next phase, and after the last end the result is 6.
    return static_cast<int32_t>(std::ranges::find_if(ends, [&](int32_t end) { return clock < end; }) - ends);
}

void UIGuildWar::CheckArenaState(const _MUNPA_ARENA& arenaState, const _TABLE_SCHEDULE& arenaSchedule)
{
    // A hidden page ignores the report and does not store it; enabled calls this method again with
    // the alarm's state.
    if (!object()->isActive() || arenaSchedule.dwID == 0) return;
    const auto game = GameData::Inst();
    const DateTime now = game->GetServerDateTimeNow();
    const int32_t step = GetArenaStep(arenaSchedule);
    ButtonDisable();
    uiMunpaArenaData[1].SetMunpa(nullptr);
    // Stores the new state and keeps the old one for comparison. Going from START to CLOSE means
    // that a battle has just ended, so record, ranking and log are loaded again.
    const eMUNPA_ARENA before = std::exchange(this->arenaState, arenaState).eMunpaArena;
    if (before == eMUNPA_ARENA_START && arenaState.eMunpaArena == eMUNPA_ARENA_CLOSE) RequestRecords();
    // Cleared first, so that a state without a case below leaves no countdown running.
    nextStepTime = {};
    labelGuild->setText(StringMng::Format(TableHelper::GetString(575), MunpaArenaAlarm::Get()->GetOpenTime(),
                                          MunpaArenaAlarm::Get()->GetEndTime()));

    const auto show = [](const Ref<Button>& button) { button->object()->setActive(true); };
    switch (arenaState.eMunpaArena) {
    case eMUNPA_ARENA_NONE:
    case eMUNPA_ARENA_CLOSE:
        show(buttonReceipt);
        // The button stays visible outside the registration, but only a guild manager can press
        // it, and only in phase 1.
        UICommon::SetEnable(buttonReceipt, step == 1 && game->bIsGuildManager());
        // Counts to the start of the registration in phase 0 and to its end in phase 1. In the
        // other phases, and on a day without a war, it counts to the registration of the next war
        // day.
        nextStepTime = step == 0   ? timeOn(now, arenaSchedule.dwopendaytime2)
                       : step == 1 ? timeOn(now, arenaSchedule.dwopentime)
                                   : nextWar(arenaSchedule, now);
        break;
    case eMUNPA_ARENA_RECEIPT:
        // A registered guild waits for its opponent; only managers can withdraw the registration.
        show(game->bIsGuildManager() ? buttonCancel : buttonWaiting);
        nextStepTime = timeOn(now, arenaSchedule.dwopentime);
        break;
    case eMUNPA_ARENA_MATCH:
        show(buttonEnter);
        UICommon::SetEnable(buttonEnter, game->curZoneType != eZONETYPE::ZONETYPE_MUNPA_BATTLE);
        nextStepTime = timeOn(now, arenaSchedule.dwopendaytime1);
        break;
    case eMUNPA_ARENA_START:
        show(buttonProgress);
        // The countdown is hidden during the battle, but the time is still needed: once it has
        // passed, updated requests the new state.
        nextStepTime = timeOn(now, arenaSchedule.dwendtime2);
        break;
    default: break;
    }
    const bool isFighting = arenaState.eMunpaArena == eMUNPA_ARENA_START;
    labelRemainTime->object()->setActive(!isFighting && nextStepTime != DateTime());
    if (!isFighting && arenaState.eMunpaArena != eMUNPA_ARENA_MATCH) return;
    // The id is captured because the state can change before the reply comes. A reply about an
    // earlier opponent is then dropped.
    const auto opponent = [this, id = arenaState.nMunpaArenaID](const MunpaArenaData& other) {
        if (this->arenaState.nMunpaArenaID == id) uiMunpaArenaData[1].SetMunpa(&other);
    };
    RequestArenaPoint(static_cast<uint32_t>(arenaState.nMunpaArenaID), {this, opponent});
}

void UIGuildWar::updated()
{
    constexpr int32_t timeLeft = 480, hours = 247, minutes = 248, seconds = 249;
    if (nextStepTime == DateTime()) return;
    const auto text = [](int32_t id) { return TableHelper::GetString(id); };
    const TimeSpan left = nextStepTime - GameData::Inst()->GetServerDateTimeNow();
    // The passed time stays set until CheckArenaState replaces it, so the request is repeated on
    // later frames if the state has not arrived.
    if (left < TimeSpan()) {
        if (const auto alarm = MunpaArenaAlarm::Get()) alarm->RequestArenaState(); // limited to once a second
        return;
    }
    // Split into hours, minutes and seconds: 3725 gives 3725 / 3600 = 1, 3725 / 60 % 60 = 2 and
    // 3725 % 60 = 5.
    const auto total = static_cast<int32_t>(left.totalSeconds());
    const std::string time = StringMng::Format("{0}{1} {2}{3} {4}{5}", total / 3600, text(hours), total / 60 % 60,
                                               text(minutes), total % 60, text(seconds));
    labelRemainTime->setText(StringMng::Format("{0} : {1}", text(timeLeft), time));
}

void UIGuildWar::OnClickReceipt()
{
    // The reply itself changes nothing here. The buttons change when the alarm reports the next
    // state to CheckArenaState.
    packets().Send_ReqReceiptMunpaArena(covered([](const auto&) {}), static_cast<int32_t>(user().MunpaData.dwMunpaID),
                                        0);
}

void UIGuildWar::OnClickCancel()
{
    packets().Send_ReqMunpaArenaReceiptCancel(covered([](const auto&) {}), user().MunpaData.dwMunpaID);
}

void UIGuildWar::OnClickEnter()
{
    if (const auto guild = NGUIManager::instance()->GetUI(NGType::Guild, false)) guild->OnClose(false);
    if (const auto alarm = MunpaArenaAlarm::Get()) alarm->EnterArena();
}

// ---- Lists

void UIGuildWar::OnClickRanking()
{
    // Switching a list also turns the other toggle off; only the one that is now on selects its
    // list.
    if (Toggle::current()->value()) UpdateList(Ranking);
}
void UIGuildWar::OnClickLog()
{
    if (Toggle::current()->value()) UpdateList(Log);
}

void UIGuildWar::UpdateList(int32_t type)
{
    typeList = type;
    bool isEmpty = true;
    // The search must include inactive rows, since the rows of the other list were hidden by an
    // earlier call.
    for (const auto& row : uiTable->object()->getAllBelow<FilterComponent>(true)) {
        row->object()->setActive(row->filter == type);
        isEmpty = isEmpty && row->filter != type;
    }
    // The message waits for the list's first reply; until then an empty table may only mean that
    // the data is still on its way.
    labelEmptyMessage->object()->setActive(isEmpty && isKnown[static_cast<size_t>(type)]);
    uiTable->reposition();
    // The lists differ in length, so a kept scroll position could lie beyond the end of the
    // shorter one.
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIGuildWar::ClearList(int32_t type)
{
    isKnown[static_cast<size_t>(type)] = true;
    for (const auto& row : uiTable->object()->getAllBelow<FilterComponent>(true))
        if (row->filter == type) {
            // Callers run UpdateList right afterwards. A row still below the table at that point
            // must not be shown again or counted as content.
            row->filter = Gone;
            UICommon::HideDestroy(row->object());
        }
}

void UIGuildWar::RequestArenaLog()
{
    const auto answered = [this](const Json* reply) {
        // A failed reply or one without data keeps the rows shown so far and does not mark the
        // list as received.
        if (!reply || (*reply)["data"].isNull()) return;
        ClearList(Log);
        for (const auto& data : MunpaRows<MunpaArenaLogData>((*reply)["data"])) {
            const auto row = uiBaseLogData.copy(uiTable->object());
            row->SetData(data);
            row->object()->add<FilterComponent>()->filter = Log;
        }
        // Passes the selected list, not Log, so a reply for the hidden list leaves the visible
        // selection as it is.
        UpdateList(typeList);
    };
    RequestMunpa("munpaarenalog", user().MunpaData.dwMunpaID, {this, answered});
}

void UIGuildWar::RequestArenaRanking()
{
    const auto answered = [this](const Json* reply) {
        if (!reply || (*reply)["data"].isNull()) return;
        ClearList(Ranking);
        // The rank is the position in the reply, counted from 1, so the order of the rows must be
        // kept.
        int32_t rank = 0;
        for (const auto& data : MunpaRows<MunpaArenaData>((*reply)["data"])) {
            const auto row = uiBaseRankingData.copy(uiTable->object());
            row->SetData(data, ++rank);
            row->object()->add<FilterComponent>()->filter = Ranking;
        }
        UpdateList(typeList);
    };
    RequestMunpa("munpaarenaranking", user().MunpaData.dwMunpaID, {this, answered});
}

/// Requests a guild's war record. A guild without battles has none, so its name and mark are requested instead.
void UIGuildWar::RequestArenaPoint(uint32_t munpaid, Return ret)
{
    const auto answered = [this, munpaid, ret](const Json* reply) {
        if (!reply) return;
        const Json& data = (*reply)["data"];
        if (data.isNull()) return RequestMunpaInfo(munpaid, ret);
        // With an empty list ret is not called, and the guild's labels stay as they are.
        if (const auto rows = MunpaRows<MunpaArenaData>(data); !rows.empty()) ret(rows[0]);
    };
    RequestMunpa("munpaarenapoint", munpaid, {this, answered});
}

void UIGuildWar::RequestMunpaInfo(uint32_t munpaid, Return ret)
{
    const auto answered = [ret](const Json* reply) {
        if (!reply) return;
        // Only id, name and mark are set. The record and points keep their default values and are
        // still displayed by SetMunpa.
        ret({.munpaid = static_cast<int32_t>((*reply)["munpaid"].toInt()),
             .munpaname = (*reply)["munpaname"].toText(),
             .mark = (*reply)["mark"].toText()});
    };
    RequestMunpa("munpa", munpaid, {this, answered});
}
