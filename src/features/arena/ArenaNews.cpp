// Notifications about arenas: parties, matches and results.

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaTeam.h"
#include "features/arena/InterArenaTeamResult.h"
#include "features/arena/InterArenaTeamUI.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterStageClear.h"
#include "features/social/PartyManager.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/ZoneManager.h"

// The invitation is answered later from a dialog, so the handler only gathers what the dialog
// needs and returns 0 at once. The server learns the decision through Send_ReqArenaPartyReplay.
RECV(_PACKET_SEND_ARENA_PARTY_INVITE)
{
    Analytics::LogEvent("arena_team_receive_invite");
    const _PARTY_ARENA& party = data->PartyInfo;
    UserText leader;
    // The leader's name is in the member slot whose id equals dwLeaderID. Empty slots have id 0
    // and are skipped, so a leader id of 0 cannot match one of them; without a match the name
    // stays empty.
    for (const _PARTY_MEMBER& member : party.PartyMember)
        if (member.PCInfo.dwPlayerID != 0 && member.PCInfo.dwPlayerID == party.dwLeaderID) {
            leader = member.PCInfo.szName;
            break;
        }
    // Captures only the party id, by value, so the answer does not depend on the packet. `joins`
    // has three states: true, false, and empty if the player gave no answer.
    const auto answer = [id = party.nPartyID](std::optional<bool> joins) {
        // Ignores errors of a rejection. Also ignores that the party is gone if both players are in one party already.
        const auto onReply = [joins](const auto& reply) {
            const auto& own = ArenaManager::instance()->myArenaParty;
            // Slot 1 is the second place of the party, so a full member there means that the own
            // party has more than its first player.
            const bool isTogether = own && own->PartyMember[1].eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER;
            const bool isDone = isTogether && reply->nReturnCode == ErrorCode::ERROR_PARTY_NOT_EXIST;
            // Passes on an error code only for an acceptance. A rejection yields 1 whatever the
            // server replied, and so does an acceptance with ERROR_PARTY_NOT_EXIST while
            // isTogether holds.
            return joins == true && !isDone ? reply->nReturnCode : 1;
        };
        constexpr int32_t hasNotAnswered = -1; // earlier servers treat this as a rejection
        packets().Send_ReqArenaPartyReplay(onReply, id, joins ? *joins : hasNotAnswered);
    };
    // The negated party id is the key of this question. ReceiveArenaPartyUpdate passes the same
    // negated id to TakeBackInvitation, so the two must stay in step.
    PartyManager::instance()->AskToJoin(party.dwLeaderID, StringMng::Format(TableHelper::GetString(777), leader),
                                        answer, -party.nPartyID);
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

RECV(_PACKET_SEND_ARENA_PARTY_LIAISE)
{
    if (const auto arena = window<InterArenaTeam>(NGType::ArenaTeam)) arena->uiArenaPopupMember->ReceiveArenaLiaise();
    return 0;
}

RECV(_PACKET_SEND_ARENA_PARTY_KICKOUT)
{
    // `false` means that the player did not leave by choice, which selects the text for a party
    // that is over.
    ArenaManager::instance()->ReceiveArenaPartyDisperse(false);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO)
{
    Analytics::LogEvent("arena_team_match");
    ArenaManager::instance()->ReceiveMatchInfo(data->nArenaTeam, data->DuelPartyInfo);
    return 0;
}

RECV(_PACKET_SEND_ARENA_START)
{
    // Several kinds of zone share this start packet. Zone types without a case here are ignored.
    switch (static_cast<eZONETYPE>(data->nZoneType)) {
    case eZONETYPE::ZONETYPE_FACTION_DUNGEON:
    case eZONETYPE::ZONETYPE_MUNPA_BATTLE: {
        const auto zone = ZoneManager::Inst();
        // The start time is the server clock at the moment of arrival, because it is not read from
        // the packet.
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

RECV(_PACKET_SEND_ARENA_PLAYTIME)
{
    // The team arena gets the whole packet, since it also needs the player id in it. Elsewhere
    // only the time counts, cut to a whole number: 59.9 becomes 59.
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_ARENA_3VS3)
        ArenaManager::instance()->ReceiveArenaPlayTime(data);
    else if (const auto alarm = DungeonAlarm::Get())
        alarm->UpdateDungeonPlay(static_cast<int32_t>(data->fPlayTime));
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE)
{
    if (const auto match = window<InterArenaTeamUI>(NGType::ArenaTeamUI))
        match->uiArenaStatusTeam->UpdatePlayerHP(data->dwPlayerID, data->nPoint[+ePOINT::HP]);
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

RECV(_PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM)
{
    // Repacks the arena's death packet as the general one, so that EntityMgr handles both kinds of
    // death in one place. Only these four fields are filled; the others keep their initial values.
    auto death = std::make_shared<_PACKET_BROADCAST_CREATURE_DIE>();
    death->nAttackID = data->nAttackID;
    death->nDeadID = data->nDeadID;
    death->szNickName = data->szNickName;
    death->szMunpaName = data->szMunpaName;
    EntityMgr::instance()->revPckCreatureDie(death);
    // The B count is passed as the blue points and the A count as the red points, so B comes
    // first. OnReEnterInfo uses the same order for its places 0 and 1.
    ArenaManager::instance()->ReceiveArenaPartyDie(data->nAttackID, data->nDeadID, data->nBKillCount,
                                                   data->nAKillCount);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_NPC_DIE)
{
    const auto tables = TableManager::instance();
    const _TABLE_CREATURE* creature = tables->mTableCreature.Find(data->nNPCID);
    // An id without a creature row ends the handler quietly, because both the message and the boss
    // check depend on the row.
    if (!creature) return 0;
    const _TABLE_String* text = tables->mTableString.Find(creature->dwBubbleSayID);
    // The message needs both the flag in the creature row and an existing text row. It is
    // independent of the grade, so a boss can also have one.
    if (creature->dwEvent01 == 1 && text) InterMessage::Set(text->Text(), 1.5f, true);
    constexpr int32_t boss = 6;
    if (creature->dwGrade == boss)
        GameData::Inst()->bossEntity = EntityMgr::instance()->GetEntityFromNPC_ID(data->nNPCID);
    return 0;
}

// A timeout has no effect of its own on the client; the outcome arrives with
// _PACKET_SEND_ARENA_TEAM_GAME_RESULT.
RECV(_PACKET_BROADCAST_ARENA_TIMEOUT) { return 0; }

RECV(_PACKET_SEND_ARENA_TEAM_GAME_RESULT)
{
    GameData::Inst()->UpdatePoint(ePOINT::ARENAPOINT, data->nArenaPoint);
    ArenaManager::instance()->ReceiveArenaTeamResult(static_cast<eGAME_RESULT>(data->nResult), data->ArenaData);
    return 0;
}

RECV(_PACKET_SEND_ARENA_TEAM_RESULT)
{
    // Only fills the result window, whereas the handler above stores the new record and ends the
    // match.
    if (const auto result = window<InterArenaTeamResult>(NGType::ArenaTeamResult)) result->SetResult(data->ArenaData);
    return 0;
}

RECV(_PACKET_BROADCAST_ARENA_EXIT)
{
    // Returns to the zone noted in preZoneID. Without an own character there is nobody to move,
    // but the stage clear window is still closed if it is shown.
    if (const auto own = EntityMgr::instance()->_MyChar) own->ChangeZone(GameData::Inst()->preZoneID, {});
    if (const auto clear = shownWindow<InterStageClear>(NGType::StageClear)) clear->OnClose(false);
    return 0;
}
