/*
 * Declares one send method per request about quests, the tutorial and dungeons. Apart from
 * Send_ReqQuestTrigger, each method takes a listener typed by its response struct. Those structs
 * are declared in place inside the parameter lists, so the packet headers stay out of this one.
 * PacketDispatcher is a virtual base, so a class that inherits several such packet groups this way
 * holds one shared dispatcher.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of quests, tutorial and dungeons.
class QuestPackets : public virtual PacketDispatcher
{
public:
    // The struct keyword in the parameter declares the response type in the enclosing namespace if
    // it is not known yet. A misspelt name therefore compiles here as a new, incomplete type.
    void Send_ReqTutorial(const PacketListener<struct _PACKET_RESPONSE_TUTORIAL>& action, int32_t nTutorialIndex,
                          int32_t nValue);
    void Send_ReqDungeonInit(const PacketListener<struct _PACKET_RESPONSE_DUNGEON_INIT>& action, int32_t nDungeonID,
                             int32_t nType);
    void Send_ReqDungeonAuto(const PacketListener<struct _PACKET_RESPONSE_DUNGEON_AUTO>& action);
    void Send_ReqQuestRegist(const PacketListener<struct _PACKET_RESPONSE_QUEST_REGIST>& action, int32_t nQuestID);
    void Send_ReqQuestReward(const PacketListener<struct _PACKET_RESPONSE_QUEST_REWARD>& action, int32_t nQuestID);
    // Takes no listener, so the caller learns nothing about the outcome through this call.
    void Send_ReqQuestTrigger(eQUESTTRIGGER eQuestTrigger, int32_t nTriggerValue);
    void Send_ReqQuestPosition(const PacketListener<struct _PACKET_RESPONSE_QUEST_POSITION>& action, int32_t nQuestID,
                               int32_t nNPCID);
    void Send_ReqQuestRefresh(const PacketListener<struct _PACKET_RESPONSE_QUEST_REFRESH>& action,
                              int32_t nRefreshType);
    void Send_ReqQuestComplete(const PacketListener<struct _PACKET_RESPONSE_QUEST_COMPLETE>& action, int32_t nQuestID);
    void Send_ReqQuestCancel(const PacketListener<struct _PACKET_RESPONSE_QUEST_CANCEL>& action, int32_t nQuestID);
    // Expects an item serial where the neighbouring methods expect a quest id; both are int32_t,
    // so the compiler cannot catch a mix-up.
    void Send_ReqQuestItem(const PacketListener<struct _PACKET_RESPONSE_QUEST_ITEM>& action, int32_t nItemSerial);
    void Send_ReqQuestItemReset(const PacketListener<struct _PACKET_RESPONSE_QUEST_ITEM_RESET>& action);
    void Send_ReqRegistVIPDungeon(const PacketListener<struct _PACKET_RESPONSE_REGIST_VIP_DUNGEON>& action,
                                  int32_t nMonsterBookIndex);
    void Send_ReqDamageMeter(const PacketListener<struct _PACKET_RESPONSE_DAMAGE_METER>& action);
    void Send_RequestSkullDungeonInfo(const PacketListener<struct _PACKET_RESPONSE_SKULL_DUNGEION_INFO>& action,
                                      int32_t nZoneID);
    void Send_ReqDungeonData(const PacketListener<struct _PACKET_RESPONSE_DUNGEON_DATA>& action);
};
