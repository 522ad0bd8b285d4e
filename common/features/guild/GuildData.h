#pragma once

// Guild data, as in the web API of the game server, which calls guilds munpa.

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <cstdint>
#include <string>
#include <vector>

/// Maximum number of guild members, not counting applicants.
constexpr int32_t mostMunpaMembers = 30;

/// Summary of a guild, for example in search results.
struct Munpa
{
    uint32_t munpaid = 0;
    UserText munpaname;
    std::string mark; // see InterGuild::SetSprite
    UserText notice;
    int32_t level = 0;
    int32_t exp = 0;
    int32_t point = 0;
    int32_t gold = 0;
    int32_t jointype = 0; // 1: open to all; 0: requires approval
    DateTime registtime;
    int32_t membercount = 0;

    FIELDS(munpaid, munpaname, mark, notice, level, exp, point, gold, jointype, registtime, membercount)
};

struct MunpaSkill
{
    uint32_t munpaid = 0;
    int32_t group = 0;
    int32_t skillid = 0;
    int32_t upskillid = 0; // skill id of the next level
    int32_t level = 0;
    std::string szName;
    std::string iconName;
    int32_t nCost = 0;
    int32_t nPoint = 0; // price in guild points
    int32_t nGold = 0;
    int32_t nReqLevel = 0; // required guild level
    bool bLearn = false;

    FIELDS(munpaid, group, skillid, upskillid, level, szName, iconName, nCost, nPoint, nGold, nReqLevel, bLearn)
};

/// Details of a guild, such as its skills and ranking, as in the web API.
struct LoadMunpa : Munpa
{
    int32_t attendcount = 0;
    int32_t ranking = 0;
    int32_t battlepoint = 0;
    std::vector<MunpaSkill> munpaskills;
    UserText munpamaster;
    std::string agitlevel; // level of the guild's manor; empty: no manor

    FIELDS(attendcount, ranking, battlepoint, munpaskills, munpamaster, agitlevel)
};

/// A guild member or an applicant.
struct MunpaMember
{
    uint32_t playerid = 0;
    UserText nickname;
    int32_t level = 0;
    eCLASS wclass{};
    eGENDER gender{};
    DateTime lasttime;
    uint8_t online = 0;
    eMUNPAGRADE munpagrade{};
    int32_t donatepoint = 0;
    int32_t donategold = 0;
    DateTime attendtime;
    int32_t battlepower = 0;
    int32_t rewardcount = 0;
    DateTime registtime; // date of joining or of the application

    /// Whether the member is an NPC, which never signs in.
    bool isVillager() const { return lasttime == DateTime(); }

    FIELDS(playerid, nickname, level, (wclass, "class"), gender, lasttime, online, munpagrade, donatepoint, donategold,
           attendtime, battlepower, rewardcount, registtime)
};

/// Reason why a player leaves a guild's list of members or applicants. NotLetIn rejects or withdraws an application, and never
/// removes a member. Earlier clients send Leaves or Removed for applications, too.
enum class MunpaDrop : int32_t { Leaves, Removed, NotLetIn };

/// An entry of the guild's log. `type` is the number of its text.
struct MunpaLog
{
    uint32_t munpaid = 0;
    uint32_t playerid = 0;
    UserText nickname;
    int32_t type = 0;
    std::string value0, value1, value2, value3, value4;
    DateTime logtime;

    // Types that are missing in eMUNPA_LOG:
    static constexpr int32_t SpentGold = 21030, SpentPoints = 21031, RemovedBy = 21032;

    FIELDS(munpaid, playerid, nickname, type, value0, value1, value2, value3, value4, logtime)
};

struct MunpaStorageLog
{
    uint32_t munpaid = 0;
    uint32_t playerid = 0;
    UserText nickname;
    int32_t type = 0;
    int32_t getstring = 0; // text that names the item's origin
    int32_t itemid = 0;
    int32_t count = 0;
    DateTime logtime;

    FIELDS(munpaid, playerid, nickname, type, getstring, itemid, count, logtime)
};
