/*
 * Drives the faction war widget through its phases: announcement, open gate, battle and result.
 * InvokeTime polls the clock and derives the button, the effect and the countdown afresh from the
 * stored times, while bEnterFaction remembers the player's answer for as long as the gate is open.
 * A click offers the change of zone. After the battle, GameResultNotice stores the result and
 * announces it, and CameraWorking continues when that message closes.
 */
#include "features/guild/FactionAlarm.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/BattleResult.h"
#include "features/quests/InterStageClear.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "tables/rows/Periods.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/GameMain.h"

LAYOUT_COMPILED_HERE(FactionAlarm)

namespace
{
PART("UI/Parts/FactionAlarm.json", FactionAlarm)

constexpr uint32_t warOfFactions = 515;

// Returns the server's time as hhmmss, for example 140530 for 14:05:30. Such values can be
// compared directly but not subtracted: 140000 - 135900 is 4100, although only one minute lies
// between them.
int32_t timeOfDay()
{
    _DATETIME now;
    SetDateTime(now, GameData::Inst()->GetServerDateTimeNow());
    return now.nTime;
}
bool isThere() { return GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON; }
} // namespace

Ref<FactionAlarm> FactionAlarm::Get() { return partOf<FactionAlarm>(NGType::MiniMap); }

const _TABLE_SCHEDULE* FactionAlarm::Schedule()
{
    const _TABLE_SCHEDULE* const row = TableManager::instance()->mTableSchedule.Find(zone);
    // A row whose service step is still ahead counts as no schedule, which also keeps enabled()
    // from starting the timer.
    return row && GameData::Inst()->dwServiceStep >= row->dwServiceStep ? row : nullptr;
}

bool FactionAlarm::IsDayOfWar(int dayOfWeek)
{
    const _TABLE_SCHEDULE* const row = Schedule();
    if (!row) return false;
    // The order must match `dayOfWeek`, which is used as the index: Sunday is 0 and Saturday is 6.
    const int32_t days[] = {row->dwSunday,   row->dwMonday, row->dwTuesday, row->dwWednesday,
                            row->dwThursday, row->dwFriday, row->dwSaturday};
    return days[dayOfWeek] != 0;
}

// ---- Schedule

void FactionAlarm::created()
{
    btnEvent->object()->setActive(false);
    fxObj->setActive(false);
    const _TABLE_SCHEDULE* const row = Schedule();
    // Times that have been set before the widget is created take precedence over the schedule.
    if (row && nWaitOpenTime == 0)
        ChangeDevelopeTime(row->dwopentime, row->dwendtime, row->dwopendaytime1, row->dwendtime1, row->dwopendaytime2);
}

void FactionAlarm::ChangeDevelopeTime(int32_t open, int32_t, int32_t play, int32_t endPlay, int32_t waitOpen)
{
    nWaitOpenTime = waitOpen;
    nOpenTime = open;
    nPlayTime = play;
    nEndPlayTime = endPlay;
}

void FactionAlarm::enabled()
{
    if (Schedule()) CallEvery(0, 0.9f, {this, &FactionAlarm::InvokeTime});
}

void FactionAlarm::disabled() { CancelCalls(this); }

void FactionAlarm::InvokeTime()
{
    constexpr int32_t war = 18;
    const auto own = ownCharacter();
    // An opening time of 0 means that no times have been set.
    if (nOpenTime == 0 || !own || !own->info || !GameData::CheckContentLimit(war)) return;
    const int32_t now = timeOfDay();
    const bool isToday = IsDayOfWar(GameData::Inst()->GetServerDateTimeNow().dayOfWeek());
    const bool isAnnounced = isToday && now > nWaitOpenTime && now < nOpenTime;
    const bool isOpen = isToday && now >= nOpenTime && now < nPlayTime;
    // Forgets the answer outside the opening, so that the button appears again at the next war.
    if (!isOpen) bEnterFaction = false;
    // The announcement shows the button regardless of the answer. Once the gate is open, the
    // button disappears for a player who has answered or is already in the zone.
    btnEvent->object()->setActive(isAnnounced || (isOpen && !bEnterFaction && !isThere()));
    fxObj->setActive(isOpen);
    SetRemainTime(UICommon::d6TimeSpan(isOpen ? nPlayTime : nOpenTime, now));
}

void FactionAlarm::SetRemainTime(int32_t remainTime)
{
    labelText->setText(
        UICommon::GetStringMinutes(static_cast<int64_t>(sinceMidnight(remainTime).totalSeconds()), true));
}

int32_t FactionAlarm::totalSeconds() const
{
    const int32_t now = timeOfDay();
    // Both times are converted before subtracting. With a battle from 200000 to 203000, 195930
    // gives 30 seconds, 200500 gives 1500, and 203100 gives -60, which becomes 0.
    const TimeSpan left = sinceMidnight(now < nPlayTime ? nPlayTime : nEndPlayTime) - sinceMidnight(now);
    return std::max(static_cast<int32_t>(left.totalSeconds()), 0);
}

void FactionAlarm::OnClickButton()
{
    constexpr uint32_t beginsSoon = 3000, doYouFight = 3001;
    const std::string title = TableHelper::GetString(warOfFactions);
    // The effect is active exactly while InvokeTime finds the gate open, so it serves as the state
    // here.
    if (!fxObj->isOn()) return MessageBox::Set(TableHelper::GetString(beginsSoon), {}, 0, MessageBox::BS_OK, title);
    const auto onAnswer = [this](bool yes) {
        const auto own = ownCharacter();
        if (yes && own)
            own->ChangeZone(zone, {this, [this] { bEnterFaction = true; }}); // stays false if the server refuses
        else
            bEnterFaction = true;
    };
    MessageBox::Set(TableHelper::GetString(doYouFight), {this, onAnswer}, 0, MessageBox::BS_OKCANCEL, title);
}

// ---- Result

void FactionAlarm::GameResultNotice(int32_t result)
{
    if (const auto board = shownWindow<NGUIBehaviour>(NGType::FactionStatusBoard)) board->OnClose(false);
    // Stored because CameraWorking runs later, when the message closes, and receives no argument.
    resultNum = result;
    AnnounceBattleResult(result, 1.5f, {this, &FactionAlarm::CameraWorking});
}

/// Moves the camera to the losing side's boss, or after a draw to the player's character, and then opens the result window.
/// Does nothing if the player has left the zone.
void FactionAlarm::CameraWorking()
{
    constexpr int32_t order = 1, chaos = 2, nobody = 3;
    const auto own = ownCharacter();
    const auto game = GameData::Inst();
    if (!own || !game->gamemain || !isThere()) return; // has left the zone
    const bool isOfOrder = own->_faction() == eFACTION::FACTION_ORDER;
    // The result is relative to the player, but the camera needs the side that has won: eGAME_LOSE
    // for a player of order means that chaos, 2, is the winner.
    const int32_t winner = resultNum == +eGAME_RESULT::eGAME_WIN    ? (isOfOrder ? order : chaos)
                           : resultNum == +eGAME_RESULT::eGAME_LOSE ? (isOfOrder ? chaos : order)
                                                                    : nobody;
    const Vec3 place = winner == chaos ? Vec3(58, 53, 27) : winner == order ? Vec3(71, 53, 101) : Vec3();
    const auto onEnd = [hasWon = resultNum == +eGAME_RESULT::eGAME_WIN] {
        NGUIManager::instance()->GetUI<InterStageClear>(NGType::StageClear, true)->ShowFactionResult(hasWon);
    };
    game->gamemain->cameramanager->FactionEnding(place, winner, {this, onEnd});
}
