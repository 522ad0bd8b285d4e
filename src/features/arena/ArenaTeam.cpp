/*
 * Keeps the two parties of a team match and their colours in step with the server and passes
 * changes on to the lobby and the match window. ReceiveMatchInfo starts a countdown that ends in a
 * zone change, and AfterJoining holds back the request that makes sense only inside the arena.
 * CheckArenaParty restores this state after a reconnect and either rejoins the match or leaves an
 * arena whose match is gone. After a result, the other fighters are removed and the party is left,
 * and the server's confirmation clears the shared state through ReceiveArenaPartyDisperse.
 */
#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/Json.h"
#include "engine/Random.h"
#include "features/arena/ArenaBuffObj.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaEnterMessage.h"
#include "features/arena/InterArenaSingleUI.h"
#include "features/arena/InterArenaTeam.h"
#include "features/arena/InterArenaTeamUI.h"
#include "features/social/PartyManager.h"
#include "hud/InterMainQuickSlot.h"
#include "net/Leaderboard.h"
#include "net/protocol/packets/Arena.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

// Team arena: the server runs the match of two parties, and the client displays its notifications.

namespace
{
constexpr size_t teamSize = 3; // used slots of a party record

Ref<InterArenaTeamUI> match() { return window<InterArenaTeamUI>(NGType::ArenaTeamUI); }
Ref<UIArenaStatusTeam> board() { return match()->uiArenaStatusTeam; }
Ref<InterArenaTeam> lobby() { return window<InterArenaTeam>(NGType::ArenaTeam); }

/// Fills an empty arena record with the player's id, name, level and class.
void CopyPlayerInfoToArenaData(const _CREATURE_PC& pcInfo, _ARENA_DATA& arenaData)
{
    // A record that already has a player id is kept, as it may hold real results. An empty party
    // slot has player id 0 and leaves the record empty.
    if (arenaData.nPlayerID != 0 || pcInfo.dwPlayerID == 0) return;
    arenaData.nPlayerID = pcInfo.dwPlayerID;
    arenaData.szNickName = pcInfo.szName;
    arenaData.nArenaLevel = pcInfo.nLevel;
    arenaData.nJob = +pcInfo.eClass;
}

void fillRecords(std::optional<_PARTY_ARENA>& party)
{
    if (!party) return;
    for (size_t i = 0; i < teamSize; ++i) CopyPlayerInfoToArenaData(party->PartyMember[i].PCInfo, party->ArenaData[i]);
}

// Searches by the sequence id of the entity, not by player id. The result points into `party`, so
// it must not be used after the party is replaced or reset.
const _PARTY_MEMBER* findMember(const std::optional<_PARTY_ARENA>& party, int32_t sequenceID)
{
    if (!party) return nullptr;
    const auto& members = party->PartyMember;
    const auto found =
        std::ranges::find(members, sequenceID, [](const _PARTY_MEMBER& member) { return member.PCInfo.nSequenceID; });
    return found == members.end() ? nullptr : &*found;
}
} // namespace

void ArenaManager::SetTeams(int32_t team)
{
    // `team` must be 1 or 2. Team 1 gives colour 0 for the player and 1 for the enemy; team 2
    // gives 1 and, through 2 % 2, 0.
    teamColorMy = static_cast<TeamColor>(team - 1);
    teamColorEnemy = static_cast<TeamColor>(team % 2);
}

void ArenaManager::ReceiveArenaPartyInfo(const std::array<_PARTY_ARENA, 2>& parties)
{
    // Looks for the player in the arena records of the first party only. If the id is not there,
    // the second party is taken as the player's own without another check.
    const bool isFirst = std::ranges::count(parties[0].ArenaData, user().dwPlayerID, &_ARENA_DATA::nPlayerID) > 0;
    myArenaParty = parties[isFirst ? 0 : 1];
    duelArenaParty = parties[isFirst ? 1 : 0];
    // The status board is refreshed only while it is displayed.
    if (const auto shown = shownWindow<InterArenaTeamUI>(NGType::ArenaTeamUI))
        if (shown->uiArenaStatusTeam->object()->isActive()) shown->uiArenaStatusTeam->SetData();
}

// ---- Joining a match

void ArenaManager::ReceiveMatchInfo(int32_t team, const _PARTY_ARENA& party)
{
    SetTeams(team);
    duelArenaParty = party;
    // The countdown runs as a coroutine, so the records below are filled long before the zone
    // changes.
    CoroutineAgent::StartCoroutine(WaitEnterArena());
    fillRecords(myArenaParty);
    fillRecords(duelArenaParty);
    lobby()->uiArenaPopupMember->ReceiveArenaMatchDone();
}

static void SendReady()
{
    packets().Send_reqArenaTeamReady([](const auto& reply) { return reply->nReturnCode; });
}

Task ArenaManager::WaitEnterArena()
{
    InterArenaEnterMessage::Open();
    co_await Seconds(0.5f);
    // Counts from 10 down to 1 with a second each, so together with the first half second the
    // change of zone begins after about 10.5 seconds.
    for (int32_t left = 10; left > 0; --left) {
        InterArenaEnterMessage::Set(left);
        co_await Seconds(1);
    }
    InterArenaEnterMessage::Close();
    // Must come before the change of zone, otherwise the player could join before the action is
    // set and the server would not be told that the player is ready.
    AfterJoining(&SendReady);
    ChangeArenaZone([] {
        match()->OnOpen();
        match()->EnterArena();
    });
}

void ArenaManager::ChangeArenaZone(Action ret)
{
    const auto own = ownCharacter();
    // Without an own character nothing happens: the zone stays the same and `ret` does not run.
    if (!own) return;
    // Summoned pets are sent away before the zone changes; a slot with 0 has no pet.
    for (const int32_t pet : user().nSummonPet)
        if (pet != 0) window<InterMainQuickSlot>(NGType::MainQuickSlot)->ReqPetDeSummon(pet);
    // The match type is set before `ret` runs, so the action can rely on it.
    own->ChangeZone(ZONEID, [ret] {
        arenaType = ARENATYPE::TEAM;
        if (const auto shown = shownWindow<NGUIBehaviour>(NGType::ArenaTeam)) shown->OnClose(false);
        if (ret) ret();
    });
}

void ArenaManager::AfterJoining(Action action)
{
    // There is room for one action, so a later call replaces an action that is still waiting.
    onArenaJoined_ = std::move(action);
    const Action joined(this, &ArenaManager::ArenaJoined);
    auto& afterJoining = SceneChanger::Inst()->callbackAfterJoinZone;
    // Removing an equal entry first keeps ArenaJoined in the list once at most. Two calls before
    // the next join thus leave one entry, which runs the second action.
    std::erase(afterJoining, joined);
    afterJoining.push_back(joined);
}

void ArenaManager::ArenaJoined()
{
    // Takes the action out before checking the zone, so it is dropped if the player joins a
    // different zone. It also lets the action itself call AfterJoining without its new action
    // being erased.
    const Action action = std::exchange(onArenaJoined_, {});
    if (action && GameData::Inst()->curZoneID == ZONEID) action();
}

void ArenaManager::ReEnterArena()
{
    AfterJoining({this, &ArenaManager::RequestArenaReEnterInfo});
    // Opens the window but does not call EnterArena as WaitEnterArena does, because only
    // OnReEnterInfo knows whether the match has begun.
    ChangeArenaZone([] { match()->OnOpen(); });
}

void ArenaManager::RequestArenaReEnterInfo()
{
    packets().Send_ReqArenaReEnterInfo({this, &ArenaManager::OnReEnterInfo});
}

int32_t ArenaManager::OnReEnterInfo(const Held<_PACKET_RESPONSE_ARENA_RE_ENTER_INFO>& reply)
{
    if (reply->nReturnCode == 0) { // the match has not begun
        match()->EnterArena();
        SendReady();
        return 0;
    }
    // Any code except 0 switches the window to the running battle, even an error. Scores and buffs
    // follow only for a positive code, since the reply has no valid state otherwise.
    match()->BattleStart();
    if (reply->nReturnCode < 1) return reply->nReturnCode;
    board()->SetPoint(0, reply->nTeamBKillCount, false);
    board()->SetPoint(1, reply->nTeamAKillCount, false);
    if (reply->nBuffID != 0) CreateArenaBuff(reply->nBuffID);
    // Id 0 and no team mean that nobody has taken a buff; the call only sets the time until the
    // next one, cut to a whole number.
    if (reply->fNextBuffTime > 0) board()->GetBuff(0, TeamColor::None, static_cast<int32_t>(reply->fNextBuffTime));
    return reply->nReturnCode;
}

// ---- After a login

void ArenaManager::CheckArenaParty()
{
    if (!IsMyArenaParty(user().dwPlayerID)) myArenaParty.reset(); // belongs to another character
    // A known opponent means that a match was already assigned, so only a party without one needs
    // the question about matchmaking.
    if (myArenaParty && !duelArenaParty) AskAboutParty();
    GetArenaSingleLog({});
    GetArenaTeamLog({});
    // The single arena has no party to rejoin, so its own window takes over and the steps for a
    // team match are skipped.
    if (arenaType == ARENATYPE::SINGLE) return window<InterArenaSingleUI>(NGType::ArenaSingleUI)->LineIsBack();
    // A running team match is recognised by an arena quest whose first counter holds the zone id
    // of the team arena.
    const auto isMatch = [](const _QUEST_DATA& quest) {
        const _TABLE_Quest* const row = TableManager::instance()->mTableQuest.Find(quest.nQuestID);
        return row && row->dwQuestType == +eQUESTTYPE::QUESTTYPE_ARENA && quest.nCount[0] == ZONEID;
    };
    if (std::ranges::any_of(user().QuestData, isMatch))
        RequestRejoinArenaParty();
    else
        LeaveEmptyArena();
}

/// Asks the server whether the player's party still exists and is in matchmaking, and updates the lobby. Changes nothing with
/// earlier servers, which reply without a party id.
void ArenaManager::AskAboutParty()
{
    const auto onReply = [this, id = myArenaParty->nPartyID](ReturnCode code, const Json& reply) {
        // The party may change while the request is under way. The id captured at sending is
        // compared with the current one, so a late reply cannot alter a newer party.
        if (code != ReturnCode::OK || !reply.has("partyid") || !myArenaParty || myArenaParty->nPartyID != id) return;
        if (reply["partyid"].toInt() != id) return ReceiveArenaPartyDisperse(false);
        const auto popup = lobby()->uiArenaPopupMember;
        // Brings the popup in line with the server. If the server is not searching, the display is
        // cancelled; if it is and the popup shows no search, one is started; a state other than
        // NONE is left alone.
        if (!reply["searches"].toBool())
            popup->CancelMatch();
        else if (popup->matchingState == eMATCHINGSTATE::eMATCHINGSTATE_NONE)
            popup->ReceiveArenaLiaise();
        lobby()->UpdateParty();
    };
    Leaderboard::instance()->Request("arenaparty", Json::object({{"playerid", user().dwPlayerID}}), {this, onReply});
}

/// Leaves an arena whose match has ended during the player's absence, and the party of that match. Stays in the arena if the
/// match's result has arrived, because the player then leaves from the result panel.
void ArenaManager::LeaveEmptyArena()
{
    if (duelArenaParty) ExitArenaParty(); // the party would wait for this match forever
    const auto shown = shownWindow<InterArenaTeamUI>(NGType::ArenaTeamUI);
    if (shown && shown->IsOver()) return; // the player leaves from the result panel
    const int32_t zone = GameData::Inst()->curZoneID;
    // Only the two arena zones are left this way; a player in another zone stays there.
    if ((zone != ZONEID && zone != SINGLEZONEID) || !ownCharacter()) return;
    SceneChanger::Inst()->loadArenaPlayer = true; // no other fighters will load
    ownCharacter()->ExitDungeon({});
}

void ArenaManager::RequestRejoinArenaParty()
{
    packets().Send_ReqRejoinArenaParty({this, &ArenaManager::OnRejoin}, ZONEID);
}

int32_t ArenaManager::OnRejoin(const Held<_PACKET_RESPONSE_RE_JOIN_ARENA_PARTY>& reply)
{
    if (reply->nReturnCode > 0) {
        // Colours are set before the parties, because storing the parties can redraw the status
        // board.
        SetTeams(reply->nTeam);
        ReceiveArenaPartyInfo(reply->PartyInfo);
        // Outside the arena only the parties and colours are restored. Entering again is a
        // separate step through ReEnterArena.
        if (GameData::Inst()->curZoneID != ZONEID) return reply->nReturnCode;
        arenaType = ARENATYPE::TEAM;
        match()->OnOpen();
        RequestArenaReEnterInfo();
        return reply->nReturnCode;
    }
    LeaveEmptyArena();
    const int32_t penalty = user().nPoint[+ePOINT::PENALTY];
    // Errors are returned to the caller, and a penalty of 0 or 1 needs no message. A penalty of 2
    // displays step 1 with text 789; 3 or more displays step 2 with text 790.
    if (reply->nReturnCode < 0 || penalty < 2) return reply->nReturnCode;
    const bool isFirst = penalty == 2;
    const int32_t step = isFirst ? 1 : 2;
    const std::string text = StringMng::Format(TableHelper::GetString(788), step) + "\n" +
                             TableHelper::GetString(isFirst ? 789 : 790) + "\n" + TableHelper::GetString(791);
    MessageBox::Set(text, {}, 0, MessageBox::BS_OK, StringMng::Format(TableHelper::GetString(787), step));
    return 0;
}

// ---- Match

void ArenaManager::ReceiveArenaTeamStart()
{
    const auto onBuff = [this](const Held<_PACKET_RESPONSE_CREATE_ARENA_BUFF>& reply) {
        if (reply->nReturnCode > 0) CreateArenaBuff(reply->nBuffID);
        return reply->nReturnCode;
    };
    packets().Send_reqCreateArenaBuff({this, onBuff});
    match()->ArenaStart();

    constexpr int32_t startOfRed = 9021, startOfBlue = 9022;
    // Looks up the starting place of the enemy's colour, so that the player's own team can be
    // turned towards it.
    const _TABLE_REGEN* const enemies =
        TableManager::instance()->mTableRegen.Find(teamColorEnemy == TeamColor::Red ? startOfRed : startOfBlue);
    if (!enemies || !myArenaParty) return;
    for (size_t i = 0; i < teamSize; ++i) {
        const auto member = EntityMgr::instance()->FindID(myArenaParty->PartyMember[i].PCInfo.nSequenceID);
        // A member who is absent or has no object in the scene is skipped, and the others are
        // still placed.
        if (!member || !member->entityGO) continue;
        member->LookAt({enemies->fcoordinatex, enemies->fcoordinatey, enemies->fcoordinatez});
        // Shifts members by a random whole step along x and z, so that they are less likely to
        // stand inside each other. The height stays unchanged.
        const auto aside = [] { return static_cast<float>(Random::range(-1, 1)); };
        const Vec3 place = member->entityGO->worldPosition();
        member->entityGO->setWorldPosition(place + Vec3(aside(), 0, aside()));
    }
}

void ArenaManager::CreateArenaBuff(int32_t buffid)
{
    ArenaBuffObj::CreateArenaBuffObj(buffid);
    board()->CreateBuff();
}

void ArenaManager::GetBuff(int32_t buffid, int32_t playerid, int32_t time)
{
    // The buff lying in the arena disappears before the board credits it to the team of the player
    // who took it.
    ArenaBuffObj::DestroyArenaBuffObj();
    board()->GetBuff(buffid, GetTeamColor(static_cast<uint32_t>(playerid)), time);
}

void ArenaManager::ReceiveArenaPlayTime(const Held<_PACKET_SEND_ARENA_PLAYTIME>& packet)
{
    board()->SetLapsedTime(packet->fPlayTime);
    board()->SetPlayerLeave(packet->dwPlayerID);
}

void ArenaManager::ReceiveArenaPartyDie(int32_t attackid, int32_t deadid, int32_t pointBlue, int32_t pointRed)
{
    UserText attacker, dead;
    TeamColor color = TeamColor::None;
    // Names and colour need both parties. Without them, or if the attacker is in neither party,
    // those values stay empty and the colour stays None, but the board still receives the new
    // score.
    if (myArenaParty && duelArenaParty)
        for (const auto& [party, side] :
             {std::pair(&myArenaParty, teamColorMy), std::pair(&duelArenaParty, teamColorEnemy)})
        {
            if (const _PARTY_MEMBER* const member = findMember(*party, attackid)) {
                attacker = member->PCInfo.szName;
                color = side;
            }
            if (const _PARTY_MEMBER* const member = findMember(*party, deadid)) dead = member->PCInfo.szName;
        }
    board()->ReceiveKillInfo(attacker, dead, pointBlue, pointRed, color);
}

// ---- Result

void ArenaManager::ReceiveArenaTeamResult(eGAME_RESULT result, const _ARENA_DATA& newData)
{
    // After an absence, the history may already contain this match.
    const int32_t fights = newData.nWinCount + newData.nLoseCount + newData.nDrewCount;
    // The history should have one entry for each fight. With 3 wins and 1 loss there are 4 fights:
    // 3 entries gain this result, and 4 stay as they are. With 5 entries and 1 fight, the list is
    // emptied first and then holds only this result.
    if (std::ssize(arenaArrangementResult) > fights) arenaArrangementResult.clear(); // new season
    if (std::ssize(arenaArrangementResult) < fights) arenaArrangementResult.push_back(result);
    if (const auto own = ownCharacter()) own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    // The copy must be taken before SetArenaData overwrites the record, because the result panel
    // gets the values from before the match.
    const _ARENA_DATA oldData = ArenaTeamData();
    SetArenaData(eZONETYPE::ZONETYPE_ARENA_3VS3, newData);
    match()->ArenaResult(result, oldData);
    // The fighters are deleted first, since DeleteOtherPlayer reads both parties and the reply to
    // ExitArenaParty clears them.
    const auto part = [this] {
        DeleteOtherPlayer();
        ExitArenaParty();
    };
    CoroutineAgent::DelaySecondsRoutine({this, part}, 1);
}

void ArenaManager::DeleteOtherPlayer()
{
    for (const auto* party : {&myArenaParty, &duelArenaParty})
        for (size_t i = 0; *party && i < teamSize; ++i) {
            const _CREATURE_PC& player = (*party)->PartyMember[i].PCInfo;
            if (player.dwPlayerID != 0 && player.dwPlayerID != user().dwPlayerID)
                EntityMgr::instance()->DeleteEntity(player.nSequenceID);
        }
}

// ---- Party

void ArenaManager::ReceiveArenaPartyUpdate(const _PARTY_ARENA& party, int32_t state)
{
    const auto isOwn = [](const _PARTY_MEMBER& member) { return member.PCInfo.dwPlayerID == user().dwPlayerID; };
    const auto own = std::ranges::find_if(party.PartyMember, isOwn);
    // A party without the player can no longer be joined through its invitation, so the open
    // question with this negated id is withdrawn.
    if (own == party.PartyMember.end()) PartyManager::instance()->TakeBackInvitation(-party.nPartyID);
    // A player who is listed but has not accepted yet is no full member, so the stored party
    // remains unchanged.
    if (own == party.PartyMember.end() || own->eMemberState != eMEMBERSTATE::MEMBERSTATE_MEMBER) return;
    if (state == +eMATCHINGSTATE::eMATCHINGSTATE_NONE) lobby()->uiArenaPopupMember->CancelMatch();
    // Stores the new party and keeps the old one for comparison. The party counts as new if there
    // was none before or if its id differs; a mere change of members does not reopen the member
    // page.
    const auto before = std::exchange(myArenaParty, party);
    const bool isNew = !before || before->nPartyID != party.nPartyID;
    lobby()->UpdateParty();
    if (isNew && lobby()->IsActive()) lobby()->OnOpenMember(); // the player has accepted an invitation
}

void ArenaManager::ExitArenaParty()
{
    if (!myArenaParty) return;
    // The local party is kept until the server confirms the exit. After an error it is still
    // there, and the exit can be requested again.
    const auto onReply = [this](const Held<_PACKET_RESPONSE_ARENA_PARTY_EXIT>& reply) {
        if (reply->nReturnCode > 0) ReceiveArenaPartyDisperse(true);
        return reply->nReturnCode;
    };
    packets().Send_ReqArenaPartyExit({this, onReply}, myArenaParty->nPartyID, user().dwPlayerID);
}

void ArenaManager::ReceiveArenaPartyDisperse(bool withdraw)
{
    // Both parties and the colours are cleared before the lobby is told, so nothing it reads from
    // here still belongs to the old match.
    myArenaParty.reset();
    duelArenaParty.reset();
    teamColorMy = teamColorEnemy = TeamColor::None;
    constexpr int32_t hasLeft = 795, isOver = 768;
    const auto shown = shownWindow<InterArenaTeamUI>(NGType::ArenaTeamUI);
    // While the match window shows a finished match, the message is left out; otherwise `withdraw`
    // selects between having left and the party being over.
    const bool isUsual = shown && shown->IsOver(); // a party always disbands after its match
    if (!isUsual) InterMessage::Set(TableHelper::GetString(withdraw ? hasLeft : isOver));
    lobby()->uiArenaPopupMember->PartyDisperse();
}
