/*
 * Defines the messages a player's session runs on, from login through zones, channels and
 * character data to movement, fighting and teleports. A reply mostly has the id after its request,
 * but the nickname colour change breaks that rule and some actions get no reply at all. Characters
 * in a zone are addressed by nSequenceID, which the login response hands out, while dwPlayerID
 * identifies the player at login. The login response also returns the token for the next login, so
 * the two login messages form a chain across sessions. Most responses put nReturnCode second,
 * though the ability and teleport responses do not.
 */
#pragma once

// Login, zones and channels, the character's information, name and battle mode, and its actions in a zone.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- Login -----------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_LOGIN_ID = 10001;
// Identifies the player by dwPlayerID, since no zone entity exists yet; nSequenceID is first
// learned from the response.
struct _PACKET_REQUEST_LOGIN
{
    int32_t nID = _PACKET_REQUEST_LOGIN_ID;
    uint32_t dwPlayerID = 0;
    FixedText<1024> szDevice; // the device's unique id
    int32_t nGameState = 0;
    // Takes the token from the szOTP of the previous login response. Both fields have size 255, so
    // the text fits unchanged; resize them together.
    FixedText<255> szOTP; // one-time login token

    FIELDS(nID, dwPlayerID, szDevice, nGameState, szOTP)
};

constexpr int32_t _PACKET_RESPONSE_LOGIN_ID = 10002;
// Delivers the whole starting state in one message. The client has to keep two values beyond the
// data it shows: nSequenceID, to recognise its own character in zone messages, and szOTP, to log
// in again.
struct _PACKET_RESPONSE_LOGIN
{
    int32_t nID = _PACKET_RESPONSE_LOGIN_ID;
    int32_t nReturnCode = 0;
    int32_t nSequenceID = 0; // entity id of the player's character in the zone
    _USER_DATA UserData;
    // There is no flag for having no party, so that case must be read from the content of the
    // record; the same holds for PartyArenaInfo.
    _PARTY PartyInfo;
    _PARTY_ARENA PartyArenaInfo;
    // Lets the client work out how far its own clock is from the server's.
    _DATETIME ServerTime;
    FixedText<255> szOTP; // token for the next login
    int32_t nEventControl = 0;

    FIELDS(nID, nReturnCode, nSequenceID, UserData, PartyInfo, PartyArenaInfo, ServerTime, szOTP, nEventControl)
};

constexpr int32_t _PACKET_REQUEST_LOGOUT_ID = 10101;
struct _PACKET_REQUEST_LOGOUT
{
    int32_t nID = _PACKET_REQUEST_LOGOUT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_LOGOUT_ID = 10102;
struct _PACKET_RESPONSE_LOGOUT
{
    int32_t nID = _PACKET_RESPONSE_LOGOUT_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

// ---- Zones and characters --------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_CHANGE_ZONE_ID = 10003;
struct _PACKET_REQUEST_CHANGE_ZONE
{
    int32_t nID = _PACKET_REQUEST_CHANGE_ZONE_ID;
    int32_t nZoneID = 0;

    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_CHANGE_ZONE_ID = 10004;
// Gives the position but not the zone, so the client has to remember the zone it asked for. 10006
// is the reverse: zone and channel without a position.
struct _PACKET_RESPONSE_CHANGE_ZONE
{
    int32_t nID = _PACKET_RESPONSE_CHANGE_ZONE_ID;
    int32_t nReturnCode = 0;
    _POS Pos;

    FIELDS(nID, nReturnCode, Pos)
};

constexpr int32_t _PACKET_REQUEST_JOIN_ZONE_ID = 10005;
struct _PACKET_REQUEST_JOIN_ZONE
{
    int32_t nID = _PACKET_REQUEST_JOIN_ZONE_ID;
    int32_t nZoneID = 0;

    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_JOIN_ZONE_ID = 10006;
struct _PACKET_RESPONSE_JOIN_ZONE
{
    int32_t nID = _PACKET_RESPONSE_JOIN_ZONE_ID;
    int32_t nReturnCode = 0;
    int32_t nZoneID = 0;
    int32_t nChannelID = 0;

    FIELDS(nID, nReturnCode, nZoneID, nChannelID)
};

constexpr int32_t _PACKET_REQUEST_PC_INFO_ID = 10007;
// Asks by entity id, not by dwPlayerID. The NPC request has the same layout, so the caller must
// know which kind of creature the id belongs to before choosing between 10007 and 10009.
struct _PACKET_REQUEST_PC_INFO
{
    int32_t nID = _PACKET_REQUEST_PC_INFO_ID;
    int32_t nSequenceID = 0;

    FIELDS(nID, nSequenceID)
};

constexpr int32_t _PACKET_RESPONSE_PC_INFO_ID = 10008;
struct _PACKET_RESPONSE_PC_INFO
{
    int32_t nID = _PACKET_RESPONSE_PC_INFO_ID;
    int32_t nReturnCode = 0;
    _CREATURE_PC CreaturePC;

    FIELDS(nID, nReturnCode, CreaturePC)
};

constexpr int32_t _PACKET_REQUEST_NPC_INFO_ID = 10009;
struct _PACKET_REQUEST_NPC_INFO
{
    int32_t nID = _PACKET_REQUEST_NPC_INFO_ID;
    int32_t nSequenceID = 0;

    FIELDS(nID, nSequenceID)
};

constexpr int32_t _PACKET_RESPONSE_NPC_INFO_ID = 10010;
struct _PACKET_RESPONSE_NPC_INFO
{
    int32_t nID = _PACKET_RESPONSE_NPC_INFO_ID;
    int32_t nReturnCode = 0;
    _CREATURE_NPC CreatureNPC;

    FIELDS(nID, nReturnCode, CreatureNPC)
};

constexpr int32_t _PACKET_REQUEST_PLAYER_RESPAWN_ID = 10011;
struct _PACKET_REQUEST_PLAYER_RESPAWN
{
    int32_t nID = _PACKET_REQUEST_PLAYER_RESPAWN_ID;
    int32_t nType = 0;

    FIELDS(nID, nType)
};

constexpr int32_t _PACKET_RESPONSE_PLAYER_RESPAWN_ID = 10012;
// Position, gold, ruby and points come together, so one message brings all of them up to date
// after a respawn.
struct _PACKET_RESPONSE_PLAYER_RESPAWN
{
    int32_t nID = _PACKET_RESPONSE_PLAYER_RESPAWN_ID;
    int32_t nReturnCode = 0;
    int32_t nType = 0;
    _POS Pos;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    // Indexed by ePOINT. The unary plus makes the enumerator a plain number for the size, and the
    // braces zero the array when a reply sets no points.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nReturnCode, nType, Pos, nGold, nRuby, nPoint)
};

constexpr int32_t _PACKET_REQUEST_DUNGEON_INIT_ID = 10013;
struct _PACKET_REQUEST_DUNGEON_INIT
{
    int32_t nID = _PACKET_REQUEST_DUNGEON_INIT_ID;
    int32_t nDungeonID = 0;
    int32_t nType = 0;

    FIELDS(nID, nDungeonID, nType)
};

constexpr int32_t _PACKET_RESPONSE_DUNGEON_INIT_ID = 10014;
// The balances are not side by side: nRuby comes before the dungeon list, nMunpaGold and nCash
// after it. FIELDS keeps that order, so grouping them would change the message.
struct _PACKET_RESPONSE_DUNGEON_INIT
{
    int32_t nID = _PACKET_RESPONSE_DUNGEON_INIT_ID;
    int32_t nReturnCode = 0;
    int32_t nDungeonID = 0;
    int32_t nRuby = 0;
    Slots<_DUNGEON_DATA, 500> DungeonData;
    int32_t nMunpaGold = 0;
    int32_t nCash = 0;

    FIELDS(nID, nReturnCode, nDungeonID, nRuby, DungeonData, nMunpaGold, nCash)
};

constexpr int32_t _PACKET_REQUEST_DUNGEON_AUTO_ID = 10015;
struct _PACKET_REQUEST_DUNGEON_AUTO
{
    int32_t nID = _PACKET_REQUEST_DUNGEON_AUTO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_DUNGEON_AUTO_ID = 10016;
// Uses the same 500-entry dungeon table as 10014, so both replies can refresh one stored copy; the
// reward comes after it.
struct _PACKET_RESPONSE_DUNGEON_AUTO
{
    int32_t nID = _PACKET_RESPONSE_DUNGEON_AUTO_ID;
    int32_t nReturnCode = 0;
    Slots<_DUNGEON_DATA, 500> DungeonData;
    _REWARD_DATA RewardData;

    FIELDS(nID, nReturnCode, DungeonData, RewardData)
};

constexpr int32_t _PACKET_REQUEST_MYPC_INFO_ID = 10017;
// Needs no nSequenceID because it concerns the sender's own character. The answer is laid out like
// 10008, so both can share their parsing but not their target.
struct _PACKET_REQUEST_MYPC_INFO
{
    int32_t nID = _PACKET_REQUEST_MYPC_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_MYPC_INFO_ID = 10018;
struct _PACKET_RESPONSE_MYPC_INFO
{
    int32_t nID = _PACKET_RESPONSE_MYPC_INFO_ID;
    int32_t nReturnCode = 0;
    _CREATURE_PC CreaturePC;

    FIELDS(nID, nReturnCode, CreaturePC)
};

constexpr int32_t _PACKET_REQUEST_TUTORIAL_ID = 10019;
// Concerns a single tutorial entry, while the answer brings the whole table. To name an entry of
// that table the index has to be from 0 to 1023.
struct _PACKET_REQUEST_TUTORIAL
{
    int32_t nID = _PACKET_REQUEST_TUTORIAL_ID;
    int32_t nTutorialIndex = 0;
    int32_t nValue = 0;

    FIELDS(nID, nTutorialIndex, nValue)
};

constexpr int32_t _PACKET_RESPONSE_TUTORIAL_ID = 10020;
struct _PACKET_RESPONSE_TUTORIAL
{
    int32_t nID = _PACKET_RESPONSE_TUTORIAL_ID;
    int32_t nReturnCode = 0;
    // 1024 integers of four bytes, so 4096 bytes in memory for this member alone. The braces zero
    // it, so a reply that sets just a failure code must not be copied over the stored progress.
    std::array<int32_t, 1024> nTutorial{};

    FIELDS(nID, nReturnCode, nTutorial)
};

constexpr int32_t _PACKET_REQUEST_CHANGE_CHANNEL_ID = 10021;
struct _PACKET_REQUEST_CHANGE_CHANNEL
{
    int32_t nID = _PACKET_REQUEST_CHANGE_CHANNEL_ID;
    int32_t nChannelID = 0;

    FIELDS(nID, nChannelID)
};

constexpr int32_t _PACKET_RESPONSE_CHANGE_CHANNEL_ID = 10022;
struct _PACKET_RESPONSE_CHANGE_CHANNEL
{
    int32_t nID = _PACKET_RESPONSE_CHANGE_CHANNEL_ID;
    int32_t nReturnCode = 0;
    int32_t nChannelID = 0;

    FIELDS(nID, nReturnCode, nChannelID)
};

constexpr int32_t _PACKET_REQUEST_CHANNEL_LIST_ID = 10023;
struct _PACKET_REQUEST_CHANNEL_LIST
{
    int32_t nID = _PACKET_REQUEST_CHANNEL_LIST_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_CHANNEL_LIST_ID = 10024;
// Unlike the other fixed lists, this one has a count. With nChannelCount 3, indexes 0 to 2 are in
// use; a loop should also stop at 10, the size of the array, whatever the count says.
struct _PACKET_RESPONSE_CHANNEL_LIST
{
    int32_t nID = _PACKET_RESPONSE_CHANNEL_LIST_ID;
    int32_t nReturnCode = 0;
    int32_t nChannelCount = 0;
    std::array<_CHANNEL, 10> Channel;

    FIELDS(nID, nReturnCode, nChannelCount, Channel)
};

constexpr int32_t _PACKET_BROADCAST_PC_INFO_ID = 10025;
// The record of 10008 pushed without a request. With no return code, CreaturePC directly follows
// nID.
struct _PACKET_BROADCAST_PC_INFO
{
    int32_t nID = _PACKET_BROADCAST_PC_INFO_ID;
    _CREATURE_PC CreaturePC;

    FIELDS(nID, CreaturePC)
};

// ---- Nicknames -------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_NICKNAME_COLOR_CHANGE_ID = 10111; // answered by 101112
// The reply is 101112 and the broadcast 101113, not 10112 and 10113, so code that finds a reply by
// adding one to the request id fails for this pair.
struct _PACKET_REQUEST_NICKNAME_COLOR_CHANGE
{
    int32_t nID = _PACKET_REQUEST_NICKNAME_COLOR_CHANGE_ID;
    int32_t nItemSerial = 0;
    int32_t nCount = 0;
    // Size 7 is used for both colours in the request, the response and the broadcast. Change all
    // three together, or a colour accepted in one may not fit the next.
    FixedText<7> szNickNameColor;
    FixedText<7> szNickNameLineColor;

    FIELDS(nID, nItemSerial, nCount, szNickNameColor, szNickNameLineColor)
};

constexpr int32_t _PACKET_REQUEST_NICKNAME_CHANGE_ID = 10120;
struct _PACKET_REQUEST_NICKNAME_CHANGE
{
    int32_t nID = _PACKET_REQUEST_NICKNAME_CHANGE_ID;
    int32_t nItemSerial = 0;
    int32_t nCount = 0;
    FixedUserText<25> szChangeNickName;

    FIELDS(nID, nItemSerial, nCount, szChangeNickName)
};

constexpr int32_t _PACKET_RESPONSE_NICKNAME_CHANGE_ID = 10121;
// Returns the item record next to the new name, so the client can update the item named by
// nItemSerial and the nickname from the same reply.
struct _PACKET_RESPONSE_NICKNAME_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_NICKNAME_CHANGE_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;
    FixedUserText<25> szChangeNickName;

    FIELDS(nID, nReturnCode, ItemData, szChangeNickName)
};

constexpr int32_t _PACKET_BROADCAST_NICKNAME_CHANGE_ID = 10122;
// Addresses the character by nSequenceID, because the other players know it as an entity in their
// zone. It holds no item data, which concerns the owner alone.
struct _PACKET_BROADCAST_NICKNAME_CHANGE
{
    int32_t nID = _PACKET_BROADCAST_NICKNAME_CHANGE_ID;
    int32_t nSequenceID = 0;
    FixedUserText<25> szChangeNickName;

    FIELDS(nID, nSequenceID, szChangeNickName)
};

constexpr int32_t _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE_ID = 101112;
struct _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;
    FixedText<7> szNickNameColor;
    FixedText<7> szNickNameLineColor;

    FIELDS(nID, nReturnCode, ItemData, szNickNameColor, szNickNameLineColor)
};

constexpr int32_t _PACKET_BROADCAST_NICKNAME_COLOR_CHANGE_ID = 101113;
// The colour counterpart of 10122: both colours are sent, so a receiver can set them without
// knowing which one changed.
struct _PACKET_BROADCAST_NICKNAME_COLOR_CHANGE
{
    int32_t nID = _PACKET_BROADCAST_NICKNAME_COLOR_CHANGE_ID;
    int32_t nSequenceID = 0;
    FixedText<7> szNickNameColor;
    FixedText<7> szNickNameLineColor;

    FIELDS(nID, nSequenceID, szNickNameColor, szNickNameLineColor)
};

// ---- Battle mode -----------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PVP_MODE_ID = 10991;
struct _PACKET_REQUEST_PVP_MODE
{
    int32_t nID = _PACKET_REQUEST_PVP_MODE_ID;
    ePVPMODE ePVPMode{};

    FIELDS(nID, ePVPMode)
};

constexpr int32_t _PACKET_RESPONSE_PVP_MODE_ID = 10992;
// Does not repeat the chosen mode, so the client must remember which one it asked for and apply it
// when the code arrives. The point array is returned instead.
struct _PACKET_RESPONSE_PVP_MODE
{
    int32_t nID = _PACKET_RESPONSE_PVP_MODE_ID;
    int32_t nReturnCode = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nReturnCode, nPoint)
};

constexpr int32_t _PACKET_REQUEST_UNREGIST_ENEMY_ID = 10993;
struct _PACKET_REQUEST_UNREGIST_ENEMY
{
    int32_t nID = _PACKET_REQUEST_UNREGIST_ENEMY_ID;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, dwEnemyID)
};

constexpr int32_t _PACKET_RESPONSE_UNREGIST_ENEMY_ID = 10994;
// The enemy id is repeated, so the right list entry can be removed even with several requests
// under way.
struct _PACKET_RESPONSE_UNREGIST_ENEMY
{
    int32_t nID = _PACKET_RESPONSE_UNREGIST_ENEMY_ID;
    int32_t nReturnCode = 0;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, nReturnCode, dwEnemyID)
};

// ---- Abilities -------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ABILITY_INFO_ID = 19100;
struct _PACKET_REQUEST_ABILITY_INFO
{
    int32_t nID = _PACKET_REQUEST_ABILITY_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ABILITY_INFO_ID = 19101;
// Lists the abilities by source, each array indexed by eABILITY, so the same index means the same
// ability in all eighteen. No total is included. There is no nReturnCode either: fBaseAbility
// follows nID directly.
struct _PACKET_RESPONSE_ABILITY_INFO
{
    int32_t nID = _PACKET_RESPONSE_ABILITY_INFO_ID;
    std::array<float, +eABILITY::TOTAL_ABILITY> fBaseAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fItemAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fStarAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fMonsterBookAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fGradeAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fPassiveAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fPetAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fTitleAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAchieveAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fArenaAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fGuildPassiveAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fHaveCharaterAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAddAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fPerCentAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAuraAbility{};
    // Sits between the fifteenth and sixteenth arrays, so the sources cannot be walked as one
    // block of floats. If TOTAL_ABILITY were 10, the fifteen arrays would take 600 bytes, placing
    // this at offset 604 after the four-byte nID; fEffectAbility would start at 608.
    int32_t nHaveCharLevel = 0;
    std::array<float, +eABILITY::TOTAL_ABILITY> fEffectAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fClothBookAbility{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fGiboAbility{};

    FIELDS(nID, fBaseAbility, fItemAbility, fStarAbility, fMonsterBookAbility, fGradeAbility, fPassiveAbility,
           fPetAbility, fTitleAbility, fAchieveAbility, fArenaAbility, fGuildPassiveAbility, fHaveCharaterAbility,
           fAddAbility, fPerCentAbility, fAuraAbility, nHaveCharLevel, fEffectAbility, fClothBookAbility, fGiboAbility)
};

// ---- Actions ---------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PLAYER_MOVE_ID = 20001; // without a reply, as the next three requests
// With no reply to wait for, the sender gets no return code and cannot learn from one that a move
// was refused.
struct _PACKET_REQUEST_PLAYER_MOVE
{
    int32_t nID = _PACKET_REQUEST_PLAYER_MOVE_ID;
    _MOVE Move;

    FIELDS(nID, Move)
};

constexpr int32_t _PACKET_REQUEST_PLAYER_ATTACK_ID = 20002;
struct _PACKET_REQUEST_PLAYER_ATTACK
{
    int32_t nID = _PACKET_REQUEST_PLAYER_ATTACK_ID;
    // Also present in 20004 and 20005, so the later hit messages can be tied to this attack.
    int32_t nAttackKey = 0;
    int32_t nTargetID = 0;
    int32_t nSkillID = 0;
    int32_t nAnimation = 0;
    int32_t nType = 0;
    int32_t nComboCount = 0;
    int32_t nHitCount = 0;
    // Ten ids at most, zeroed by the braces, and as many as the hit broadcast has _TARGET records.
    // Raising one limit without the other would leave victims with no place in the broadcast.
    std::array<int32_t, 10> nVictimID{};

    FIELDS(nID, nAttackKey, nTargetID, nSkillID, nAnimation, nType, nComboCount, nHitCount, nVictimID)
};

constexpr int32_t _PACKET_REQUEST_PLAYER_COLLECT_ID = 20003;
struct _PACKET_REQUEST_PLAYER_COLLECT
{
    int32_t nID = _PACKET_REQUEST_PLAYER_COLLECT_ID;
    int32_t nTargetID = 0;

    FIELDS(nID, nTargetID)
};

constexpr int32_t _PACKET_REQUEST_PLAYER_HIT_ID = 20004;
// Names no victims and no skill; nAttackKey is the link to the attack that did, so it has to hold
// the same value as in 20002.
struct _PACKET_REQUEST_PLAYER_HIT
{
    int32_t nID = _PACKET_REQUEST_PLAYER_HIT_ID;
    int32_t nAttackKey = 0;
    int32_t nType = 0;

    FIELDS(nID, nAttackKey, nType)
};

constexpr int32_t _PACKET_BROADCAST_HIT_ID = 20005;
// Names the attacker as well as the key, since other players receive it too and cannot tell from
// the key alone whose attack it was.
struct _PACKET_BROADCAST_HIT
{
    int32_t nID = _PACKET_BROADCAST_HIT_ID;
    int32_t nAttackerID = 0;
    int32_t nAttackKey = 0;
    int32_t nType = 0;
    // One set of points for the whole message, apart from the records in Victim, so it must not be
    // applied to each victim.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    std::array<_TARGET, 10> Victim;

    FIELDS(nID, nAttackerID, nAttackKey, nType, nPoint, Victim)
};

constexpr int32_t _PACKET_REQUEST_LEVEL_GIFT_ID = 20006;
struct _PACKET_REQUEST_LEVEL_GIFT
{
    int32_t nID = _PACKET_REQUEST_LEVEL_GIFT_ID;
    int32_t nLevel = 0;

    FIELDS(nID, nLevel)
};

constexpr int32_t _PACKET_RESPONSE_LEVEL_GIFT_ID = 20007;
// Repeats the level, so the client knows which gift the code is about when several have been
// requested.
struct _PACKET_RESPONSE_LEVEL_GIFT
{
    int32_t nID = _PACKET_RESPONSE_LEVEL_GIFT_ID;
    int32_t nReturnCode = 0;
    int32_t nLevel = 0;

    FIELDS(nID, nReturnCode, nLevel)
};

// ---- Teleport --------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_CLIENT_SERVER_PLAYER_TELEPORT_ID = 21001;
// The name gives the direction instead of REQUEST and RESPONSE; 21002 is the message for the way
// back.
struct _PACKET_CLIENT_SERVER_PLAYER_TELEPORT
{
    int32_t nID = _PACKET_CLIENT_SERVER_PLAYER_TELEPORT_ID;
    int32_t nZoneID = 0;
    _VECTOR3 vPos;
    _VECTOR3 vFace;

    FIELDS(nID, nZoneID, vPos, vFace)
};

constexpr int32_t _PACKET_SERVER_CLIENT_PLAYER_TELEPORT_ID = 21002;
// Here nReturnCode comes fifth, after the zone and both vectors. Shared code that expects it
// second would read nZoneID instead, so a destination such as zone 3 would look like return code
// 3.
struct _PACKET_SERVER_CLIENT_PLAYER_TELEPORT
{
    int32_t nID = _PACKET_SERVER_CLIENT_PLAYER_TELEPORT_ID;
    int32_t nZoneID = 0;
    _VECTOR3 vPos;
    _VECTOR3 vFace;
    int32_t nReturnCode = 0;
    // Last in the field list, after the code. Look at nReturnCode before storing it, since a reply
    // that fills nothing but the code leaves this at the defaults of _ITEM_DATA.
    _ITEM_DATA ItemData;

    FIELDS(nID, nZoneID, vPos, vFace, nReturnCode, ItemData)
};
