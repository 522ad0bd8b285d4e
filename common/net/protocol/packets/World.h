/*
 * Defines the messages that tell clients what happens in a zone: creatures appearing, moving,
 * fighting and dying, rewards, dungeon and arena progress, auras, chat and boss announcements.
 * Nearly all are one-way broadcasts, and none has a return code. As a rule a creature is
 * introduced by an add message, and later messages refer to it by ID alone. Each struct sets nID
 * from its own constant, and FIELDS repeats the members in order, so both must be kept in step.
 * Several arrays take their length from an enum total, which ties the layout to that enum.
 */
#pragma once

// Events in a zone. Creatures are identified by their sequence id, which is their entity id in the zone.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- Creatures and players -------------------------------------------------------------------------------

constexpr int32_t _PACKET_BROADCAST_CREATURE_ADD_ID = 30001;
struct _PACKET_BROADCAST_CREATURE_ADD
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_ADD_ID;
    // Value-initialised, so a packet that does not set the type holds the enum's zero value and
    // not an indeterminate one.
    Vantor::Enum::eCREATURETYPE eCreatureType{};
    int32_t nSequenceID = 0;
    // The add message gives the position but no points. Health and similar values have to come
    // from another message, such as the creature update, which carries the full nPoint array.
    _MOVE Move;

    FIELDS(nID, eCreatureType, nSequenceID, Move)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_REMOVE_ID = 30002;
// Repeats the creature type beside the ID, so a receiver can pick the right collection without
// looking the creature up first.
struct _PACKET_BROADCAST_CREATURE_REMOVE
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_REMOVE_ID;
    Vantor::Enum::eCREATURETYPE eCreatureType{};
    int32_t nSequenceID = 0;

    FIELDS(nID, eCreatureType, nSequenceID)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_UPDATE_ID = 30003;
struct _PACKET_BROADCAST_CREATURE_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_UPDATE_ID;
    Vantor::Enum::eCREATURETYPE eCreatureType{};
    int32_t nSequenceID = 0;
    _MOVE Move;
    // Indexed by ePOINT and always sent whole. There is no mark for which entries changed, so a
    // sender must fill them all; an entry left at 0 looks like a real 0.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, eCreatureType, nSequenceID, Move, nPoint)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_MOVE_ID = 30004;
// Leaves out the creature type that the update message has. A receiver that needs the type must
// already know the creature from an earlier message.
struct _PACKET_BROADCAST_CREATURE_MOVE
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_MOVE_ID;
    int32_t nSequenceID = 0;
    _MOVE Move;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nSequenceID, Move, nPoint)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_ATTACK_ID = 30005;
struct _PACKET_BROADCAST_CREATURE_ATTACK
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_ATTACK_ID;
    // Three different numbers stand close together: nAttackKey, nAttackID and nSkillID. nAttackID
    // is the one paired with a target or a dead creature in the other combat messages, so it
    // belongs to the creature that attacks and not to the skill.
    int32_t nAttackKey = 0;
    int32_t nAttackID = 0;
    int32_t nTargetID = 0;
    int32_t nSkillID = 0;
    int32_t nType = 0;
    int32_t nMP = 0;
    int32_t nAnimation = 0;

    FIELDS(nID, nAttackKey, nAttackID, nTargetID, nSkillID, nType, nMP, nAnimation)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_DIE_ID = 30006;
struct _PACKET_BROADCAST_CREATURE_DIE
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_DIE_ID;
    int32_t nAttackID = 0;
    int32_t nDeadID = 0;
    // The two names are not marked as belonging to the attacker or to the dead creature. The
    // faction version of this message has separate names for both sides.
    FixedUserText<25> szNickName;
    FixedUserText<25> szMunpaName;

    FIELDS(nID, nAttackID, nDeadID, szNickName, szMunpaName)
};

constexpr int32_t _PACKET_BROADCAST_PLAYER_LEVEL_ID = 30007;
struct _PACKET_BROADCAST_PLAYER_LEVEL
{
    int32_t nID = _PACKET_BROADCAST_PLAYER_LEVEL_ID;
    int32_t nCreatureID = 0;
    int32_t nLevel = 0;
    // The whole ability array comes with the new level, so a client can replace its values in one
    // step instead of working out the increase.
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    int32_t nSkillPoint = 0;

    FIELDS(nID, nCreatureID, nLevel, fAbility, nSkillPoint)
};

constexpr int32_t _PACKET_BROADCAST_PLAYER_REWARD_ID = 30008;
struct _PACKET_BROADCAST_PLAYER_REWARD
{
    int32_t nID = _PACKET_BROADCAST_PLAYER_REWARD_ID;
    // 64 bits wide, unlike nExp in _PACKET_BROADCAST_PLAYER_EXP. A value such as 3,000,000,000
    // fits here but exceeds the 2,147,483,647 limit of an int32_t, so copying between the two can
    // lose data. On common platforms it is also aligned to 8 bytes, which leaves 4 bytes of
    // padding after nID, so sizeof is larger than the sum of the fields.
    int64_t nExp = 0;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    int32_t nCash = 0;
    int32_t nSocialPoint = 0;
    int32_t nSkillPoint = 0;
    int32_t nMunpaPoint = 0;
    _REWARD_DATA RewardData;
    // One counter for each eQUESTCOUNT value, so its length changes with that enum just as nPoint
    // does with ePOINT.
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};
    int32_t nTargetID = 0;

    FIELDS(nID, nExp, nGold, nRuby, nCash, nSocialPoint, nSkillPoint, nMunpaPoint, RewardData, nQuestCount, nTargetID)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_HEAL_ID = 30009;
struct _PACKET_BROADCAST_CREATURE_HEAL
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_HEAL_ID;
    int32_t nCreatureID = 0;
    // Says which kind of point was healed and nHeal says by how much, while nPoint holds the whole
    // set. A client can show the single amount and take its stored values from the array.
    ePOINT ePoint{};
    int32_t nHeal = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nCreatureID, ePoint, nHeal, nPoint)
};

constexpr int32_t _PACKET_BROADCAST_PET_UPDATE_ID = 30010;
struct _PACKET_BROADCAST_PET_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_PET_UPDATE_ID;
    _PET_DATA PetData;

    FIELDS(nID, PetData)
};

constexpr int32_t _PACKET_BROADCAST_FIELD_CLEAR_ID = 30011;
struct _PACKET_BROADCAST_FIELD_CLEAR
{
    int32_t nID = _PACKET_BROADCAST_FIELD_CLEAR_ID;
    int32_t nFieldID = 0;

    FIELDS(nID, nFieldID)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_CLEAR_ID = 30012;
struct _PACKET_BROADCAST_DUNGEON_CLEAR
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_CLEAR_ID;
    int32_t nDungeonID = 0;
    // Time comes before kills here, but in _PACKET_BROADCAST_DUNGEON_RANK kills come before time.
    // Both are int32_t, so code copied from one packet to the other must go by member name.
    int32_t nClearTime = 0;
    int32_t nKillCount = 0;
    int32_t nClearRank = 0;
    _REWARD_DATA RewardData;
    // Room for 500 dungeon records. The timeout and dungeon info messages use the same type and
    // size, so one routine can refresh the list from all three, and a change of the size has to be
    // made in each.
    Slots<_DUNGEON_DATA, 500> DungeonData;

    FIELDS(nID, nDungeonID, nClearTime, nKillCount, nClearRank, RewardData, DungeonData)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_WAVE_ID = 30013;
struct _PACKET_BROADCAST_DUNGEON_WAVE
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_WAVE_ID;
    int32_t nDungeonID = 0;
    int32_t nWaveCount = 0;

    FIELDS(nID, nDungeonID, nWaveCount)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_TARGET_ID = 30014;
// Reports a change of target without an attack, so it carries the two IDs and no skill or points.
struct _PACKET_BROADCAST_CREATURE_TARGET
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_TARGET_ID;
    int32_t nAttackID = 0;
    int32_t nTargetID = 0;

    FIELDS(nID, nAttackID, nTargetID)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_COLLECT_ID = 30015;
struct _PACKET_BROADCAST_CREATURE_COLLECT
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_COLLECT_ID;
    int32_t nPlayerID = 0;
    int32_t nTargetID = 0;

    FIELDS(nID, nPlayerID, nTargetID)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_PLAY_ID = 30016;
// Running counters for a dungeon in progress. It has no reward or rank, which come with the clear
// and rank messages.
struct _PACKET_BROADCAST_DUNGEON_PLAY
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_PLAY_ID;
    int32_t nDungeonID = 0;
    int32_t nPlayTime = 0;
    int32_t nClearCount = 0;
    int32_t nNPCCount = 0;

    FIELDS(nID, nDungeonID, nPlayTime, nClearCount, nNPCCount)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_CASTING_ID = 30017;
// Has the attacker, target, skill and type of the attack message, but neither nAttackKey nor nMP.
// Code that needs those values has to wait for the attack itself.
struct _PACKET_BROADCAST_CREATURE_CASTING
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_CASTING_ID;
    int32_t nAttackID = 0;
    int32_t nTargetID = 0;
    int32_t nSkillID = 0;
    int32_t nType = 0;

    FIELDS(nID, nAttackID, nTargetID, nSkillID, nType)
};

constexpr int32_t _PACKET_BROADCAST_UPDATE_AURA_ID = 30018;
struct _PACKET_BROADCAST_UPDATE_AURA
{
    int32_t nID = _PACKET_BROADCAST_UPDATE_AURA_ID;
    // A block of 100 auras with no creature ID beside it, whereas the add and delete messages name
    // the creature and carry a single aura.
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, AuraData)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_RANK_ID = 30019;
struct _PACKET_BROADCAST_DUNGEON_RANK
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_RANK_ID;
    int32_t nDungeonID = 0;
    int32_t nKillCount = 0;
    int32_t nPlayTime = 0;
    int32_t nClearRank = 0;

    FIELDS(nID, nDungeonID, nKillCount, nPlayTime, nClearRank)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_TIMEOUT_ID = 30020;
struct _PACKET_BROADCAST_DUNGEON_TIMEOUT
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_TIMEOUT_ID;
    int32_t nDungeonID = 0;
    Slots<_DUNGEON_DATA, 500> DungeonData;

    FIELDS(nID, nDungeonID, DungeonData)
};

constexpr int32_t _PACKET_BROADCAST_ADD_AURA_ID = 30021;
struct _PACKET_BROADCAST_ADD_AURA
{
    int32_t nID = _PACKET_BROADCAST_ADD_AURA_ID;
    int32_t nSequenceID = 0;
    _AURA_DATA AuraData;

    FIELDS(nID, nSequenceID, AuraData)
};

constexpr int32_t _PACKET_BROADCAST_DEL_AURA_ID = 30022;
// Carries the full aura record and not just an ID, so its members match the add message exactly.
// Only nID separates adding from removing.
struct _PACKET_BROADCAST_DEL_AURA
{
    int32_t nID = _PACKET_BROADCAST_DEL_AURA_ID;
    int32_t nSequenceID = 0;
    _AURA_DATA AuraData;

    FIELDS(nID, nSequenceID, AuraData)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_EXIT_ID = 30023;
// The arrival of the message is the whole information. The guild hall and arena exit messages work
// the same way, with no payload to say which place is meant.
struct _PACKET_BROADCAST_DUNGEON_EXIT
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_EXIT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_BROADCAST_AGIT_EXIT_ID = 30024;
struct _PACKET_BROADCAST_AGIT_EXIT
{
    int32_t nID = _PACKET_BROADCAST_AGIT_EXIT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_BROADCAST_MUNPA_AGIT_FIRE_ID = 30025;
struct _PACKET_BROADCAST_MUNPA_AGIT_FIRE
{
    int32_t nID = _PACKET_BROADCAST_MUNPA_AGIT_FIRE_ID;
    // An integer used as a switch. The default of 0 means a sender has to set it explicitly to
    // report the fire as lit.
    int32_t nOnOff = 0;

    FIELDS(nID, nOnOff)
};

constexpr int32_t _PACKET_BROADCAST_MUNPA_AGIT_SYMBOL_ID = 30026;
struct _PACKET_BROADCAST_MUNPA_AGIT_SYMBOL
{
    int32_t nID = _PACKET_BROADCAST_MUNPA_AGIT_SYMBOL_ID;
    int32_t nLevel = 0;

    FIELDS(nID, nLevel)
};

constexpr int32_t _PACKET_BROADCAST_PLAYER_EXP_ID = 30027;
struct _PACKET_BROADCAST_PLAYER_EXP
{
    int32_t nID = _PACKET_BROADCAST_PLAYER_EXP_ID;
    // 32 bits wide, while the total in llExp has 64. Taking the total from the server avoids drift
    // that could build up if a client added the amounts itself.
    int32_t nExp = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    int64_t llExp = 0; // total experience

    FIELDS(nID, nExp, nPoint, llExp)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM_ID = 30028;
// The ordinary death message with two kill counters placed before the names. It needs an ID of its
// own because the added members change the layout.
struct _PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM_ID;
    int32_t nAttackID = 0;
    int32_t nDeadID = 0;
    // Both counters are sent with each death, so a client can overwrite its score and does not
    // have to count deaths itself.
    int32_t nAKillCount = 0;
    int32_t nBKillCount = 0;
    FixedUserText<25> szNickName;
    FixedUserText<25> szMunpaName;

    FIELDS(nID, nAttackID, nDeadID, nAKillCount, nBKillCount, szNickName, szMunpaName)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_EXIT_ID = 30029;
struct _PACKET_BROADCAST_ARENA_EXIT
{
    int32_t nID = _PACKET_BROADCAST_ARENA_EXIT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_TIMEOUT_ID = 30030;
struct _PACKET_BROADCAST_ARENA_TIMEOUT
{
    int32_t nID = _PACKET_BROADCAST_ARENA_TIMEOUT_ID;
    int32_t nArenaID = 0;

    FIELDS(nID, nArenaID)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_NPC_DIE_ID = 30031;
// Names the NPC that died and a faction, but no attacker. A client cannot tell from this message
// who made the kill.
struct _PACKET_BROADCAST_ARENA_NPC_DIE
{
    int32_t nID = _PACKET_BROADCAST_ARENA_NPC_DIE_ID;
    int32_t nNPCID = 0;
    int32_t nFaction = 0;

    FIELDS(nID, nNPCID, nFaction)
};

constexpr int32_t _PACKET_BROADCAST_CREATURE_DIE_FACTION_ID = 30032;
// Gives ID, faction and name for both sides, each with the attacker first. The fallen creature is
// nVictimID here and nDeadID in the other two death messages, so shared code has to map the names.
struct _PACKET_BROADCAST_CREATURE_DIE_FACTION
{
    int32_t nID = _PACKET_BROADCAST_CREATURE_DIE_FACTION_ID;
    int32_t nZoneType = 0;
    int32_t nAttackID = 0;
    int32_t nVictimID = 0;
    int32_t nAttackFaction = 0;
    int32_t nVictimFaction = 0;
    FixedUserText<25> szAttackName;
    FixedUserText<25> szVictimName;

    FIELDS(nID, nZoneType, nAttackID, nVictimID, nAttackFaction, nVictimFaction, szAttackName, szVictimName)
};

constexpr int32_t _PACKET_BROADCAST_PLAYER_ABILITY_ID = 30033;
// Has no creature ID, so a client has to apply the values to its own player. The level message
// carries the same array together with an ID.
struct _PACKET_BROADCAST_PLAYER_ABILITY
{
    int32_t nID = _PACKET_BROADCAST_PLAYER_ABILITY_ID;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};

    FIELDS(nID, fAbility)
};

constexpr int32_t _PACKET_BROADCAST_SALE_SHOP_ID = 30034;
struct _PACKET_BROADCAST_SALE_SHOP
{
    int32_t nID = _PACKET_BROADCAST_SALE_SHOP_ID;
    _SALE_SHOP_INFO SaleShopInfo;

    FIELDS(nID, SaleShopInfo)
};

constexpr int32_t _PACKET_BROADCAST_DUNGEON_INFO_ID = 30035;
struct _PACKET_BROADCAST_DUNGEON_INFO
{
    int32_t nID = _PACKET_BROADCAST_DUNGEON_INFO_ID;
    Slots<_DUNGEON_DATA, 500> DungeonData;

    FIELDS(nID, DungeonData)
};

// ---- Chat and announcements ------------------------------------------------------------------------------

constexpr int32_t _PACKET_BROADCAST_PLAYER_CHAT_ID = 39001;
struct _PACKET_BROADCAST_PLAYER_CHAT
{
    int32_t nID = _PACKET_BROADCAST_PLAYER_CHAT_ID;
    eCHATTYPE eChatType{};
    // The sender's ID, class and name are all included, so a line of chat can be shown even when
    // the sender is not among the creatures the client knows.
    int32_t nSenderID = 0;
    eCLASS eClass{};
    FixedUserText<25> szNickName;
    FixedText<1025> szMessage; // may contain links; the server removes markup from the text of players

    FIELDS(nID, eChatType, nSenderID, eClass, szNickName, szMessage)
};

constexpr int32_t _PACKET_BROADCAST_APPEAR_BUTCHER_ID = 39002;
struct _PACKET_BROADCAST_APPEAR_BUTCHER
{
    int32_t nID = _PACKET_BROADCAST_APPEAR_BUTCHER_ID;
    int32_t nType = 0;
    int32_t nAlramType = 0;
    int32_t nButcherPlayerID = 0;
    // A single number here and in _PACKET_BROADCAST_BUTCHER_POINT, unlike the arrays of the same
    // name in other messages, so it must not be indexed by ePOINT.
    int32_t nPoint = 0;
    FixedUserText<25> szNickName;

    FIELDS(nID, nType, nAlramType, nButcherPlayerID, nPoint, szNickName)
};

constexpr int32_t _PACKET_BROADCAST_BUTCHER_POINT_ID = 39003;
// A shorter follow-up to the appearance message: just the player and the points, without the name.
struct _PACKET_BROADCAST_BUTCHER_POINT
{
    int32_t nID = _PACKET_BROADCAST_BUTCHER_POINT_ID;
    int32_t nPlayerID = 0;
    int32_t nPoint = 0;

    FIELDS(nID, nPlayerID, nPoint)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE_ID = 39005;
struct _PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE_ID;
    // Unsigned, as in the guild arena requests, while nPlayerID in the butcher message is signed.
    // Convert deliberately when comparing them.
    uint32_t dwPlayerID = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, dwPlayerID, nPoint)
};

constexpr int32_t _PACKET_REQUEST_ZONE_BUTCHER_ID = 39006; // without a reply
struct _PACKET_REQUEST_ZONE_BUTCHER
{
    int32_t nID = _PACKET_REQUEST_ZONE_BUTCHER_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_SEND_USER_POINT_UPDATE_ID = 39007; // unused
struct _PACKET_SEND_USER_POINT_UPDATE
{
    int32_t nID = _PACKET_SEND_USER_POINT_UPDATE_ID;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nPoint)
};

constexpr int32_t _PACKET_BROADCAST_APPEAR_FIELD_BOSS_ID = 39101;
struct _PACKET_BROADCAST_APPEAR_FIELD_BOSS
{
    int32_t nID = _PACKET_BROADCAST_APPEAR_FIELD_BOSS_ID;
    int32_t nBossID = 0;
    // Sent as a remaining time and not a point in time, so a client counts down from the moment it
    // arrives and needs no clock shared with the server.
    int32_t nRemainTime = 0;

    FIELDS(nID, nBossID, nRemainTime)
};

constexpr int32_t _PACKET_BROADCAST_DAMAGE_METER_ID = 39102;
struct _PACKET_BROADCAST_DAMAGE_METER
{
    int32_t nID = _PACKET_BROADCAST_DAMAGE_METER_ID;
    // Ten records with no count, so a list with fewer entries still arrives as ten and the rest
    // keep their default contents.
    std::array<_DAMAGE_METER, 10> DamageMeter;

    FIELDS(nID, DamageMeter)
};

constexpr int32_t _PACKET_SEND_BOSS_DAMAGE_METER_ID = 391023;
struct _PACKET_SEND_BOSS_DAMAGE_METER
{
    int32_t nID = _PACKET_SEND_BOSS_DAMAGE_METER_ID;
    // Kept outside the ten-entry list, so the receiving player's own result has a place whether or
    // not it is among those ten. If it is, the same result can appear twice.
    _BOSS_DAMAGE_DATA MyBossDamageMeter;
    std::array<_BOSS_DAMAGE_DATA, 10> BossDamageMeter;

    FIELDS(nID, MyBossDamageMeter, BossDamageMeter)
};
