// Party notifications from the server.

#include "engine/Localization.h"
#include "features/social/InterChattingMini.h"
#include "features/social/PartyManager.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Party.h"
#include "packets/News.h"
#include "tables/TableHelper.h"
#include "ui/OthersAsk.h"
#include "world/EntityMgr.h"

// Passes the whole packet on, because Recv_SendPartyInvite() takes it as it came.
RECV(_PACKET_SEND_PARTY_INVITE)
{
    PartyManager::instance()->Recv_SendPartyInvite(data);
    return 0;
}

RECV(_PACKET_BROADCAST_PARTY_UPDATE)
{
    PartyManager::instance()->pckPartyUpdate(part(data, data->PartyInfo), true);
    return 1;
}

RECV(_PACKET_BROADCAST_PARTYMEMBER_UPDATE)
{
    PartyManager::instance()->pckPartyMemberUpdate(data);
    // The world also gets the online state and the position, separately from the party data
    // updated above.
    EntityMgr::instance()->PartyMemberPosUpdate(data->nOnline, data->dwPlayerID, data->Move);
    return 1;
}

RECV(_PACKET_BROADCAST_PARTY_LEADER_ENTRUST)
{
    PartyManager::instance()->pckPartyLeaderEntrust(data->Entrust);
    return 1;
}

RECV(_PACKET_SEND_ENTRUST_REPLAY)
{
    const MessageBox::MessageData refusal(TableHelper::GetString(868));
    // Only the reply 0 shows the refusal. Other values end here without a message.
    if (data->nReplay == 0) PartyManager::instance()->startTask(AskForOthers(refusal));
    return 0;
}

RECV(_PACKET_RESPONSE_PARTY_START)
{
    const auto party = PartyManager::instance();
    // A code of 0 or below ends the wait for the reply. On success the flag is still set when
    // pckPartyStart() runs.
    if (data->nReturnCode <= 0) party->setsOut = false;
    if (data->nReturnCode == ErrorCode::ERROR_NOT_CONDITION_PARTY_MEMBER) {
        party->ShowHinderedMembers();
        return 1; // the list of reasons replaces the error message
    }
    // With huntingZone as the goal, a code such as -5 becomes 1, so the caller does not see a
    // failure. With a dungeon as the goal, -5 is returned unchanged below.
    const bool isEarlierHost = data->nReturnCode <= 0 && party->_AutoZoneID == PartyManager::huntingZone;
    if (isEarlierHost) return 1; // does not support hunting parties
    if (data->nReturnCode > 0) party->pckPartyStart(data->nZoneID);
    return data->nReturnCode;
}

RECV(_PACKET_SEND_PARTY_KICKOUT)
{
    // The party is handled first, then the notice is added to the party chat.
    PartyManager::instance()->pckPartyKickOut();
    InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_PARTY, 0, eCLASS::CLASS_NONE, "",
                                   Localization::text("PartyRemoved"), "");
    return 1;
}
