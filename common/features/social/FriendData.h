#pragma once

// Friends and enemies of a player, as in the web API of the game server.

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>
#include <string>

struct BaseData
{
    uint32_t playerid = 0;

    virtual ~BaseData() = default;
    FIELDS(playerid)
};

struct FriendData : BaseData
{
    static constexpr uint8_t hasAsked = 0, isFriend = 1, wasAsked = 2; // values of `state`

    UserText nickname;
    uint8_t gender = 0, wclass = 0;
    int32_t level = 0;
    DateTime lasttime; // last time in the game
    uint8_t online = 0;
    uint8_t state = 0;
    DateTime registtime;
    DateTime gifttime;   // when the player last sent this friend a gift
    uint8_t gift = 0;    // 1: the player can send a gift now
    uint32_t mailid = 0; // gift from this friend, in the player's mail; 0: none

    /// Returns the time left until the player can send this friend another gift: one day after `gifttime`, by the server's
    /// clock. Negative after that.
    TimeSpan remainTime() const;

    FIELDS(nickname, gender, (wclass, "class"), level, lasttime, online, state, registtime, gifttime, gift, mailid)
};

struct EnemyData : FriendData
{
    UserText munpaname;
    int32_t battlepoint = 0;

    FIELDS(munpaname, battlepoint)
};

/// A guild that enemies of the player belong to or have applied to.
struct EnemyMunpaData : BaseData
{
    int32_t munpaid = 0, enemyid = 0, state = 0, count = 0;
    DateTime registtime;
    UserText munpaname, notice;
    std::string mark;
    int32_t level = 0, exp = 0, point = 0, gold = 0, jointype = 0, attendcount = 0, agit = 0;
    int32_t munpaversion = 0, agitversion = 0, rewardresetdate = 0, rewardresettime = 0, serial = 0;

    FIELDS(munpaid, enemyid, state, count, registtime, munpaname, mark, notice, level, exp, point, gold, jointype,
           attendcount, agit, munpaversion, agitversion, rewardresetdate, rewardresettime, serial)
};

/// A kill of which the player was the victim.
struct LogData
{
    uint32_t playerid = 0;
    UserText nickname, munpaname;
    DateTime registtime;

    FIELDS(playerid, nickname, munpaname, registtime)
};
