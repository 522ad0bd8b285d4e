/*
 * Follows the guild war from the match to the result screen. The schedule is loaded first, then
 * the state, and each state reply updates the button, the guild names and the listeners. While a
 * match is pending, updated() counts down to the battle and asks for the state again once the time
 * has passed. After the battle, the result passes through an announcement and a camera movement,
 * each starting the next step by callback.
 */
#include "features/guild/MunpaArenaAlarm.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/BattleResult.h"
#include "features/guild/GuildData.h"
#include "features/guild/GuildRequests.h"
#include "features/quests/InterStageClear.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/GameMain.h"
#include "world/ZoneManager.h"

LAYOUT_COMPILED_HERE(MunpaArenaAlarm)

namespace
{
PART("UI/Parts/MunpaArenaAlarm.json", MunpaArenaAlarm)

using enum eMUNPA_ARENA;
using enum eGAME_RESULT;

// Clock values are written as hhmmss digits: 213000 gives 213000 / 10000 = 21 and 2130 % 100 = 30,
// so "21:30".
std::string hoursAndMinutes(int32_t clock)
{
    return StringMng::Format("{0:00}:{1:00}", clock / 10000, clock / 100 % 100);
}
bool isThere() { return GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_MUNPA_BATTLE; }
} // namespace

Ref<MunpaArenaAlarm> MunpaArenaAlarm::Get() { return partOf<MunpaArenaAlarm>(NGType::MiniMap); }

void MunpaArenaAlarm::created()
{
    // Stays hidden until a reply reports a match.
    btnEvent->object()->setActive(false);
    RequestArenaState();
}

// Looks up the boss of force 1, then that of force 2; CameraWorking relies on this order. The
// sequence ids become 10000001 and 10000002, by which the figures are found again after the camera
// movement.
void MunpaArenaAlarm::FindBosses()
{
    constexpr int32_t boss = 6, firstSequence = 10'000'000;
    const auto tables = TableManager::instance();
    for (const int32_t force : {1, 2}) {
        const auto rows = tables->Query("dwAppearStage == {0} and dwGrade == {1} and dwClassifyForce == {2}",
                                        tables->mTableCreature, scheduleID, boss, force);
        if (rows.empty()) continue;
        BossInfo& info = BossInfoList.emplace_back(rows[0]->dwID, firstSequence + force);
        const auto places = tables->Query("npcID1 = {0}", tables->mTablePosition, info.tableID);
        if (!places.empty())
            info.position = {places[0]->fCoordinate01X, places[0]->fCoordinate01Y, places[0]->fCoordinate01Z};
    }
}

// ---- State

void MunpaArenaAlarm::RequestArenaSchedule(Action ret)
{
    const auto onReply = [this, ret](const Held<_PACKET_RESPONSE_TABLE_SCHEDULE>& reply) {
        // On failure `ret` is not called and the schedule stays empty, so the next state request
        // tries to load it again.
        if (reply->nReturnCode > 0) {
            arenaSchedule.SetSchedule(reply->Schedule);
            ret();
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqTableSchedule({this, onReply}, scheduleID);
}

void MunpaArenaAlarm::RequestArenaState()
{
    const auto game = GameData::Inst();
    if (!game->_UserData) return;
    const DateTime now = game->GetServerDateTimeNow();
    // Limits the requests to one a second, as updated() may ask on every call. The first
    // comparison lets a request through if the server time has moved back behind the last one.
    if (now >= sendTime && now - sendTime < TimeSpan::seconds(1)) return;
    sendTime = now;
    if (arenaSchedule.dwID == 0)
        RequestArenaSchedule({this, &MunpaArenaAlarm::AskForState});
    else
        AskForState();
}

void MunpaArenaAlarm::AskForState()
{
    const auto onReply = [this](const Held<_PACKET_RESPONSE_MUNPA_ARENA>& reply) {
        if (reply->nReturnCode > 0) ReceiveArenaState(reply->MunpaArena);
        return reply->nReturnCode;
    };
    packets().Send_ReqMunpaArena({this, onReply}, user().MunpaData.dwMunpaID, user().dwPlayerID);
}

void MunpaArenaAlarm::ReceiveArenaState(const _MUNPA_ARENA& munpaArena)
{
    arenaState = munpaArena;
    const bool isMatched = arenaState.eMunpaArena == eMUNPA_ARENA_MATCH;
    // Clears the marks and names of an earlier opponent before the new ones are requested.
    if (isMatched) {
        MunpaMark = {};
        MunpaName = {};
        // The schedule holds only a time of day, so the battle is taken to start on the server's
        // current date.
        arenaStartTime = GameData::Inst()->GetServerDateTimeNow().date() + sinceMidnight(arenaSchedule.dwopendaytime1);
    }
    btnEvent->object()->setActive(isMatched && !isThere());
    if (isMatched || IsInBattle()) {
        RequestMunpaMark(user().MunpaData.dwMunpaID);
        // In these states the id in the reply is used as that of the opposing guild.
        RequestMunpaMark(static_cast<uint32_t>(arenaState.nMunpaArenaID));
    }
    // Must follow the assignment of `arenaState`, which IsInBattle reads.
    CheckArenaStart();
    if (ReturnArenaState) ReturnArenaState(arenaState, arenaSchedule);
}

void MunpaArenaAlarm::CheckArenaStart()
{
    if (IsInBattle() && isThere()) ZoneManager::Inst()->HideCollider();
}

void MunpaArenaAlarm::RequestMunpaMark(uint32_t munpaID)
{
    const auto answered = [this](const Json* reply) {
        if (!reply) return;
        // The slot depends on the id in the reply, not on the order of arrival, so the two
        // requests may be answered in either order.
        const size_t guild = (*reply)["munpaid"].toInt() == user().MunpaData.dwMunpaID ? 0 : 1;
        MunpaMark[guild] = (*reply)["mark"].toText();
        MunpaName[guild] = (*reply)["munpaname"].toText();
    };
    RequestMunpa("munpa", munpaID, {this, answered});
}

// ---- Entering

void MunpaArenaAlarm::updated()
{
    if (arenaState.eMunpaArena != eMUNPA_ARENA_MATCH) return;
    const TimeSpan left = arenaStartTime - GameData::Inst()->GetServerDateTimeNow();
    labelText->setText(UICommon::GetStringTimeSpanAll(left));
    // The battle is due, but only the server can confirm it; asking goes on until the state is no
    // longer a match.
    if (left < TimeSpan()) return RequestArenaState();
    btnEvent->object()->setActive(!isThere());
}

void MunpaArenaAlarm::OnClickEnter()
{
    constexpr uint32_t question = 563;
    // The state can have changed since the button was shown.
    if (arenaState.eMunpaArena != eMUNPA_ARENA_MATCH) return;
    MessageBox::Ask(TableHelper::GetString(question), {this, &MunpaArenaAlarm::EnterArena});
}

void MunpaArenaAlarm::EnterArena()
{
    btnEvent->object()->setActive(false);
    if (const auto own = EntityMgr::instance()->_MyChar) own->ChangeZone(arenaSchedule.dwzoneID, {});
}

// ---- Result

void MunpaArenaAlarm::ReceiveGameResult(int32_t result)
{
    if (const auto popup = shownWindow<NGUIBehaviour>(NGType::GuildWarPopup)) popup->OnClose(false);
    // Stored because both later steps run as callbacks and read it from here.
    gameResult = result;
    AnnounceBattleResult(result, 0.5f, {this, &MunpaArenaAlarm::CameraWorking});
}

/// Creates the bosses again, and starts the final camera movement for the result of the battle.
void MunpaArenaAlarm::CameraWorking()
{
    const auto entities = EntityMgr::instance();
    const auto own = entities->_MyChar;
    const auto game = GameData::Inst();
    if (!own || !own->info || !game->gamemain || !isThere()) return; // has left the zone
    if (BossInfoList.empty()) FindBosses();
    const int32_t side = own->info->nClassify;
    const bool hasWon = gameResult == +eGAME_WIN || gameResult == +eGAME_OUTWIN;
    // Index of the losing side's boss. For side 1, a win gives 2 - 1 = 1, the boss of force 2, and
    // a defeat gives 1 - 1 = 0, its own. Any other result gives -1, which becomes a huge unsigned
    // number, fails the range check below and leaves the default position.
    const auto fallen = static_cast<size_t>(hasWon ? 2 - side : gameResult == +eGAME_LOSE ? side - 1 : -1);
    const Vec3 place = fallen < BossInfoList.size() ? BossInfoList[fallen].position : Vec3();
    game->gamemain->cameramanager->FactionEnding(place, gameResult, {this, &MunpaArenaAlarm::CameraWorkingEnd});
    for (const BossInfo& boss : BossInfoList) {
        // A boss still present is removed first, so that the new figure with the known sequence id
        // is not a second copy.
        if (const auto present = entities->FindTblID(boss.tableID)) entities->DeleteEntity(present->_ID);
        entities->InsertNPC(boss.sequenceID, boss.tableID);
    }
}

void MunpaArenaAlarm::CameraWorkingEnd()
{
    const bool hasFallen = gameResult != +eGAME_DREW;
    for (const BossInfo& boss : BossInfoList)
        if (const auto figure = EntityMgr::instance()->FindID(boss.sequenceID); figure && hasFallen)
            figure->_animationMgr->SetDie(true);
    // Comes last, when the camera movement has ended, and takes the outcome from the stored
    // result.
    const auto clear = NGUIManager::instance()->GetUI<InterStageClear>(NGType::StageClear, true);
    clear->isBossStage = hasFallen;
    clear->ShowFactionResult(gameResult == +eGAME_WIN || gameResult == +eGAME_OUTWIN);
}

// ---- Times

int32_t MunpaArenaAlarm::Time() const
{
    // `dwopendaytime1` is both the end of the entry period and the start of the battle. With
    // 200000 there and an end of 203000, a running battle gives 1800 seconds.
    const int32_t start = IsInBattle() ? arenaSchedule.dwopendaytime1 : arenaSchedule.dwopentime;
    const int32_t end = IsInBattle() ? arenaSchedule.dwendtime1 : arenaSchedule.dwopendaytime1;
    return static_cast<int32_t>((sinceMidnight(end) - sinceMidnight(start)).totalSeconds());
}

std::string MunpaArenaAlarm::GetOpenTime() const { return hoursAndMinutes(arenaSchedule.dwopendaytime2); }
std::string MunpaArenaAlarm::GetEndTime() const { return hoursAndMinutes(arenaSchedule.dwendtime2); }
