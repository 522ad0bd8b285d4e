#pragma once

// What the web API of the game server knows of guilds, which are called munpa there.

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <cstdint>
#include <string>
#include <vector>

/// Who waits to be let in does not count.
constexpr int32_t mostMunpaMembers = 30;

/// One of a list of guilds.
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
    int32_t jointype = 0; // 1: open to all. 0: its leaders decide
    DateTime registtime;
    int32_t membercount = 0;

    FIELDS(munpaid, munpaname, mark, notice, level, exp, point, gold, jointype, registtime, membercount)
};

struct MunpaSkill
{
    uint32_t munpaid = 0;
    int32_t group = 0;
    int32_t skillid = 0;
    int32_t upskillid = 0; // its next step
    int32_t level = 0;
    std::string szName;
    std::string iconName;
    int32_t nCost = 0;
    int32_t nPoint = 0; // what the guild pays for it
    int32_t nGold = 0;
    int32_t nReqLevel = 0; // of the guild
    bool bLearn = false;

    FIELDS(munpaid, group, skillid, upskillid, level, szName, iconName, nCost, nPoint, nGold, nReqLevel, bLearn)
};

/// The guild that the guild window shows.
struct LoadMunpa : Munpa
{
    int32_t attendcount = 0;
    int32_t ranking = 0;
    int32_t battlepoint = 0;
    std::vector<MunpaSkill> munpaskills;
    UserText munpamaster;
    std::string agitlevel; // of its manor; empty: it has none

    FIELDS(attendcount, ranking, battlepoint, munpaskills, munpamaster, agitlevel)
};

/// A member, or somebody who wants to be one.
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
    DateTime registtime; // when he came, or asked

    /// Who never plays.
    bool isVillager() const { return lasttime == DateTime(); }

    FIELDS(playerid, nickname, level, (wclass, "class"), gender, lasttime, online, munpagrade, donatepoint, donategold,
           attendtime, battlepower, rewardcount, registtime)
};

/// Why somebody goes from a guild. The last one is about who waits to be let in, and does nothing to a member; earlier
/// clients say one of the others then, too.
enum class MunpaDrop : int32_t { Leaves, Removed, NotLetIn };

/// What has happened in a guild. The text is the one of the number `type`.
struct MunpaLog
{
    uint32_t munpaid = 0;
    uint32_t playerid = 0;
    UserText nickname;
    int32_t type = 0;
    std::string value0, value1, value2, value3, value4;
    DateTime logtime;

    // Types that eMUNPA_LOG does not have:
    static constexpr int32_t SpentGold = 21030, SpentPoints = 21031, RemovedBy = 21032;

    FIELDS(munpaid, playerid, nickname, type, value0, value1, value2, value3, value4, logtime)
};

struct MunpaStorageLog
{
    uint32_t munpaid = 0;
    uint32_t playerid = 0;
    UserText nickname;
    int32_t type = 0;
    int32_t getstring = 0; // the text that says where it came from
    int32_t itemid = 0;
    int32_t count = 0;
    DateTime logtime;

    FIELDS(munpaid, playerid, nickname, type, getstring, itemid, count, logtime)
};
