#pragma once

// Zones and related tables.

#include "engine/DateTime.h"
#include "net/protocol/Enums.h"
#include "tables/rows/Row.h"

struct _ARENA_SCHEDULE;

/// A reward: the _TABLE_DUNGEON_REWARD row of the item (dwIndex), and the item count (dwValue).
struct _REWARD_INFO
{
    int32_t dwIndex = 0, dwValue = 0;
    FIELDS(dwIndex, dwValue)
};

/// Zones, such as fields, dungeons and arenas.
struct _TABLE_ZONE
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    eZONETYPE dwZoneType{};
    int32_t dwClearType = 0;
    Term szZonename; // name term; empty = no area name is shown
    // scene to load; also the name of the minimap image ("Images/{0}.png") and the map-info asset ("MapInfo_{0}")
    std::string szScene;
    // lighting asset under "_ExtraBundles/LightingSwitcher/{0}"; empty or "null" = none
    std::string szLightSwitcherPath;
    std::string szDungeonImg; // unused
    int32_t dwDungeonLevel = 0;
    int32_t dwDungeonStep = 0; // number of the tower floor, from 1 on
    int32_t dwForce = 0;       // unused
    std::string dwMineMap;     // unused
    int32_t dwScheduleId = 0;  // opening schedule row (_TABLE_SCHEDULE); 0 = always open
    // group of dungeons that share the daily limits: dwID of the easiest one; 0 = no group
    int32_t dw_Group = 0;
    // prerequisite: dungeon to enter first, or boss dungeon to win first on the same day; 0 = none
    int32_t dw_Condition = 0;
    int32_t dw_WaveMax = 0; // number of waves
    int32_t dw_WaveTime = 0;
    int32_t dwLevelMin = 0;
    int32_t dwLevelMax = 0;
    int32_t dwClearnumber = 0;      // daily limit of victories, or of gathered plants; 0 = no limit
    int32_t dwClearTicketType = 0;  // unused
    int32_t dwClearTicketCount = 0; // unused
    // time limit in seconds, for each visit or for each day, depending on dwZoneType; 0 = none
    int32_t dwPlayTime = 0;
    int32_t dwreset = 0;     // resets of the daily limit that a player can buy in a day for rubies
    int32_t dwresetCost = 0; // reset cost in rubies
    int32_t dwRevivalCost = 0;
    // rewards for a victory, unless dwClearTypereward1 replaces them; in faction and guild wars, only displayed
    Entries<_REWARD_INFO, 4> dungeon_reward;
    // additional rewards (see hasFirstVictory); in faction and guild wars, the second one is only for the winners
    Entries<_REWARD_INFO, 2> clear_reward;
    int32_t dwClearTypereward1 = 0; // rules and rewards for grades (_TABLE_CLEAR); 0 = no grades
    int32_t dwexp_bouns = 0;        // unused
    int32_t dwdrop_bouns = 0;       // unused
    Term szComment;
    std::string szPower;    // recommended power, displayed as stored
    float fCamRotateX = 0;  // camera pitch in the zone
    float fCamRotateY = 0;  // camera yaw in the zone (the minimap turns with it)
    float fCamDistance = 0; // unused
    // background music: one of the two, at random; if either is empty, the previous music continues
    std::string szBGM1;
    std::string szBGM2;
    // creatures displayed for the zone; in the boss window: the boss, and its scale in ten-thousandths
    Entries<int32_t, 4> dwMonsterIcon;
    int32_t dwMapSize_X = 0; // width of the zone in metres (x axis)
    int32_t dwMapSize_Y = 0; // depth of the zone in metres (z axis)
    // PvP: 0 = none; 1 = depending on the attack modes of the players; 2 = arena; 3 = faction war; 4 = guild war
    int32_t dwBattleModeType = 0;
    int32_t dwPartyType = 0;        // maximum number of party members; 0 = no goal for parties
    int32_t dwServerMsg = 0;        // unused
    int32_t dwMapView = 0;          // 1 = a click on the minimap opens the map
    int32_t dwreset02 = 0;          // resets of the daily limit that a player can buy in a day for diamonds
    int32_t dwresetCost02 = 0;      // reset cost in diamonds
    int32_t dwChannelViewCount = 0; // unused
    uint32_t dwClearPoint = 0;
    uint32_t dwBuff = 0; // unused

    std::string ZoneName() const { return szZonename.text(); }
    std::string Comment() const { return szComment.text(); }

    FIELDS(dwID, dwServiceStep, dwZoneType, dwClearType, szZonename, szScene, szLightSwitcherPath, szDungeonImg,
           dwDungeonLevel, dwDungeonStep, dwForce, dwMineMap, dwScheduleId, dw_Group, dw_Condition, dw_WaveMax,
           dw_WaveTime, dwLevelMin, dwLevelMax, dwClearnumber, dwClearTicketType, dwClearTicketCount, dwPlayTime,
           dwreset, dwresetCost, dwRevivalCost, dungeon_reward, clear_reward, dwClearTypereward1, dwexp_bouns,
           dwdrop_bouns, szComment, szPower, fCamRotateX, fCamRotateY, fCamDistance, szBGM1, szBGM2, dwMonsterIcon,
           dwMapSize_X, dwMapSize_Y, dwBattleModeType, dwPartyType, dwServerMsg, dwMapView, dwreset02, dwresetCost02,
           dwChannelViewCount, dwClearPoint, dwBuff)
};

/// Rules for grading a dungeon run: points for time and kills; required points and rewards for each of the six grades.
struct _TABLE_CLEAR
{
    int32_t dwID = 0;
    // time limits in seconds, and the points for each; only the highest points count
    int32_t dwTime1 = 0, dwTimePoint1 = 0;
    int32_t dwTime2 = 0, dwTimePoint2 = 0;
    int32_t dwTime3 = 0, dwTimePoint3 = 0;
    // kill counts, and the points for each; only the highest points count
    int32_t dwMon_Kill1 = 0, dwMon_KillPoint1 = 0;
    int32_t dwMon_Kill2 = 0, dwMon_KillPoint2 = 0;
    int32_t dwMon_Kill3 = 0, dwMon_KillPoint3 = 0;
    int32_t dwMon_Kill4 = 0, dwMon_KillPoint4 = 0;
    int32_t dwMon_Kill5 = 0, dwMon_KillPoint5 = 0;
    int32_t dwMon_Kill6 = 0, dwMon_KillPoint6 = 0;
    // first reward of each grade; the entry window shows only that of the lowest grade
    Entries<_REWARD_INFO, 6> reward;
    // minimum points of each grade, and its other rewards: rows of _TABLE_DUNGEON_REWARD, and their counts
    int32_t dwTotal1_point1 = 0, dwReward1_Id2 = 0, dwReward1_value2 = 0, dwReward1_Id3 = 0, dwReward1_value3 = 0,
            dwReward1_Id4 = 0, dwReward1_value4 = 0;
    int32_t dwTotal2_point1 = 0, dwReward2_Id2 = 0, dwReward2_value2 = 0, dwReward2_Id3 = 0, dwReward2_value3 = 0,
            dwReward2_Id4 = 0, dwReward2_value4 = 0;
    int32_t dwTotal3_point1 = 0, dwReward3_Id2 = 0, dwReward3_value2 = 0, dwReward3_Id3 = 0, dwReward3_value3 = 0,
            dwReward3_Id4 = 0, dwReward3_value4 = 0;
    int32_t dwTotal4_point1 = 0, dwReward4_Id2 = 0, dwReward4_value2 = 0, dwReward4_Id3 = 0, dwReward4_value3 = 0,
            dwReward4_Id4 = 0, dwReward4_value4 = 0;
    int32_t dwTotal5_point1 = 0, dwReward5_Id2 = 0, dwReward5_value2 = 0, dwReward5_Id3 = 0, dwReward5_value3 = 0,
            dwReward5_Id4 = 0, dwReward5_value4 = 0;
    int32_t dwTotal6_point1 = 0, dwReward6_Id2 = 0, dwReward6_value2 = 0, dwReward6_Id3 = 0, dwReward6_value3 = 0,
            dwReward6_Id4 = 0, dwReward6_value4 = 0;

    FIELDS(dwID, dwTime1, dwTimePoint1, dwTime2, dwTimePoint2, dwTime3, dwTimePoint3, dwMon_Kill1, dwMon_KillPoint1,
           dwMon_Kill2, dwMon_KillPoint2, dwMon_Kill3, dwMon_KillPoint3, dwMon_Kill4, dwMon_KillPoint4, dwMon_Kill5,
           dwMon_KillPoint5, dwMon_Kill6, dwMon_KillPoint6, reward, dwTotal1_point1, dwReward1_Id2, dwReward1_value2,
           dwReward1_Id3, dwReward1_value3, dwReward1_Id4, dwReward1_value4, dwTotal2_point1, dwReward2_Id2,
           dwReward2_value2, dwReward2_Id3, dwReward2_value3, dwReward2_Id4, dwReward2_value4, dwTotal3_point1,
           dwReward3_Id2, dwReward3_value2, dwReward3_Id3, dwReward3_value3, dwReward3_Id4, dwReward3_value4,
           dwTotal4_point1, dwReward4_Id2, dwReward4_value2, dwReward4_Id3, dwReward4_value3, dwReward4_Id4,
           dwReward4_value4, dwTotal5_point1, dwReward5_Id2, dwReward5_value2, dwReward5_Id3, dwReward5_value3,
           dwReward5_Id4, dwReward5_value4, dwTotal6_point1, dwReward6_Id2, dwReward6_value2, dwReward6_Id3,
           dwReward6_value3, dwReward6_Id4, dwReward6_value4)
    static constexpr ColumnName columnNames[] = {{"reward.#.dwIndex", "dwReward#_Id1"},
                                                 {"reward.#.dwValue", "dwReward#_value1"}};
};

/// Map pictures by chapter of the story.
struct _TABLE_OPENZONE
{
    uint32_t dwopen_zone = 0; // chapter (key)
    int32_t dwServiceStep = 0;
    std::string szui_map_img; // path of the map picture

    FIELDS(dwopen_zone, dwServiceStep, szui_map_img)
};

/// Trigger boxes on the ground of a zone, for warps and camera moves.
struct _TABLE_TRIGGER_EVENT
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwZoneNumber = 0;
    // trigger type: 1 warp (value = _TABLE_WARP_ZONE row), 2 camera move (value = _TABLE_TRIGGER_CAMTWEEN row)
    int32_t dwTrgEventType = 0;
    int32_t dwTrgEventValue = 0;      // row that the trigger activates
    float fBoxMinX = 0, fBoxMinZ = 0; // south-west corner of the box
    float fBoxMaxX = 0, fBoxMaxZ = 0; // north-east corner of the box

    FIELDS(dwID, dwServiceStep, dwZoneNumber, dwTrgEventType, dwTrgEventValue, fBoxMinX, fBoxMinZ, fBoxMaxX, fBoxMaxZ)
};

/// Camera move started by a trigger box.
struct _TABLE_TRIGGER_CAMTWEEN
{
    int32_t dwID = 0;
    std::string szCameraTween; // name of the camera move in _ExtraBundles/CameraTween.json

    FIELDS(dwID, szCameraTween)
};

/// Warps from one zone to another.
struct _TABLE_WARP_ZONE
{
    int32_t dwID = 0;
    // service step; route finding ignores warps above the current step
    int32_t dwServiceStep = 0;
    int32_t dwZoneNumber = 0;     // zone the warp stands in
    int32_t dwWarpZoneNumber = 0; // zone it leads to
    int32_t dwRadius = 0;
    float fCoordinateX = 0, fCoordinateY = 0, fCoordinateZ = 0;
    float fDirectX = 0, fDirectY = 0, fDirectZ = 0; // direction of the player on arrival; only z is used

    FIELDS(dwID, dwServiceStep, dwZoneNumber, dwWarpZoneNumber, dwRadius, fCoordinateX, fCoordinateY, fCoordinateZ,
           fDirectX, fDirectY, fDirectZ)
};

/// Fog by area of a zone. The red value of the zone's map-info image at the player's position identifies the area.
struct _TABLE_ENVIRONMENT
{
    int32_t dwID = 0;
    int32_t dwZoneNumber = 0;
    int32_t dwMapInfoR = 0;  // red value (1 to 255) of the map-info colour of the area
    int32_t dwFogColorR = 0; // fog colour red, 0 to 255
    int32_t dwFogColorG = 0; // fog colour green, 0 to 255
    int32_t dwFogColorB = 0; // fog colour blue, 0 to 255
    int32_t dwFogColorA = 0; // fog colour alpha, 0 to 255
    float fFogStart = 0;     // fog start distance
    float fFogEnd = 0;       // fog end distance
    float fLerpTime = 0;     // seconds over which the fog blends to these values

    FIELDS(dwID, dwZoneNumber, dwMapInfoR, dwFogColorR, dwFogColorG, dwFogColorB, dwFogColorA, fFogStart, fFogEnd,
           fLerpTime)
};

/// Opening days and hours of scheduled content.
struct _TABLE_SCHEDULE
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwzoneID = 0; // zone opened
    // other than 0: open on this day
    int32_t dwSunday = 0, dwMonday = 0, dwTuesday = 0, dwWednesday = 0, dwThursday = 0, dwFriday = 0, dwSaturday = 0;
    int32_t dwopentime = 0;     // opening time, hhmmss
    int32_t dwendtime = 0;      // closing time, hhmmss; 240000 = end of the day
    int32_t dwopendaytime1 = 0; // start of the fight in faction and guild wars, hhmmss
    int32_t dwendtime1 = 0;     // end of this fight, hhmmss
    int32_t dwopendaytime2 = 0; // start of the announcement of a faction war, or of the sign-up for a guild war, hhmmss
    int32_t dwendtime2 = 0;     // end of the guild war, as displayed in the guild window, hhmmss

    /// Whether the schedule is open now. If so, sets `remaintime` to the time until it closes.
    bool CheckEnable(TimeSpan& remaintime) const;
    bool CheckEnable() const;
    /// Whether the schedule is open at the server time `now`. False if its content belongs to a later service step (release
    /// stage) than `serviceStep`. If open, sets `remaintime` to the time until it closes.
    bool CheckEnable(DateTime now, int32_t serviceStep, TimeSpan& remaintime) const;
    /// Applies a schedule from the server. Do not call it on a row of the table, because these rows are shared.
    void SetSchedule(const _ARENA_SCHEDULE& scheduleData);

    FIELDS(dwID, dwServiceStep, dwzoneID, dwSunday, dwMonday, dwTuesday, dwWednesday, dwThursday, dwFriday, dwSaturday,
           dwopentime, dwendtime, dwopendaytime1, dwendtime1, dwopendaytime2, dwendtime2)
};

/// Dungeon reward items, one for each gender, faction and class.
struct _TABLE_DUNGEON_REWARD
{
    int32_t dwID = 0;
    Entries<int32_t, 24> dwClassDungeonItem; // item ids, in the order described for itemFor

    /// Returns the id of the reward item for the player's character; 0 if there is none.
    int32_t GetItemID() const;

    FIELDS(dwID, dwClassDungeonItem)
};

/// Categories of party goals, each with a list of goals.
struct _TABLE_PARTY_TARGET
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwPartytargetType = 0; // kind of goals: 1 = field bosses (_TABLE_ADVENT_MONSTER rows); other values = zones
    Term szPartyName;
    Entries<int32_t, 40> dwPartyLevel; // goals; the first 0 ends the list

    std::string PartyName() const { return szPartyName.text(); }

    FIELDS(dwID, dwServiceStep, dwPartytargetType, szPartyName, dwPartyLevel)
};

/// Unlock conditions of a window or feature.
struct _TABLE_CONTENT_LIMIT
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0; // minimum service step
    Term szTitle;
    Term szUIText;          // unused
    Term szErrorText;       // error term; for the level condition, {0} in the text is dwReqLevel
    int32_t dwReqLevel = 0; // required character level
    // quest that the player must have started (quest state other than 0); 0 = none
    int32_t dwReqQuest = 0;
    // 1 = only for characters without a guild, 2 = only for guild members, other values = no condition
    int32_t dwReqGuild = 0;

    std::string ErrorText() const { return szErrorText.text(); }

    FIELDS(dwID, dwServiceStep, szTitle, szUIText, szErrorText, dwReqLevel, dwReqQuest, dwReqGuild)
};
