// Notifications about the current dungeon: waves, time and result.

#include "core/StringMng.h"
#include "engine/Scene.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonEndless.h"
#include "features/quests/InterStageClear.h"
#include "features/quests/InterStageClearGuild.h"
#include "features/quests/Victory.h"
#include "features/social/PartyManager.h"
#include "hud/InterAreaName.h"
#include "hud/InterMainJoystick.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/CompTriggerBeacon.h"
#include "world/EntityMgr.h"

namespace
{
/// Opens the barriers on the way to a wave of monsters. If the barrier directly before this wave was closed, marks it with a
/// beacon.
void openWay(int32_t wave)
{
    constexpr int32_t mostBarriers = 100; // limits invalid packets
    // Wave 4 opens barriers 3, 2 and 1, and only 3 can get the beacon; wave 1 opens none. Going
    // through the lower ones again also opens those whose own wave was not received. Above wave
    // 101 the loop starts at 100, so no barrier matches wave - 1 and no beacon is set.
    for (int32_t barrier = std::min(wave - 1, mostBarriers); barrier >= 1; --barrier) {
        const auto object = Scenes::findObject("Collider_" + std::to_string(barrier));
        if (!object) continue;
        object->setActive(false);
        if (barrier == wave - 1) CompTriggerBeacon::CreateBeacon(object); // on the ground; the barrier is inactive
    }
}
} // namespace

RECV(_PACKET_BROADCAST_DUNGEON_INFO)
{
    const auto game = GameData::Inst();
    // Has to come first: the alarm and the windows below are told to refresh without being handed
    // any data.
    UpdateDungeonData(*game->_UserData, data->DungeonData);
    if (game->curZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON)
        if (const auto alarm = DungeonAlarm::Get()) alarm->SetDungeonInfo();
    // At most one of the two windows is refreshed; the collection goes first.
    if (const auto collection = shownWindow<InterDungeonCollection>(NGType::DungeonCollection))
        collection->UpdateData();
    else if (const auto endless = shownWindow<InterDungeonEndless>(NGType::DungeonEndless))
        endless->UpdateData();
    return 1;
}

RECV(_PACKET_BROADCAST_DUNGEON_PLAY)
{
    // Nothing is stored here, so without an alarm the packet has no effect. The same holds for the
    // handlers of wave time, boss count and rank below.
    if (const auto alarm = DungeonAlarm::Get()) alarm->UpdateDungeonPlay(data);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_WAVE)
{
    // Done before the zone is looked up, so it also happens for an unknown dungeon id.
    if (const auto own = EntityMgr::instance()->_MyChar) own->DungeonReadyCheck();
    const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(data->nDungeonID);
    if (!zone) return 0;

    const auto areaName = window<InterAreaName>(NGType::AreaName);
    switch (static_cast<eZONETYPE>(zone->dwZoneType)) {
    case eZONETYPE::ZONETYPE_EXP_DUNGEON:
    case eZONETYPE::ZONETYPE_ENDLESS_DUNGEON:
    case eZONETYPE::ZONETYPE_PARTY_DEFENCE_DUNGEON: {
        const std::string text = StringMng::Format(TableHelper::GetString(18), data->nWaveCount);
        // Wave 1 is announced through DelayStart, wave 2 and later ones through OnStart.
        if (areaName && data->nWaveCount == 1)
            areaName->DelayStart(text, 1);
        else if (areaName)
            areaName->OnStart(text, 3);
        break;
    }
    case eZONETYPE::ZONETYPE_PARTY_OFFENCE_DUNGEON:
        // This text carries no wave number; the alarm gets it instead, together with the zone's
        // greatest wave.
        if (areaName) areaName->OnStart(TableHelper::GetString(386), 3);
        if (const auto alarm = DungeonAlarm::Get()) alarm->SetCurrentWave(data->nWaveCount, zone->dw_WaveMax);
        break;
    // Zone types not named above have their waves behind barriers, so the number is used to open
    // the way and no text appears.
    default: openWay(data->nWaveCount); break;
    }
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

RECV(_PACKET_BROADCAST_DUNGEON_RANK)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->SetGrade(data->nClearRank);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_TIMEOUT)
{
    if (const auto alarm = DungeonAlarm::Get()) alarm->TimeOut(data);
    // Ends auto play as well as the character's current behaviour, so that neither goes on after
    // the time is up.
    if (const auto joystick = window<InterMainJoystick>(NGType::MainJoystick)) joystick->SetAuto(false);
    if (const auto own = EntityMgr::instance()->_MyChar)
        own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    return 0;
}

RECV(_PACKET_BROADCAST_DUNGEON_CLEAR)
{
    const auto game = GameData::Inst();
    UpdateDungeonData(*game->_UserData, data->DungeonData);
    if (game->curZoneType == eZONETYPE::ZONETYPE_MUNPA_DUNGEON) {
        // The lambda holds its own copy of data, so it does not depend on this handler's variables
        // when it runs.
        Victory::Then([data] {
            if (const auto clear = window<InterStageClearGuild>(NGType::StageClearGuild))
                clear->ShowStageClear(data->nDungeonID, data->nClearTime);
        });
    } else if (game->curZoneType == eZONETYPE::ZONETYPE_SKULL_DUNGEON) {
        // This zone type has no result window; the alarm takes the result.
        if (const auto alarm = DungeonAlarm::Get()) alarm->DungeonClear(data->nDungeonID);
    } else {
        const bool isForParty = isForParties(game->curZoneType);
        // The names are gathered now, when the lambda is made, and not when the window appears.
        // Members who leave in between are therefore still listed. Outside party zones the text is
        // empty.
        const Action show = [data, victors = isForParty ? PartyManager::instance()->NamesHere() : ""] {
            const auto clear = window<InterStageClear>(NGType::StageClear);
            if (!clear) return;
            if (!isWar(GameData::Inst()->curZoneType)) clear->OnOpen(); // after a war, the camera sequence opens it
            clear->ShowStageClear(data->nDungeonID, data->nClearTime, data->nClearRank, data->RewardData);
            clear->ShowVictors(victors);
        };
        // Decides when the result appears. Parties are tested first, so a zone type that counted
        // as both party and war would take the party's way. A war calls show directly, because its
        // window is filled here but opened elsewhere.
        if (isForParty)
            Victory::Then(show);
        else if (isWar(game->curZoneType))
            show();
        else
            Victory::AfterWords(show);
    }
    return 0;
}

RECV(_PACKET_BROADCAST_FIELD_CLEAR) { return 0; }

RECV(_PACKET_BROADCAST_DUNGEON_EXIT)
{
    if (const auto own = EntityMgr::instance()->_MyChar) own->ExitDungeon({});
    return 1;
}
