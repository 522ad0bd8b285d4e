#include "packets/ArenaPackets.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaTeam.h"
#include "features/arena/InterArenaTeamResult.h"
#include "features/arena/InterArenaTeamUI.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterStageClear.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/ZoneManager.h"

void ArenaPackets::Send_ReqEnterArena(const PacketListener<_PACKET_RESPONSE_ENTER_ARENA>& action, int32_t nDuelPlayerID,
                                      int32_t nZoneID)
{
    request(_PACKET_REQUEST_ENTER_ARENA{.nPlayerID = static_cast<int32_t>(user().dwPlayerID),
                                        .nDuelPlayerID = nDuelPlayerID,
                                        .nZoneID = nZoneID},
            action);
}

void ArenaPackets::Send_ReqArenaResult(const PacketListener<_PACKET_REPONSE_ARENA_RESULT>& action,
                                       const _ARENA_DATA& opponent, int32_t nMyRanking, int32_t nWin,
                                       int32_t nZoneID)
{
    request(_PACKET_REQUEST_ARENA_RESULT{.nZoneID = nZoneID,
                                         .nPlayerID = static_cast<int32_t>(opponent.nPlayerID),
                                         .nMyRanking = nMyRanking,
                                         .nDuelJob = opponent.nJob,
                                         .nDuelLevel = opponent.nArenaLevel,
                                         .nDuelRanking = opponent.nRanking,
                                         .nWin = nWin,
                                         .szDuelNickName = opponent.szNickName},
            action);
}

void ArenaPackets::Send_ReqArenaReward(const PacketListener<_PACKET_RESPONSE_ARENA_REWARD>& action, int32_t nArenaID)
{
    request(_PACKET_REQUEST_ARENA_REWARD{.nArenaID = nArenaID}, action);
}

void ArenaPackets::Send_ReqArenaPartyCreate(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_CREATE>& action)
{
    request(_PACKET_REQUEST_ARENA_PARTY_CREATE{}, action);
}

void ArenaPackets::Send_ReqArenaPartyInvite(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_INVITE>& action,
                                            int32_t nPartyID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_INVITE{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void ArenaPackets::Send_ReqArenaPartyJoin(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_JOIN>& action,
                                          int32_t nPartyID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_JOIN{.nPartyID = nPartyID}, action);
}

void ArenaPackets::Send_ReqArenaPartyReplay(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_REPLY>& action,
                                            int32_t nPartyID, int32_t nAllow)
{
    request(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = nPartyID, .nAllow = nAllow}, action);
}

void ArenaPackets::Send_ReqArenaPartyExit(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_EXIT>& action,
                                          int32_t nPartyID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_EXIT{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void ArenaPackets::Send_ReqArenaPartyLeader(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_LEADER>& action,
                                            int32_t nPartyID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_LEADER{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void ArenaPackets::Send_ReqArenaPartyLiaise(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_LIAISE>& action,
                                            int32_t nPartyID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = nPartyID}, action);
}

void ArenaPackets::Send_reqArenaPartyMemberFind(const PacketListener<_PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND>& action,
                                                int32_t nType, std::span<const uint32_t> dwFriendIDs)
{
    request(_PACKET_REQUEST_ARENA_PARTYMEMBER_FIND{.nType = nType, .dwFriendIDs = arrayOf(dwFriendIDs)}, action);
}

void ArenaPackets::Send_reqCreateArenaBuff(const PacketListener<_PACKET_RESPONSE_CREATE_ARENA_BUFF>& action)
{
    request(_PACKET_REQUEST_CREATE_ARENA_BUFF{}, action);
}

void ArenaPackets::Send_reqGetArenaBuff(const PacketListener<_PACKET_RESPONSE_GET_ARENA_BUFF>& action, int32_t nBuffID)
{
    request(_PACKET_REQUEST_GET_ARENA_BUFF{.nBuffID = nBuffID}, action);
}

void ArenaPackets::Send_reqArenaTeamReady(const PacketListener<_PACKET_RESPONSE_ARENA_TEAM_READY>& action)
{
    request(_PACKET_REQUEST_ARENA_TEAM_READY{}, action);
}

void ArenaPackets::Send_ReqArenaReEnterInfo(const PacketListener<_PACKET_RESPONSE_ARENA_RE_ENTER_INFO>& action)
{
    request(_PACKET_REQUEST_ARENA_RE_ENTER_INFO{}, action);
}

void ArenaPackets::Send_ReqArenaFirstPenalty(const PacketListener<_PACKET_RESPONSE_TEAM_ARENA_FIRST_PENALTY>& action)
{
    request(_PACKET_REQUEST_TEAM_ARENA_FIRST_PENALTY{}, action);
}

void ArenaPackets::Send_ReqArenaPet(const PacketListener<_PACKET_RESPONSE_ARENA_PET>& action, int32_t nPetID)
{
    request(_PACKET_REQUEST_ARENA_PET{.nPetID = nPetID}, action);
}

void ArenaPackets::Send_ReqSelectArenaDeckPreset(
    const PacketListener<_PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET>& action, int32_t nSelectPreset)
{
    request(_PACKET_REQUEST_SELECT_ARENA_DECK_PRESET{.nSelectPreset = nSelectPreset}, action);
}

void ArenaPackets::Send_ReqRejoinArenaParty(const PacketListener<_PACKET_RESPONSE_RE_JOIN_ARENA_PARTY>& action,
                                            int32_t nZoneID)
{
    request(_PACKET_REQUEST_RE_JOIN_ARENA_PARTY{.nZoneID = nZoneID}, action);
}

void ArenaPackets::Send_ReqBuyArenaItem(const PacketListener<_PACKET_RESPONSE_BUY_ARENA_ITEM>& action, int32_t nShopID,
                                        int32_t nCount)
{
    request(_PACKET_REQUEST_BUY_ARENA_ITEM{.nShopID = nShopID, .nCount = nCount}, action);
}

// ---- What the server says unasked

RECV(_PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM)
{
    auto death = std::make_shared<_PACKET_BROADCAST_CREATURE_DIE>();
    death->nAttackID = data->nAttackID;
    death->nDeadID = data->nDeadID;
    death->szNickName = data->szNickName;
    death->szMunpaName = data->szMunpaName;
    EntityMgr::instance()->revPckCreatureDie(death);
    ArenaManager::instance()->ReceiveArenaPartyDie(data->nAttackID, data->nDeadID, data->nBKillCount,
                                                   data->nAKillCount);
    return 0;
}

RECV(_PACKET_SEND_ARENA_PARTY_INVITE)
{
    Analytics::LogEvent("arena_team_receive_invite");
    const _PARTY_ARENA& party = data->PartyInfo;
    UserText leader;
    for (const _PARTY_MEMBER& member : party.PartyMember)
        if (member.PCInfo.dwPlayerID != 0 && member.PCInfo.dwPlayerID == party.dwLeaderID) {
            leader = member.PCInfo.szName;
            break;
        }
    const auto answer = [id = party.nPartyID](bool joins) {
        // That a "no" has come too late is nothing to the player.
        const auto onReply = [joins](const auto& reply) { return joins ? reply->nReturnCode : 1; };
        packets().Send_ReqArenaPartyReplay(onReply, id, joins ? 1 : 0);
    };
    PartyManager::instance()->AskToJoin(party.dwLeaderID, StringMng::Format(TableHelper::GetString(777), leader),
                                        answer);
    return 0;
}

RECV(_PACKET_SEND_ARENA_PARTY_KICKOUT)
{
    ArenaManager::instance()->ReceiveArenaPartyDisperse(false);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO)
{
    Analytics::LogEvent("arena_team_match");
    ArenaManager::instance()->ReceiveMatchInfo(data->nArenaTeam, data->DuelPartyInfo);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_PARTY_UPDATE)
{
    ArenaManager::instance()->ReceiveArenaPartyUpdate(data->PartyInfo, data->nArenaMatchingState);
    return 0;
}

RECV(_PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO)
{
    ArenaManager::instance()->ReceiveArenaPartyInfo(data->PartyInfo);
    return 0;
}

RECV(_PACKET_SEND_ARENA_TEAM_GAME_RESULT)
{
    GameData::Inst()->UpdatePoint(ePOINT::ARENAPOINT, data->nArenaPoint);
    ArenaManager::instance()->ReceiveArenaTeamResult(static_cast<eGAME_RESULT>(data->nResult), data->ArenaData);
    return 0;
}

RECV(_PACKET_SEND_ARENA_TEAM_RESULT)
{
    if (const auto result = window<InterArenaTeamResult>(NGType::ArenaTeamResult)) result->SetResult(data->ArenaData);
    return 0;
}

RECV(_PACKET_SEND_ARENA_PLAYTIME)
{
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_ARENA_3VS3)
        ArenaManager::instance()->ReceiveArenaPlayTime(data);
    else if (const auto alarm = DungeonAlarm::Get())
        alarm->UpdateDungeonPlay(static_cast<int32_t>(data->fPlayTime));
    return 0;
}

RECV(_PACKET_SEND_ARENA_PARTY_LIAISE)
{
    if (const auto arena = window<InterArenaTeam>(NGType::ArenaTeam)) arena->uiArenaPopupMember->ReceiveArenaLiaise();
    return 0;
}

RECV(_PACKET_SEND_CREATE_ARENA_BUFF)
{
    ArenaManager::instance()->CreateArenaBuff(data->nBuffID);
    return 0;
}

RECV(_PACKET_SEND_GET_ARENA_BUFF)
{
    ArenaManager::instance()->GetBuff(data->nBuffTableID, data->nPlayerID, data->nTime);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE)
{
    if (const auto match = window<InterArenaTeamUI>(NGType::ArenaTeamUI))
        match->uiArenaStatusTeam->UpdatePlayerHP(data->dwPlayerID, data->nPoint[+ePOINT::HP]);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_EXIT)
{
    if (const auto own = EntityMgr::instance()->_MyChar) own->ChangeZone(GameData::Inst()->preZoneID, {});
    if (const auto clear = shownWindow<InterStageClear>(NGType::StageClear)) clear->OnClose(false);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_TIMEOUT) { return 0; }

RECV(_PACKET_BROADCAST_ARENA_NPC_DIE)
{
    const auto tables = TableManager::instance();
    const _TABLE_CREATURE* creature = tables->mTableCreature.Find(data->nNPCID);
    if (!creature) return 0;
    const _TABLE_String* text = tables->mTableString.Find(creature->dwBubbleSayID);
    if (creature->dwEvent01 == 1 && text) InterMessage::Set(text->Text(), 1.5f, true);
    constexpr int32_t boss = 6;
    if (creature->dwGrade == boss)
        GameData::Inst()->bossEntity = EntityMgr::instance()->GetEntityFromNPC_ID(data->nNPCID);
    return 0;
}

RECV(_PACKET_SEND_ARENA_START)
{
    switch (static_cast<eZONETYPE>(data->nZoneType)) {
    case eZONETYPE::ZONETYPE_FACTION_DUNGEON:
    case eZONETYPE::ZONETYPE_MUNPA_BATTLE: {
        const auto zone = ZoneManager::Inst();
        zone->factionPlayStartTime = GameData::Inst()->GetServerDateTimeNow();
        zone->HideCollider();
        InterMessage::Set(TableHelper::GetString(3002), 1, true);
        break;
    }
    case eZONETYPE::ZONETYPE_ARENA_3VS3: ArenaManager::instance()->ReceiveArenaTeamStart(); break;
    default: break;
    }
    return 0;
}
