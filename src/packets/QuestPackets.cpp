/*
 * Builds the requests for quests, tutorials and dungeons, and sends them through PacketDispatcher.
 * Those with an `action` use request(), so the listener is called for one reply, or for its loss
 * if the reply has an nReturnCode. Quest state is not changed here: that is left to the listeners.
 * Only Send_ReqQuestReward() also acts on a window.
 */
#include "packets/QuestPackets.h"

#include "features/quests/InterQuickQuest.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Quests.h"
#include "ui/Windows.h"

void QuestPackets::Send_ReqTutorial(const PacketListener<_PACKET_RESPONSE_TUTORIAL>& action, int32_t nTutorialIndex,
                                    int32_t nValue)
{
    request(_PACKET_REQUEST_TUTORIAL{.nTutorialIndex = nTutorialIndex, .nValue = nValue}, action);
}

void QuestPackets::Send_ReqDungeonInit(const PacketListener<_PACKET_RESPONSE_DUNGEON_INIT>& action, int32_t nDungeonID,
                                       int32_t nType)
{
    request(_PACKET_REQUEST_DUNGEON_INIT{.nDungeonID = nDungeonID, .nType = nType}, action);
}

// Without arguments, the packet carries only what its type sets by default, such as its id.
void QuestPackets::Send_ReqDungeonAuto(const PacketListener<_PACKET_RESPONSE_DUNGEON_AUTO>& action)
{
    request(_PACKET_REQUEST_DUNGEON_AUTO{}, action);
}

void QuestPackets::Send_ReqQuestRegist(const PacketListener<_PACKET_RESPONSE_QUEST_REGIST>& action, int32_t nQuestID)
{
    request(_PACKET_REQUEST_QUEST_REGIST{.nQuestID = nQuestID}, action);
}

void QuestPackets::Send_ReqQuestReward(const PacketListener<_PACKET_RESPONSE_QUEST_REWARD>& action, int32_t nQuestID)
{
    request(_PACKET_REQUEST_QUEST_REWARD{.nQuestID = nQuestID}, action);
    // Runs right after sending, without waiting for the reply, and also if the send failed,
    // because lose() tells the listener only in the next frame. The window may be absent, hence
    // the check.
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) quests->viewCameraPosInit();
}

// Reports a trigger without expecting a reply: there is no listener, and a missing connection goes
// unnoticed by the caller. Code that depends on the outcome cannot learn it from this call.
void QuestPackets::Send_ReqQuestTrigger(eQUESTTRIGGER eQuestTrigger, int32_t nTriggerValue)
{
    Send(_PACKET_REQUEST_QUEST_TRIGGER{.eQuestTrigger = eQuestTrigger, .nTriggerValue = nTriggerValue});
}

void QuestPackets::Send_ReqQuestPosition(const PacketListener<_PACKET_RESPONSE_QUEST_POSITION>& action,
                                         int32_t nQuestID, int32_t nNPCID)
{
    request(_PACKET_REQUEST_QUEST_POSITION{.nQuestID = nQuestID, .nNPCID = nNPCID}, action);
}

void QuestPackets::Send_ReqQuestRefresh(const PacketListener<_PACKET_RESPONSE_QUEST_REFRESH>& action,
                                        int32_t nRefreshType)
{
    request(_PACKET_REQUEST_QUEST_REFRESH{.nRefreshType = nRefreshType}, action);
}

// Has a reply type of its own, as do the reward and cancel requests, so an open request of one
// kind is not answered by the reply to another.
void QuestPackets::Send_ReqQuestComplete(const PacketListener<_PACKET_RESPONSE_QUEST_COMPLETE>& action,
                                         int32_t nQuestID)
{
    request(_PACKET_REQUEST_QUEST_COMPLETE{.nQuestID = nQuestID}, action);
}

void QuestPackets::Send_ReqQuestCancel(const PacketListener<_PACKET_RESPONSE_QUEST_CANCEL>& action, int32_t nQuestID)
{
    request(_PACKET_REQUEST_QUEST_CANCEL{.nQuestID = nQuestID}, action);
}

// Takes the serial of an item, not a quest id. Both are int32_t, so the compiler does not notice a
// mix-up.
void QuestPackets::Send_ReqQuestItem(const PacketListener<_PACKET_RESPONSE_QUEST_ITEM>& action, int32_t nItemSerial)
{
    request(_PACKET_REQUEST_QUEST_ITEM{.nItemSerial = nItemSerial}, action);
}

void QuestPackets::Send_ReqQuestItemReset(const PacketListener<_PACKET_RESPONSE_QUEST_ITEM_RESET>& action)
{
    request(_PACKET_REQUEST_QUEST_ITEM_RESET{}, action);
}

void QuestPackets::Send_ReqRegistVIPDungeon(const PacketListener<_PACKET_RESPONSE_REGIST_VIP_DUNGEON>& action,
                                            int32_t nMonsterBookIndex)
{
    request(_PACKET_REQUEST_REGIST_VIP_DUNGEON{.nMonsterBookIndex = nMonsterBookIndex}, action);
}

// If this is requested repeatedly, a reply settles the oldest request from the last 5 seconds,
// along with older ones for the same reply type.
void QuestPackets::Send_ReqDamageMeter(const PacketListener<_PACKET_RESPONSE_DAMAGE_METER>& action)
{
    request(_PACKET_REQUEST_DAMAGE_METER{}, action);
}

void QuestPackets::Send_RequestSkullDungeonInfo(const PacketListener<_PACKET_RESPONSE_SKULL_DUNGEION_INFO>& action,
                                                int32_t nZoneID)
{
    request(_PACKET_REQUEST_SKULL_DUNGEION_INFO{.nZoneID = nZoneID}, action);
}

// The listener may be empty: the request is still sent and awaited, but nothing is called and no
// control is blocked.
void QuestPackets::Send_ReqDungeonData(const PacketListener<_PACKET_RESPONSE_DUNGEON_DATA>& action)
{
    request(_PACKET_REQUEST_DUNGEON_DATA{}, action);
}
