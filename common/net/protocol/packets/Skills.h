/*
 * Defines the packets for learning skills and passives, placing them in slots, resetting them and
 * choosing a preset. A request has an odd ID and its reply the next number. Replies put
 * nReturnCode directly after nID and then mostly repeat the values of the request, so that the
 * receiver can apply the result without remembering what it asked. The byte sizes in skillsPackets
 * depend on these fields and have to change with them.
 */
#pragma once

#include "engine/Fields.h"
#include "net/protocol/records/Items.h"

#include <array>
#include <cstdint>

constexpr int32_t _PACKET_REQUEST_SKILL_LEARN_ID = 12001;
// The book is given twice: nSkillBookID tells which book it is, nItemSerial which single item is
// meant.
struct _PACKET_REQUEST_SKILL_LEARN
{
    int32_t nID = _PACKET_REQUEST_SKILL_LEARN_ID;
    int32_t nSkillBookID = 0;
    int32_t nItemSerial = 0;

    FIELDS(nID, nSkillBookID, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_SKILL_LEARN_ID = 12002;
// Five 4-byte numbers, a 148-byte item and an 8-byte skill make the 176 bytes listed in
// skillsPackets.
struct _PACKET_RESPONSE_SKILL_LEARN
{
    int32_t nID = _PACKET_RESPONSE_SKILL_LEARN_ID;
    int32_t nReturnCode = 0;
    int32_t nSkillBookID = 0;
    _ITEM_DATA ItemData;
    _SKILL_DATA SkillData;
    int32_t nSkillPoint = 0;
    int32_t nGold = 0;

    FIELDS(nID, nReturnCode, nSkillBookID, ItemData, SkillData, nSkillPoint, nGold)
};

constexpr int32_t _PACKET_REQUEST_PASSIVE_LEARN_ID = 12003;
// Has the same fields as the request to learn a skill, so only nID tells the two apart.
struct _PACKET_REQUEST_PASSIVE_LEARN
{
    int32_t nID = _PACKET_REQUEST_PASSIVE_LEARN_ID;
    int32_t nSkillBookID = 0;
    int32_t nItemSerial = 0;

    FIELDS(nID, nSkillBookID, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_PASSIVE_LEARN_ID = 12004;
// Echoes just the serial of the item, where the skill reply sends its full record. That keeps it
// at 24 + 4 = 28 bytes.
struct _PACKET_RESPONSE_PASSIVE_LEARN
{
    int32_t nID = _PACKET_RESPONSE_PASSIVE_LEARN_ID;
    int32_t nReturnCode = 0;
    int32_t nSkillBookID = 0;
    int32_t nItemSerial = 0;
    _PASSIVE_DATA PassiveData;
    int32_t nSkillPoint = 0;
    int32_t nGold = 0;

    FIELDS(nID, nReturnCode, nSkillBookID, nItemSerial, PassiveData, nSkillPoint, nGold)
};

constexpr int32_t _PACKET_REQUEST_SKILL_EQUIP_ID = 12005;
// The slot alone does not settle the place; nPreset tells which set of slots it belongs to.
struct _PACKET_REQUEST_SKILL_EQUIP
{
    int32_t nID = _PACKET_REQUEST_SKILL_EQUIP_ID;
    int32_t nSkillID = 0;
    int32_t nSkillSlot = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nSkillID, nSkillSlot, nPreset)
};

constexpr int32_t _PACKET_RESPONSE_SKILL_EQUIP_ID = 12006;
struct _PACKET_RESPONSE_SKILL_EQUIP
{
    int32_t nID = _PACKET_RESPONSE_SKILL_EQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSkillID = 0;
    int32_t nSkillSlot = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nReturnCode, nSkillID, nSkillSlot, nPreset)
};

constexpr int32_t _PACKET_REQUEST_SKILL_UNEQUIP_ID = 12007;
// Same layout as the equip request, with the skill named as well as the slot it leaves.
struct _PACKET_REQUEST_SKILL_UNEQUIP
{
    int32_t nID = _PACKET_REQUEST_SKILL_UNEQUIP_ID;
    int32_t nSkillID = 0;
    int32_t nSkillSlot = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nSkillID, nSkillSlot, nPreset)
};

constexpr int32_t _PACKET_RESPONSE_SKILL_UNEQUIP_ID = 12008;
struct _PACKET_RESPONSE_SKILL_UNEQUIP
{
    int32_t nID = _PACKET_RESPONSE_SKILL_UNEQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSkillID = 0;
    int32_t nSkillSlot = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nReturnCode, nSkillID, nSkillSlot, nPreset)
};

constexpr int32_t _PACKET_REQUEST_SKILL_INITIALIZATION_ID = 12009;
struct _PACKET_REQUEST_SKILL_INITIALIZATION
{
    int32_t nID = _PACKET_REQUEST_SKILL_INITIALIZATION_ID;
    int32_t nTableID = 0;

    FIELDS(nID, nTableID)
};

constexpr int32_t _PACKET_RESPONSE_SKILL_INITIALIZATION_ID = 12010;
// The skill points come before the skills here; in the learning replies they come after them.
struct _PACKET_RESPONSE_SKILL_INITIALIZATION
{
    int32_t nID = _PACKET_RESPONSE_SKILL_INITIALIZATION_ID;
    int32_t nReturnCode = 0;
    int32_t nSkillPoint = 0;
    // Twenty places are sent without a count, so the packet is 172 bytes even when few skills are
    // filled in.
    std::array<_SKILL_DATA, 20> SkillData;

    FIELDS(nID, nReturnCode, nSkillPoint, SkillData)
};

constexpr int32_t _PACKET_REQUEST_SKILL_EQUIP_PRESET_ID = 12011; // unused
struct _PACKET_REQUEST_SKILL_EQUIP_PRESET
{
    int32_t nID = _PACKET_REQUEST_SKILL_EQUIP_PRESET_ID;
    int32_t nPreset = 0;

    FIELDS(nID, nPreset)
};

constexpr int32_t _PACKET_RESPONSE_SKILL_EQUIP_PRESET_ID = 12012;
// Carries only the preset number, not the skills in it, so the receiver must already know its
// contents.
struct _PACKET_RESPONSE_SKILL_EQUIP_PRESET
{
    int32_t nID = _PACKET_RESPONSE_SKILL_EQUIP_PRESET_ID;
    int32_t nReturnCode = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nReturnCode, nPreset)
};
