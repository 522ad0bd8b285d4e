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

/// How the dungeon goes that the player is in, beside the small map: its time, who is left in it, its waves, the grade so
/// far. It also leads out of one whose time is up.
class DungeonAlarm : public Component
{
public:
    struct UIDungeonAlarm
    {
        Ref<GameObject> goAlarm;
        void SetActive(bool shows) const;
        FIELDS(goAlarm)
    };
    /// How often the player can still gather.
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

    /// That of the small map, which is loaded for it.
    static Ref<DungeonAlarm> Get();

    /// The player has come into a zone.
    void SetDungeonInfo();
    void HideTimes();
    void SetGrade(int32_t grade);
    /// A second has passed: in the manor, or so many since a battle began.
    void UpdateDungeonPlay(int32_t playTime);
    void UpdateDungeonPlay(const Held<_PACKET_BROADCAST_DUNGEON_PLAY>& packet);
    void TimeOut(const Held<_PACKET_BROADCAST_DUNGEON_TIMEOUT>& packet);
    /// The giant has fallen.
    void DungeonClear(int32_t zoneID);

    // ---- Waves of a fort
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
    /// By the time or the pieces that the player has used up.
    void ShowProgress(const _TABLE_ZONE& zone, int32_t used);
    void ShowGuildDungeon(int32_t used);
    void Store(const _TABLE_ZONE& zone, const _PACKET_BROADCAST_DUNGEON_PLAY& packet);
    static void CheckEliteTime(int32_t left);

    Held<_DUNGEON_DATA> dungeonData;                // what the player has done here; none yet
    int32_t remainOpenTime = 0, remainPlayTime = 0; // of the guild's dungeon, in seconds
    eTYPE type = eTYPE::NONE;
};
LAYOUT_COMPILED_ONCE(DungeonAlarm)
