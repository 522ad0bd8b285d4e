#include "packets/QuestPackets.h"

#include "core/StringMng.h"
#include "engine/Scene.h"
#include "features/events/InterActivity.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonEndless.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/InterStageClear.h"
#include "features/quests/InterStageClearGuild.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/QuestManager.h"
#include "features/quests/Victory.h"
#include "features/social/PartyManager.h"
#include "hud/InterAreaName.h"
#include "hud/InterMainJoystick.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/CompTriggerBeacon.h"
#include "world/EntityMgr.h"

namespace
{
void markSendingTutorial(bool sending)
{
    if (const auto tutorial = window<InterTutorial>(NGType::Tutorial)) tutorial->isSendingTutorial = sending;
}

/// Opens the barriers up to a wave, and lights the way through the last one.
void openWay(int32_t wave)
{
    constexpr int32_t mostBarriers = 100; // whatever the server says
    for (int32_t barrier = std::min(wave - 1, mostBarriers); barrier >= 1; --barrier) {
        const auto object = Scenes::findObject("Collider_" + std::to_string(barrier));
        if (!object) continue;
        if (barrier == wave - 1) CompTriggerBeacon::CreateBeacon(object);
        object->setActive(false);
    }
}

void takeTutorial(const _PACKET_RESPONSE_TUTORIAL& reply)
{
    user().nTutorial = reply.nTutorial;
    markSendingTutorial(false);
}
} // namespace

void QuestPackets::Send_ReqTutorial(const PacketListener<_PACKET_RESPONSE_TUTORIAL>& action, int32_t nTutorialIndex,
                                    int32_t nValue)
{
    markSendingTutorial(true);
    // The first tutorial may begin before the player has joined the zone, when nobody listens to news yet.
    const auto onReply = [action](const Held<_PACKET_RESPONSE_TUTORIAL>& reply) {
        if (reply->nReturnCode == -1)
            markSendingTutorial(false); // there is none
        else
            takeTutorial(*reply);
        return action(reply);
    };
    request(_PACKET_REQUEST_TUTORIAL{.nTutorialIndex = nTutorialIndex, .nValue = nValue},
            PacketListener<_PACKET_RESPONSE_TUTORIAL>(onReply));
}

void QuestPackets::Send_ReqDungeonInit(const PacketListener<_PACKET_RESPONSE_DUNGEON_INIT>& action, int32_t nDungeonID,
                                       int32_t nType)
{
    request(_PACKET_REQUEST_DUNGEON_INIT{.nDungeonID = nDungeonID, .nType = nType}, action);
}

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
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) quests->viewCameraPosInit();
}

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

void QuestPackets::Send_ReqQuestComplete(const PacketListener<_PACKET_RESPONSE_QUEST_COMPLETE>& action,
                                         int32_t nQuestID)
{
    request(_PACKET_REQUEST_QUEST_COMPLETE{.nQuestID = nQuestID}, action);
}

void QuestPackets::Send_ReqQuestCancel(const PacketListener<_PACKET_RESPONSE_QUEST_CANCEL>& action, int32_t nQuestID)
{
    request(_PACKET_REQUEST_QUEST_CANCEL{.nQuestID = nQuestID}, action);
}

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

void QuestPackets::Send_ReqDamageMeter(const PacketListener<_PACKET_RESPONSE_DAMAGE_METER>& action)
{
    request(_PACKET_REQUEST_DAMAGE_METER{}, action);
}

void QuestPackets::Send_RequestSkullDungeonInfo(const PacketListener<_PACKET_RESPONSE_SKULL_DUNGEION_INFO>& action,
                                                int32_t nZoneID)
{
    request(_PACKET_REQUEST_SKULL_DUNGEION_INFO{.nZoneID = nZoneID}, action);
}

void QuestPackets::Send_ReqDungeonData(const PacketListener<_PACKET_RESPONSE_DUNGEON_DATA>& action)
{
    request(_PACKET_REQUEST_DUNGEON_DATA{}, action);
}

// ---- What the server says unasked

RECV(_PACKET_BROADCAST_QUEST_UPDATE)
{
    QuestManager::instance()->QuestUpdate(data->QuestData);
    if (const auto activity = window<InterActivity>(NGType::Activity)) activity->UpdateQuest(data->QuestData);
    return 0;
}

RECV(_PACKET_BROADCAST_FIELD_CLEAR) { return 0; }

RECV(_PACKET_BROADCAST_DUNGEON_CLEAR)
{
    const auto game = GameData::Inst();
    UpdateDungeonData(*game->_UserData, data->DungeonData);
    if (game->curZoneType == eZONETYPE::ZONETYPE_MUNPA_DUNGEON) {
        Victory::Then([data] {
            if (const auto clear = window<InterStageClearGuild>(NGType::StageClearGuild))
                clear->ShowStageClear(data->nDungeonID, data->nClearTime);
        });
    } else if (game->curZoneType == eZONETYPE::ZONETYPE_SKULL_DUNGEON) {
        if (const auto alarm = DungeonAlarm::Get()) alarm->DungeonClear(data->nDungeonID);
    } else {
        const bool isForParty = isForParties(game->curZoneType);
        const Action show = [data, victors = isForParty ? PartyManager::instance()->NamesHere() : ""] {
            const auto clear = window<InterStageClear>(NGType::StageClear);
            if (!clear) return;
            if (!isWar(GameData::Inst()->curZoneType)) clear->OnOpen(); // after a war, it opens at the end of the show
            clear->ShowStageClear(data->nDungeonID, data->nClearTime, data->nClearRank, data->RewardData);
            clear->ShowVictors(victors);
        };
        if (isForParty)
            Victory::Then(show);
        else if (isWar(game->curZoneType))
            show();
        else
            Victory::AfterWords(show);
    }
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_WAVE)
{
    if (const auto own = EntityMgr::instance()->_MyChar) own->DungeonReadyCheck();
    const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(data->nDungeonID);
    if (!zone) return 0;

    const auto areaName = window<InterAreaName>(NGType::AreaName);
    switch (static_cast<eZONETYPE>(zone->dwZoneType)) {
    case eZONETYPE::ZONETYPE_EXP_DUNGEON:
    case eZONETYPE::ZONETYPE_ENDLESS_DUNGEON:
    case eZONETYPE::ZONETYPE_PARTY_DEFENCE_DUNGEON: {
        const std::string text = StringMng::Format(TableHelper::GetString(18), data->nWaveCount);
        if (areaName && data->nWaveCount == 1)
            areaName->DelayStart(text, 1);
        else if (areaName)
            areaName->OnStart(text, 3);
        break;
    }
    case eZONETYPE::ZONETYPE_PARTY_OFFENCE_DUNGEON:
        if (areaName) areaName->OnStart(TableHelper::GetString(386), 3);
        if (const auto alarm = DungeonAlarm::Get()) alarm->SetCurrentWave(data->nWaveCount, zone->dw_WaveMax);
        break;
    default: openWay(data->nWaveCount); break;
    }
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_PLAY)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->UpdateDungeonPlay(data);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_RANK)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->SetGrade(data->nClearRank);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_TIMEOUT)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->TimeOut(data);
    if (const auto joystick = window<InterMainJoystick>(NGType::MainJoystick)) joystick->SetAuto(false);
    if (const auto own = EntityMgr::instance()->_MyChar)
        own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_WAVE_TIME)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->SetWaveTime(data->eTimeType, data->nTime);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_BOSS_COUNT)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->SetWaveMonster(data->nBossCount);
    return 0;
}

RECV(_PACKET_RESPONSE_TUTORIAL)
{
    takeTutorial(*data);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_INFO)
{
    const auto game = GameData::Inst();
    UpdateDungeonData(*game->_UserData, data->DungeonData);
    if (game->curZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON)
        if (const auto alarm = DungeonAlarm::Get()) alarm->SetDungeonInfo();
    if (const auto collection = shownWindow<InterDungeonCollection>(NGType::DungeonCollection))
        collection->UpdateData();
    else if (const auto endless = shownWindow<InterDungeonEndless>(NGType::DungeonEndless))
        endless->UpdateData();
    return 1;
}

RECV(_PACKET_BROADCAST_DUNGEON_EXIT)
{
    if (const auto own = EntityMgr::instance()->_MyChar) own->ExitDungeon({});
    return 1;
}

RECV(_PACKET_BROADCAST_DAMAGE_METER)
{
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) quests->UpdateQuickDamage(data->DamageMeter);
    return 0;
}

RECV(_PACKET_SEND_BOSS_DAMAGE_METER)
{
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest))
        quests->UpdateQuickDamageBoss(data->BossDamageMeter, data->MyBossDamageMeter);
    return 0;
}
