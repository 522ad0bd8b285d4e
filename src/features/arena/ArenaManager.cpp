/*
 * Manages the player's arena records and leads into and out of matches. JSON entries become
 * records in toArenaData(), which also collects the ids for IsMaster(). The log requests hand
 * their result to the caller and then refresh the match counts kept in the manager. Entering a
 * single match takes three steps: the server's consent, the change of zone, and a callback that
 * closes the lobby and opens the match. Leaving closes the match windows first and reopens the
 * lobby last.
 */
#include "features/arena/ArenaManager.h"

#include "engine/Json.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/arena/InterArenaSingleUI.h"
#include "net/Leaderboard.h"
#include "net/protocol/packets/Arena.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

#include <set>

namespace
{
// Filled by toArenaData(), so it knows only players whose records have been converted. Ids are not
// removed one by one; the whole set is cleared when the character leaves.
std::set<uint32_t> masters; // player ids

ON_CHARACTER_LEFT { masters.clear(); }
} // namespace

_ARENA_DATA toArenaData(const Json& json)
{
    const auto number = [&](const char* key) { return static_cast<int32_t>(json[key].toInt()); };
    if (json["ismaster"].toBool()) masters.insert(static_cast<uint32_t>(json["playerid"].toInt()));
    return {.nArenaID = number("arenaid"),
            .nPlayerID = static_cast<uint32_t>(json["playerid"].toInt()),
            .szNickName = json["nickname"].toText(),
            .nChallengeCount = number("challengecount"),
            .nRanking = number("ranking"),
            .nAccumHonorPoint = number("accumhonorpoint"),
            .nCurrentRanking = number("currentranking"),
            .nWinCount = number("wincount"),
            .nDailyHonorPoint = number("dailyhonorpoint"),
            .nArenaLevel = number("arenalevel"),
            .nJob = number("job"),
            .fBattlepower = static_cast<float>(json["battlepower"].toDouble()),
            .nCheckReward = number("checkreward"),
            .nHonorGrade = number("arenagrade"),
            .nPet = number("pet"),
            .nLeague = number("league"),
            .nLoseCount = number("losecount"),
            .nDrewCount = number("drewcount"),
            .nArenaType = number("arenatype"),
            .nPenaltyCount = number("penaltycount"),
            .eGender = static_cast<eGENDER>(number("gender"))};
}

// ---- The player's records

_ARENA_DATA ArenaManager::GetArenaData(eZONETYPE zonetype)
{
    for (const _ARENA_DATA& record : user().ArenaData)
        if (record.nArenaType == +zonetype) return record;
    return {};
}

void ArenaManager::SetArenaData(eZONETYPE zonetype, const _ARENA_DATA& arenadata)
{
    auto& records = user().ArenaData;
    auto slot = std::ranges::find(records, +zonetype, &_ARENA_DATA::nArenaType);
    // Without a record of this type, the first slot with an arena id of 0 counts as free and is
    // taken. If there is none either, the data is dropped.
    if (slot == records.end()) slot = std::ranges::find(records, 0, &_ARENA_DATA::nArenaID);
    if (slot != records.end()) *slot = arenadata;
}

// Fills in only what the player's own data provides; ranking, points and match counts stay
// untouched. Without a character in the world, so does the battle power.
void ArenaManager::DescribePlayer(_ARENA_DATA& own)
{
    own.szNickName = user().szNickName;
    own.nArenaLevel = user().nPoint[+ePOINT::LEVEL];
    own.nJob = +user().eClass;
    own.eGender = user().eGender;
    if (const auto character = ownCharacter()) own.fBattlepower = static_cast<float>(character->nfightingPower());
}

bool ArenaManager::IsMaster(uint32_t playerid) { return masters.contains(playerid); }

void ArenaManager::SetArenaInfo(int32_t league, const Ref<Sprite>& spriteLeague, const Ref<Label>& labelLeague,
                                const Ref<Sprite>& spriteNoLeague)
{
    // A league without a table row counts as none: the label is emptied, and spriteNoLeague takes
    // the place of spriteLeague.
    const _TABLE_ARENA2_LEAGUE* const row = TableManager::instance()->mTableArena2League.Find(league);
    if (labelLeague) labelLeague->setText(row ? row->LeagueName() : "");
    if (spriteLeague && row) AtlasLink::UISprite(spriteLeague, row->dwIcon);
    UICommon::Show(spriteLeague, row != nullptr);
    UICommon::Show(spriteNoLeague, !row);
}

// ---- Match history

/// Requests a match log of the player. `action` does not run if that fails.
template <class Entry> static void requestLog(const std::string& name, Callback<void(const std::vector<Entry>&)> action)
{
    Leaderboard::instance()->Request(name, Json::object({{"playerid", user().dwPlayerID}}),
                                     [action](ReturnCode code, const Json& reply) {
                                         // A reply without a `data` array counts as a failure too,
                                         // so the action can rely on getting a list.
                                         if (code == ReturnCode::OK && reply["data"].isArray())
                                             action(fromJson<std::vector<Entry>>(reply["data"]));
                                     });
}

void ArenaManager::GetArenaSingleLog(Callback<void(const std::vector<ArenaLogData>&)> ret)
{
    const auto onLog = [this, ret](const std::vector<ArenaLogData>& log) {
        if (ret) ret(log);
        const auto own = static_cast<int32_t>(user().dwPlayerID);
        // Counts only the entries under the player's own id, not the whole log.
        arenaSingleCount = static_cast<int32_t>(std::ranges::count(log, own, &ArenaLogData::playerid));
    };
    requestLog<ArenaLogData>("arenalog", {this, onLog});
}

void ArenaManager::GetArenaTeamLog(Callback<void(const std::vector<ArenaLogLeagueData>&)> ret)
{
    // Takes the log by value, because it is filtered and sorted here after the caller has received
    // it whole.
    const auto onLog = [this, ret](std::vector<ArenaLogLeagueData> log) {
        if (ret) ret(log);
        arenaTeamCount = static_cast<int32_t>(log.size());
        // arenaTeamCount covers all entries, but the results keep only those with arrangement 1,
        // in ascending order of time. Such entries with times 30, 10 and 20 give the results of
        // 10, 20, 30.
        std::erase_if(log, [](const ArenaLogLeagueData& match) { return match.arrangement != 1; });
        std::ranges::stable_sort(log, {}, &ArenaLogLeagueData::time);
        arenaArrangementResult.clear();
        for (const ArenaLogLeagueData& match : log) arenaArrangementResult.push_back(match.result);
    };
    requestLog<ArenaLogLeagueData>("arenateamlog", {this, onLog});
}

// ---- Single arena

void ArenaManager::ReqEnterArena(const _ARENA_DATA& arenadata)
{
    constexpr uint32_t notNow = 867;
    if (NGUIManager::instance()->IsLoadedOpened(NGType::ArenaEnterMessage)) // a team match is about to begin
        return MessageBox::Set(TableHelper::GetString(notNow));
    // Runs after the zone change, when the caller's record may be gone, so it holds a copy.
    const auto enter = [arenadata] {
        // The player can have ended up in another zone by then; the match must not open there.
        if (GameData::Inst()->curZoneID != SINGLEZONEID) return;
        ownCharacter()->WarpBelow();
        arenaType = ARENATYPE::SINGLE;
        if (const auto lobby = shownWindow<NGUIBehaviour>(NGType::ArenaSingle)) lobby->OnClose(false);
        const auto match = window<InterArenaSingleUI>(NGType::ArenaSingleUI);
        match->OnOpen();
        match->EnterArena(arenadata);
    };
    const auto onReply = [enter](const Held<_PACKET_RESPONSE_ENTER_ARENA>& reply) {
        if (reply->nReturnCode < 1 || !ownCharacter()) return reply->nReturnCode;
        // Queued before the zone change starts, so that it is in place when the new zone is
        // joined. A failed request or a missing character queues nothing.
        SceneChanger::Inst()->callbackAfterJoinZone.push_back(enter);
        ownCharacter()->ChangeZone2(reply->Pos.nZone, {});
        GameData::Inst()->UpdatePoint(ePOINT::RUBY, reply->nRuby);
        return reply->nReturnCode;
    };
    packets().Send_ReqEnterArena(onReply, static_cast<int32_t>(arenadata.nPlayerID), SINGLEZONEID);
}

static void openLobby(NGType lobby)
{
    for (const NGType type : {NGType::ArenaList, lobby}) NGUIManager::instance()->GetUI(type, true)->OnOpen();
}

void ArenaManager::ExitArenaSingle()
{
    if (const auto match = shownWindow<NGUIBehaviour>(NGType::ArenaSingleUI)) match->OnClose(false);
    // The lobby opens from the callback of ExitDungeon(), not right away. Without a character, the
    // match window closes and no lobby follows.
    if (const auto own = ownCharacter()) own->ExitDungeon([] { openLobby(NGType::ArenaSingle); });
}

void ArenaManager::ExitArenaTeam()
{
    // Either window can be open at this point, so each is closed only if shown.
    for (const NGType type : {NGType::ArenaTeamResult, NGType::ArenaTeamUI})
        if (const auto shown = shownWindow<NGUIBehaviour>(type)) shown->OnClose(false);
    if (const auto own = ownCharacter()) own->ExitDungeon([] { openLobby(NGType::ArenaTeam); });
}
