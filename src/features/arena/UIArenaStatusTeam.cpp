/*
 * Runs the display of a team match: the own fighter, both teams' members and points, kill
 * messages, and the countdowns to the next buff and to revival. Index 0 is blue and index 1 is red
 * throughout, whichever side the player is on. Server events arrive through the public methods,
 * while afterUpdated polls health twice a second. SetLapsedTime also serves as a sign of life: if
 * it is not called for 30 seconds, the player is taken out of the match. The two countdowns are
 * coroutines held in untilBuff_ and untilRevival_, and each is stopped before a new one starts.
 */
#include "features/arena/UIArenaStatusTeam.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "features/quests/DungeonAlarm.h"
#include "player/GameData.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/TweenStarter.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
COMPONENT(UIArenaStatusTeam)

constexpr int32_t fightBegins = 764, nextBlessing = 765, blessingIsHere = 766, blueHasIt = 792, redHasIt = 793;

// Labels without a TweenStarter simply change their text.
void play(const Ref<Label>& label)
{
    if (const auto starter = label->object()->get<TweenStarter>()) starter->Execute();
}
} // namespace

template <class Action> void UIArenaStatusTeam::forEachPlayer(Action action) const
{
    for (const ArenaStatusTeamData& team : arenaStatusTeamDatas)
        for (const auto& player : team.arenaStatusItems) action(player);
}

void UIArenaStatusTeam::Opening()
{
    // Time from before the panel opened must not count towards the timeout in afterUpdated.
    deltaTimeServer = 0;
    SetMessage(0, TableHelper::GetString(fightBegins));
    SetData();
}

void UIArenaStatusTeam::Closing()
{
    // The buff countdown was started through CoroutineAgent, so it is stopped by its handle here.
    uiArenaMessageKill->Clear();
    untilBuff_.stop();
}

void UIArenaStatusTeam::SetData()
{
    uiArenaMessageKill->Clear();
    arenaMyStatus->SetEntity(ownCharacter());
    const auto arena = ArenaManager::instance();
    // The own status above needs no party data. Without both parties and a team colour, the
    // members cannot be assigned to sides and the slots stay as they are.
    if (!arena->myArenaParty || !arena->duelArenaParty || arena->teamColorMy == TeamColor::None) return;
    const bool isBlue = arena->teamColorMy == TeamColor::Blue;
    // For a player on the red team, the opposing party goes to index 0 and the own party to index
    // 1.
    SetPlayers(0, isBlue ? *arena->myArenaParty : *arena->duelArenaParty);
    SetPlayers(1, isBlue ? *arena->duelArenaParty : *arena->myArenaParty);
}

void UIArenaStatusTeam::SetPlayers(int32_t index, const _PARTY_ARENA& party)
{
    const auto& players = arenaStatusTeamDatas.at(static_cast<size_t>(index)).arenaStatusItems;
    for (size_t i = 0; i < players.size(); ++i) {
        const _CREATURE_PC& member = party.PartyMember[i].PCInfo;
        UICommon::Show(players[i], member.dwPlayerID != 0);
        // Also called for an empty place, whose slot is hidden: it overwrites the slot's old
        // player id with 0, so health updates for the former player no longer match it.
        players[i]->SetPlayer(member);
    }
}

void UIArenaStatusTeam::afterUpdated()
{
    constexpr float timeout = 30;
    deltaTimeServer += Time::step();
    // More than 30 seconds without SetLapsedTime are taken as a lost match. The counter restarts
    // first, so the exit is not requested again on the next frame.
    if (deltaTimeServer > timeout) {
        deltaTimeServer = 0;
        ArenaManager::instance()->ExitArenaParty();
        return ArenaManager::instance()->ExitArenaTeam();
    }
    if (Time::game() < lastUpdate + 0.5) return;
    lastUpdate = Time::game();
    arenaMyStatus->UpdateEntityInfo();
    forEachPlayer([](const Ref<UIArenaStatusItem>& player) { player->UpdatePlayerHP(); });
}

void UIArenaStatusTeam::SetLapsedTime(float time)
{
    // Reset before the lookups, so a message from the server counts even if the zone row or the
    // alarm panel is missing.
    deltaTimeServer = 0;
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    const auto alarm = DungeonAlarm::Get();
    // The timer shows what is left: a play time of 180 and 45.5 seconds elapsed give 134, as the
    // cast drops the fraction.
    if (zone && alarm)
        alarm->uiDungeonTimer->SetTime(static_cast<int32_t>(static_cast<float>(zone->dwPlayTime) - time));
}

// ---- Kills

void UIArenaStatusTeam::ResetPoints()
{
    for (const int32_t team : {0, 1}) SetPoint(team, 0, false);
}

void UIArenaStatusTeam::SetPoint(int32_t index, int32_t point, bool tween)
{
    const auto& label = arenaStatusTeamDatas.at(static_cast<size_t>(index)).labelPoint;
    label->setText(UICommon::GetDigitNumber(point));
    if (tween) play(label);
}

// `blue` and `red` are new totals, not increments. Only the label of the team in `color` is
// animated, and with either name empty the points change without a kill message.
void UIArenaStatusTeam::ReceiveKillInfo(const UserText& attacker, const UserText& dead, int32_t blue, int32_t red,
                                        TeamColor color)
{
    SetPoint(0, blue, color == TeamColor::Blue);
    SetPoint(1, red, color == TeamColor::Red);
    if (!attacker.empty() && !dead.empty()) uiArenaMessageKill->SetMessage(attacker, dead, color);
}

void UIArenaStatusTeam::SetPlayerLeave(const std::array<uint32_t, 6>& playerid)
{
    forEachPlayer([&](const Ref<UIArenaStatusItem>& player) { player->SetLeave(playerid); });
}

void UIArenaStatusTeam::UpdatePlayerHP(uint32_t playerID, int32_t hp)
{
    forEachPlayer([&](const Ref<UIArenaStatusItem>& player) {
        // Unused slots have player id 0, so an id of 0 must not match.
        if (playerID != 0 && player->playerID == playerID) player->UpdatePlayerHP(hp);
    });
}

void UIArenaStatusTeam::StartCountToRevive()
{
    // The conditions are tested when the countdown calls this, not when it starts: by then the
    // battle may be over, or the character gone or alive again.
    const auto revive = [] {
        const auto own = ownCharacter();
        if (ArenaManager::isInBattle && own && own->_bIsDead) EntityMgr::instance()->ReqPlayerRespawn(0);
    };
    StopCountToRevive();
    untilRevival_ = CoroutineAgent::StartCoroutine(uiArenaMessageRevival->CountToRevive(revive));
}

void UIArenaStatusTeam::StopCountToRevive()
{
    untilRevival_.stop();
    UICommon::Show(uiArenaMessageRevival, false);
}

// ---- Buffs

void UIArenaStatusTeam::SetMessage(int32_t index, const std::string& message)
{
    const auto& label = labelMessage.at(static_cast<size_t>(index));
    label->setText(message);
    play(label);
}

// The buff has appeared, so the countdown to it ends and its time is hidden.
void UIArenaStatusTeam::CreateBuff()
{
    untilBuff_.stop();
    UICommon::Show(labelRemainTime, false);
    SetMessage(1, TableHelper::GetString(blessingIsHere));
}

// An id without a table row skips only the announcement. The countdown restarts in any case,
// replacing one that is still running.
void UIArenaStatusTeam::GetBuff(int32_t id, TeamColor teamColor, int32_t time)
{
    if (const auto* const row = TableManager::instance()->mTableArena2Buff.Find(id))
        SetMessage(0, StringMng::Format(TableHelper::GetString(teamColor == TeamColor::Blue ? blueHasIt : redHasIt),
                                        row->BuffName()));
    untilBuff_.stop();
    untilBuff_ = CoroutineAgent::StartCoroutine(CountToCreateBuff(time));
}

// Takes one step per second. From 90, the label stays hidden down to 61, appears at 60, the
// announcement comes at 5, and the loop ends after 0. A start below 5 gives no announcement, and a
// negative one ends at once.
Task UIArenaStatusTeam::CountToCreateBuff(int32_t time)
{
    constexpr int32_t soon = 5, shown = 60;
    for (; time >= 0; --time) {
        UICommon::Show(labelRemainTime, time <= shown);
        if (time == soon) SetMessage(1, StringMng::Format(TableHelper::GetString(nextBlessing), soon));
        labelRemainTime->setText(std::to_string(time));
        co_await Seconds(1);
    }
}
