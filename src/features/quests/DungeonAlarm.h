#pragma once

#include "engine/Slots.h"
#include "features/quests/UIDungeonGrade.h"
#include "features/quests/UIDungeonOpenTimer.h"
#include "features/quests/UIDungeonTimer.h"
#include "features/quests/UIDungeonWaveInfo.h"

struct _DUNGEON_DATA;
struct _PACKET_BROADCAST_DUNGEON_PLAY;
struct _PACKET_BROADCAST_DUNGEON_TIMEOUT;
struct _TABLE_ZONE;

/// Status display beside the minimap for the current dungeon, for example its remaining time and monsters.
class DungeonAlarm : public Component
{
public:
    struct UIDungeonAlarm
    {
        Ref<GameObject> goAlarm;
        void SetActive(bool shows) const;
        FIELDS(goAlarm)
    };
    /// Display of how many herbs the player can still gather.
    struct UIDungeonCollectCount : UIDungeonAlarm
    {
        Ref<Label> labelCount;
        void SetCount(int32_t count) const;
        FIELDS(labelCount)
    };
    struct UIDungeonMonsterCounter : UIDungeonAlarm
    {
        Ref<Label> labelMonster;
        void SetMonster(int32_t count) const;
        FIELDS(labelMonster)
    };
    enum class eTYPE : int32_t {
        NONE,
        TIMER,
        COUNTER,
        GUILDTIMER,
        AGITTIMER,
        Faction,
        VIPTIMER,
        WAVEINFO,
        MONSTERCOUNTER,
        TIMERnCOUNTER,
        SCHEDULETIMER
    };

    Ref<UIDungeonTimer> uiDungeonTimer;
    UIDungeonCollectCount uiDungeonCollectCount;
    Ref<UIDungeonGrade> uiDungeonGrade;
    Ref<UIDungeonOpenTimer> uiDungeonOpenTimer;
    Ref<UIDungeonWaveInfo> uiDungeonWaveInfo;
    UIDungeonMonsterCounter uiDungeonMonsterCounter;

    /// Returns the instance that belongs to the minimap. Loads the minimap if necessary.
    static Ref<DungeonAlarm> Get();

    /// Shows the widgets for the zone that the player has entered.
    void SetDungeonInfo();
    void HideTimes();
    void SetGrade(int32_t grade);
    /// Updates the timer of a battle or of the guild manor. `playTime`: elapsed seconds of the battle; unused in the guild
    /// manor and in faction battles.
    void UpdateDungeonPlay(int32_t playTime);
    void UpdateDungeonPlay(const Held<_PACKET_BROADCAST_DUNGEON_PLAY>& packet);
    void TimeOut(const Held<_PACKET_BROADCAST_DUNGEON_TIMEOUT>& packet);
    /// Shows a dialog saying that the dungeon is completed, with a button for leaving it.
    void DungeonClear(int32_t zoneID);

    // ---- Waves of a fortress dungeon
    void SetWaveTime(eDUNGEON_TIME type, int32_t seconds) { uiDungeonWaveInfo->SetWaveTime(type, seconds); }
    void SetCurrentWave(int32_t wave, int32_t maxWave) { uiDungeonWaveInfo->SetCurrentWave(wave, maxWave); }
    void SetWaveMonster(int32_t count) { uiDungeonWaveInfo->SetWaveMonster(count); }

    LAYOUT_FIELDS(uiDungeonTimer, uiDungeonCollectCount, uiDungeonGrade, uiDungeonOpenTimer, uiDungeonWaveInfo,
                  uiDungeonMonsterCounter)

protected:
    void created() override { SetType(eTYPE::NONE); }
    void updated() override;

private:
    void SetType(eTYPE kind);
    /// Shows how much time the player has left in a dungeon, or how many herbs the player can still gather there. `used`:
    /// seconds or herbs used so far.
    void ShowProgress(const _TABLE_ZONE& zone, int32_t used);
    void ShowGuildDungeon(int32_t used);
    void Store(const _TABLE_ZONE& zone, const _PACKET_BROADCAST_DUNGEON_PLAY& packet);
    static void CheckEliteTime(int32_t left);

    Held<_DUNGEON_DATA> dungeonData;                // saved record of this dungeon; null before the first visit
    int32_t remainOpenTime = 0, remainPlayTime = 0; // of the guild dungeon, in seconds
    eTYPE type = eTYPE::NONE;
};
LAYOUT_COMPILED_ONCE(DungeonAlarm)
