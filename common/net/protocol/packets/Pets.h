/*
 * Defines the messages for registering, equipping and summoning pets and for sending them on
 * adventures. Each request is answered by the id one higher, and the two SEND messages, 12117 and
 * 12120, come without a request. Equipping and summoning answer with a whole slot array, so a
 * client replaces its copy instead of editing one slot. An adventure is addressed by its area id:
 * pets are registered for an area, and the result, the reward or a cancellation is then asked for
 * with that same id.
 */
#pragma once

// Pets and their adventures.

#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

// ---- Owning and wearing ----------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PET_REGIST_ID = 12101;
// Has no pet id, because the pet is not registered yet; its data arrives as PetData in 12102,
// together with an _ITEM_DATA record.
struct _PACKET_REQUEST_PET_REGIST
{
    int32_t nID = _PACKET_REQUEST_PET_REGIST_ID;
    int32_t nSerial = 0;

    FIELDS(nID, nSerial)
};

constexpr int32_t _PACKET_RESPONSE_PET_REGIST_ID = 12102;
struct _PACKET_RESPONSE_PET_REGIST
{
    int32_t nID = _PACKET_RESPONSE_PET_REGIST_ID;
    int32_t nReturnCode = 0;
    _PET_DATA PetData;
    // One entry for each pet slot, zeroed by the braces. A failure reply that sets just the code
    // therefore holds all zeros here, and storing it unchecked would empty every slot.
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nEquipPet{};
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, PetData, nEquipPet, ItemData)
};

constexpr int32_t _PACKET_REQUEST_PET_EQUIP_ID = 12103;
struct _PACKET_REQUEST_PET_EQUIP
{
    int32_t nID = _PACKET_REQUEST_PET_EQUIP_ID;
    int32_t nPetID = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nPetID, nPreset)
};

constexpr int32_t _PACKET_RESPONSE_PET_EQUIP_ID = 12104;
// The pet and preset of the request are repeated beside the slots, so the array can be matched to
// the preset that was asked for even if another has been selected since.
struct _PACKET_RESPONSE_PET_EQUIP
{
    int32_t nID = _PACKET_RESPONSE_PET_EQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nPetID = 0;
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nEquipPet{};
    int32_t nPreset = 0;

    FIELDS(nID, nReturnCode, nPetID, nEquipPet, nPreset)
};

constexpr int32_t _PACKET_REQUEST_PET_UNEQUIP_ID = 12105;
// Same fields as the equip request; nID alone decides whether the pet is put on or taken off.
struct _PACKET_REQUEST_PET_UNEQUIP
{
    int32_t nID = _PACKET_REQUEST_PET_UNEQUIP_ID;
    int32_t nPetID = 0;
    int32_t nPreset = 0;

    FIELDS(nID, nPetID, nPreset)
};

constexpr int32_t _PACKET_RESPONSE_PET_UNEQUIP_ID = 12106;
struct _PACKET_RESPONSE_PET_UNEQUIP
{
    int32_t nID = _PACKET_RESPONSE_PET_UNEQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nPetID = 0;
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nEquipPet{};
    int32_t nPreset = 0;

    FIELDS(nID, nReturnCode, nPetID, nEquipPet, nPreset)
};

constexpr int32_t _PACKET_REQUEST_PET_SUMMON_ID = 12107;
struct _PACKET_REQUEST_PET_SUMMON
{
    int32_t nID = _PACKET_REQUEST_PET_SUMMON_ID;
    int32_t nPetID = 0;

    FIELDS(nID, nPetID)
};

constexpr int32_t _PACKET_RESPONSE_PET_SUMMON_ID = 12108;
struct _PACKET_RESPONSE_PET_SUMMON
{
    int32_t nID = _PACKET_RESPONSE_PET_SUMMON_ID;
    int32_t nReturnCode = 0;
    int32_t nPetID = 0;
    // As long as nEquipPet but a separate list. Summoned and equipped pets have to be stored
    // apart, or one reply would overwrite the other's state. No preset is involved here.
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nSummonPet{};

    FIELDS(nID, nReturnCode, nPetID, nSummonPet)
};

constexpr int32_t _PACKET_REQUEST_PET_DESUMMON_ID = 12109;
struct _PACKET_REQUEST_PET_DESUMMON
{
    int32_t nID = _PACKET_REQUEST_PET_DESUMMON_ID;
    int32_t nPetID = 0;

    FIELDS(nID, nPetID)
};

constexpr int32_t _PACKET_RESPONSE_PET_DESUMMON_ID = 12110;
struct _PACKET_RESPONSE_PET_DESUMMON
{
    int32_t nID = _PACKET_RESPONSE_PET_DESUMMON_ID;
    int32_t nReturnCode = 0;
    int32_t nPetID = 0;
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nSummonPet{};

    FIELDS(nID, nReturnCode, nPetID, nSummonPet)
};

// ---- Adventures ------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PET_ADVENTURE_REGIST_ID = 12111;
struct _PACKET_REQUEST_PET_ADVENTURE_REGIST
{
    int32_t nID = _PACKET_REQUEST_PET_ADVENTURE_REGIST_ID;
    int32_t nAdventureAreaID = 0;
    // The braces give the value 0, whether or not the enum has a name for it, so the sender has to
    // set the type on purpose.
    eADVENTURE_TYPE eTimeType{};
    // Up to four pets. Sending pets 11 and 12 gives 11, 12, 0, 0, as the braces zero the rest; the
    // replies hold four _PET_DATA records to match.
    std::array<int32_t, 4> nRegistPetID{};

    FIELDS(nID, nAdventureAreaID, eTimeType, nRegistPetID)
};

constexpr int32_t _PACKET_RESPONSE_PET_ADVENTURE_REGIST_ID = 12112;
struct _PACKET_RESPONSE_PET_ADVENTURE_REGIST
{
    int32_t nID = _PACKET_RESPONSE_PET_ADVENTURE_REGIST_ID;
    int32_t nReturnCode = 0;
    std::array<_PET_DATA, 4> PetData;
    // Thirty entries with no count, so unused ones must be recognised by their content. 12120
    // delivers a single record of this same type.
    std::array<_PET_ADVENTURE_DATA, 30> PetAdventureData;

    FIELDS(nID, nReturnCode, PetData, PetAdventureData)
};

constexpr int32_t _PACKET_REQUEST_PET_ADVENTURE_RESULT_ID = 12113;
struct _PACKET_REQUEST_PET_ADVENTURE_RESULT
{
    int32_t nID = _PACKET_REQUEST_PET_ADVENTURE_RESULT_ID;
    int32_t nAdventureAreaID = 0;

    FIELDS(nID, nAdventureAreaID)
};

constexpr int32_t _PACKET_RESPONSE_PET_ADVENTURE_RESULT_ID = 12114;
// Does not repeat the area id, so the client has to remember which area it asked about. The expiry
// notice 12117 does name the area, since no request precedes it.
struct _PACKET_RESPONSE_PET_ADVENTURE_RESULT
{
    int32_t nID = _PACKET_RESPONSE_PET_ADVENTURE_RESULT_ID;
    int32_t nReturnCode = 0;
    eADVENTURE_RESULT eResult{};
    std::array<_PET_DATA, 4> PetData;
    // A different type from the _ITEM_DATA records of 12116. The items themselves come with the
    // reward response, so a client should not add anything to its bag from here.
    std::array<_ADVENTURE_REWARD_INFO, 4> RewardtItem;

    FIELDS(nID, nReturnCode, eResult, PetData, RewardtItem)
};

constexpr int32_t _PACKET_REQUEST_PET_ADVENTURE_REWARD_ID = 12115;
struct _PACKET_REQUEST_PET_ADVENTURE_REWARD
{
    int32_t nID = _PACKET_REQUEST_PET_ADVENTURE_REWARD_ID;
    int32_t nAdventureAreaID = 0;

    FIELDS(nID, nAdventureAreaID)
};

constexpr int32_t _PACKET_RESPONSE_PET_ADVENTURE_REWARD_ID = 12116;
struct _PACKET_RESPONSE_PET_ADVENTURE_REWARD
{
    int32_t nID = _PACKET_RESPONSE_PET_ADVENTURE_REWARD_ID;
    int32_t nReturnCode = 0;
    std::array<_ITEM_DATA, 4> ResultItem;
    _REWARD_DATA RewardData;

    FIELDS(nID, nReturnCode, ResultItem, RewardData)
};

constexpr int32_t _PACKET_SEND_PET_ADVENTURE_EXPIRE_ID = 12117;
struct _PACKET_SEND_PET_ADVENTURE_EXPIRE
{
    int32_t nID = _PACKET_SEND_PET_ADVENTURE_EXPIRE_ID;
    int32_t nAdventureAreaID = 0;
    eADVENTURE_RESULT eResult{};

    FIELDS(nID, nAdventureAreaID, eResult)
};

constexpr int32_t _PACKET_REQUEST_PET_ADVENTURE_CANCLE_ID = 12118;
struct _PACKET_REQUEST_PET_ADVENTURE_CANCLE
{
    int32_t nID = _PACKET_REQUEST_PET_ADVENTURE_CANCLE_ID;
    int32_t nAdventureAreaID = 0;

    FIELDS(nID, nAdventureAreaID)
};

constexpr int32_t _PACKET_RESPONSE_PET_ADVENTURE_CANCLE_ID = 12119;
// Just the code: neither the area nor the pets come back, so the requester needs its own note of
// what was cancelled.
struct _PACKET_RESPONSE_PET_ADVENTURE_CANCLE
{
    int32_t nID = _PACKET_RESPONSE_PET_ADVENTURE_CANCLE_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_PET_ADVENTURE_INFO_ID = 12120;
struct _PACKET_SEND_PET_ADVENTURE_INFO
{
    int32_t nID = _PACKET_SEND_PET_ADVENTURE_INFO_ID;
    _PET_ADVENTURE_DATA PetAdventureData;

    FIELDS(nID, PetAdventureData)
};

constexpr int32_t _PACKET_REQUEST_PET_ADVENTURE_OPEN_ID = 12121;
struct _PACKET_REQUEST_PET_ADVENTURE_OPEN
{
    int32_t nID = _PACKET_REQUEST_PET_ADVENTURE_OPEN_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_PET_ADVENTURE_OPEN_ID = 12122;
// Has no nReturnCode, unlike the other responses here; the array follows nID directly, so shared
// code must not read a code from the second field. Its _PET_ADVENTURE_INFO is also not the
// _PET_ADVENTURE_DATA of 12112, though both arrays have thirty entries.
struct _PACKET_RESPONSE_PET_ADVENTURE_OPEN
{
    int32_t nID = _PACKET_RESPONSE_PET_ADVENTURE_OPEN_ID;
    std::array<_PET_ADVENTURE_INFO, 30> PetAdventureInfo;

    FIELDS(nID, PetAdventureInfo)
};
