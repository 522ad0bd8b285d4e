/*
 * Defines the messages for upgrading, combining, using and destroying items, and for titles, item
 * packs, abilities and the guild arena. Each message is a struct paired with an ID constant that
 * initialises its first member, nID, so a default-built packet already carries its own type. Every
 * request here has a response whose ID is one higher, while SEND and BROADCAST messages have no
 * partner. Item requests mostly name items by serial number, and the responses return _ITEM_DATA
 * records, usually beside an nReturnCode. FIELDS repeats every member in declaration order, so the
 * two lists must be changed together.
 */
#pragma once

// Item upgrades, titles, packs, and the guild arena.

#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

// ---- Upgrades --------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ITEM_LEVEL_UP_ID = 15000;
// One target item and up to 100 needed items, all named by serial number. There is no count
// member, so a receiver has to walk the whole array and tell the filled entries from those left at
// 0.
struct _PACKET_REQUEST_ITEM_LEVEL_UP
{
    int32_t nID = _PACKET_REQUEST_ITEM_LEVEL_UP_ID;
    int32_t nItemSerial = 0;
    // The braces zero the array; without them a locally created packet would hold indeterminate
    // integers in the entries the sender does not fill. The listed fields come to 1 + 1 + 100 =
    // 102 integers, or 408 bytes in memory.
    std::array<int32_t, 100> nNeedItemSerial{};

    FIELDS(nID, nItemSerial, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_LEVEL_UP_ID = 15001;
struct _PACKET_RESPONSE_ITEM_LEVEL_UP
{
    int32_t nID = _PACKET_RESPONSE_ITEM_LEVEL_UP_ID;
    // The default is 0, so a response that never sets this member carries 0. Code that builds a
    // reply has to assign the result on every path where 0 would tell the client the wrong thing.
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;
    // Same length as nNeedItemSerial in the request, so there is a record for each serial that can
    // be sent. Keep the two lengths equal when changing either. There are no braces here because
    // _ITEM_DATA is a class type, and the starting contents of each element come from its own
    // default initialisation.
    std::array<_ITEM_DATA, 100> NeedItemData;

    FIELDS(nID, nReturnCode, ItemData, NeedItemData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_ENCHNAT_ID = 15002;
// Each helper item has its own named member instead of a place in an array, so its role is fixed
// by the member. All four serials are int32_t, and swapping two of them in an assignment compiles
// without a warning.
struct _PACKET_REQUEST_ITEM_ENCHNAT
{
    int32_t nID = _PACKET_REQUEST_ITEM_ENCHNAT_ID;
    int32_t nItemSerial = 0;
    int32_t nNeedItemSerial = 0;
    // This member and nLuckyItemSerial stay 0 unless the sender fills them, so 0 is what a
    // receiver sees when no such item was named.
    int32_t nDefenseItemSerial = 0;
    int32_t nLuckyItemSerial = 0;

    FIELDS(nID, nItemSerial, nNeedItemSerial, nDefenseItemSerial, nLuckyItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_ENCHNAT_ID = 15003;
struct _PACKET_RESPONSE_ITEM_ENCHNAT
{
    int32_t nID = _PACKET_RESPONSE_ITEM_ENCHNAT_ID;
    int32_t nReturnCode = 0;
    // The four records follow the order of the four serials in the request: target, needed,
    // defense, lucky. Keeping that order makes it possible to compare request and response member
    // by member.
    _ITEM_DATA ItemData;
    _ITEM_DATA NeedItemData;
    _ITEM_DATA DefenseItemData;
    _ITEM_DATA LuckyItemData;

    FIELDS(nID, nReturnCode, ItemData, NeedItemData, DefenseItemData, LuckyItemData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_EVOLUTION_ID = 15004;
struct _PACKET_REQUEST_ITEM_EVOLUTION
{
    int32_t nID = _PACKET_REQUEST_ITEM_EVOLUTION_ID;
    int32_t nItemSerial = 0;
    // Five entries here against 100 for a level up, so code shared between the two requests must
    // take the length from the array and not from a fixed number.
    std::array<int32_t, 5> nNeedItemSerial{};

    FIELDS(nID, nItemSerial, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_EVOLUTION_ID = 15005;
struct _PACKET_RESPONSE_ITEM_EVOLUTION
{
    int32_t nID = _PACKET_RESPONSE_ITEM_EVOLUTION_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;
    // The response has room for two records besides the needed items, ItemData and
    // EvolutionItemData, so a client has to handle both and not just refresh one item in place.
    _ITEM_DATA EvolutionItemData;
    std::array<_ITEM_DATA, 5> NeedItemData;

    FIELDS(nID, nReturnCode, ItemData, EvolutionItemData, NeedItemData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_COMBINE_ID = 15006;
// Takes exactly two serials. The separate _PACKET_REQUEST_COMBINE works from an index and up to
// four materials, and _PACKET_REQUEST_ITEM_COMBINE_MAKING from an index and a count, so the three
// are not interchangeable.
struct _PACKET_REQUEST_ITEM_COMBINE
{
    int32_t nID = _PACKET_REQUEST_ITEM_COMBINE_ID;
    int32_t nItemSerial = 0;
    int32_t nMaterialSerial = 0;

    FIELDS(nID, nItemSerial, nMaterialSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_COMBINE_ID = 15007;
struct _PACKET_RESPONSE_ITEM_COMBINE
{
    int32_t nID = _PACKET_RESPONSE_ITEM_COMBINE_ID;
    _ITEM_DATA ItemData;
    _ITEM_DATA MaterialItemData;
    _ITEM_DATA ComposeItemData;
    // The equipment members let the same response report a change in what is worn as well as in
    // the items. The item property and random change responses carry the same three members, so a
    // change to their meaning affects all three packets.
    int32_t nEquipSerial = 0;
    int32_t nEquipPreset = 0;
    // The empty braces give the enum its zero value. Without them the slot would be indeterminate
    // in a packet whose sender sets only the items.
    eEQUIPSLOT eEquipSlot{};
    // The return code comes last here, while the level up, enchant and evolution responses have it
    // right after nID. Code must read it by member name, because its place in the field list
    // differs between packets.
    int32_t nReturnCode = 0;

    FIELDS(nID, ItemData, MaterialItemData, ComposeItemData, nEquipSerial, nEquipPreset, eEquipSlot, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ITEM_OPTION_CHANGE_ID = 15008; // unused
struct _PACKET_REQUEST_ITEM_OPTION_CHANGE
{
    int32_t nID = _PACKET_REQUEST_ITEM_OPTION_CHANGE_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_OPTION_CHANGE_ID = 15009; // unused
struct _PACKET_RESPONSE_ITEM_OPTION_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_ITEM_OPTION_CHANGE_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_STONE_LEVEL_UP_ID = 15010;
// The stone is addressed by the item that holds it plus a slot number, not by a serial of its own.
// The needed items are listed as in the item level up request, with 100 entries and no count.
struct _PACKET_REQUEST_STONE_LEVEL_UP
{
    int32_t nID = _PACKET_REQUEST_STONE_LEVEL_UP_ID;
    int32_t nItemSerial = 0;
    int32_t nStoneSlot = 0;
    std::array<int32_t, 100> nNeedItemSerial{};

    FIELDS(nID, nItemSerial, nStoneSlot, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_STONE_LEVEL_UP_ID = 15011;
struct _PACKET_RESPONSE_STONE_LEVEL_UP
{
    int32_t nID = _PACKET_RESPONSE_STONE_LEVEL_UP_ID;
    int32_t nReturnCode = 0;
    // One record stands for the target, and the slot number is not sent back. A client that needs
    // to know which slot was raised has to remember it from its request.
    _ITEM_DATA ItemData;
    std::array<_ITEM_DATA, 100> NeedItemData;

    FIELDS(nID, nReturnCode, ItemData, NeedItemData)
};

constexpr int32_t _PACKET_REQUEST_STONE_EVOLUTION_ID = 15012;
// Carries a single serial, with neither a slot nor needed items, unlike the stone level up
// request. Whatever else the evolution requires has to be found by the receiver.
struct _PACKET_REQUEST_STONE_EVOLUTION
{
    int32_t nID = _PACKET_REQUEST_STONE_EVOLUTION_ID;
    int32_t nItemSerial = 0;

    FIELDS(nID, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_STONE_EVOLUTION_ID = 15013;
struct _PACKET_RESPONSE_STONE_EVOLUTION
{
    int32_t nID = _PACKET_RESPONSE_STONE_EVOLUTION_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;
    // Comes in addition to ItemData, as in the item evolution response, but there is no array of
    // needed items because the request names none.
    _ITEM_DATA EvolutionItemData;

    FIELDS(nID, nReturnCode, ItemData, EvolutionItemData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_TRANSCEND_ID = 15014;
// Has the same two serials in the same order as the item property request further down. Only nID
// tells the two apart, so a handler must be chosen by ID and not by layout.
struct _PACKET_REQUEST_ITEM_TRANSCEND
{
    int32_t nID = _PACKET_REQUEST_ITEM_TRANSCEND_ID;
    int32_t nItemSerial = 0;
    int32_t nNeedItemSerial = 0;

    FIELDS(nID, nItemSerial, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_TRANSCEND_ID = 15015;
struct _PACKET_RESPONSE_ITEM_TRANSCEND
{
    int32_t nID = _PACKET_RESPONSE_ITEM_TRANSCEND_ID;
    _ITEM_DATA ItemData;
    _ITEM_DATA NeedItemData;
    int32_t nReturnCode = 0;

    FIELDS(nID, ItemData, NeedItemData, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_GRADE_UP_ID = 15016;
// Names up to four needed items but no target, so the packet does not say what is being raised.
// The receiver has to take that from what it already knows about the sender.
struct _PACKET_REQUEST_GRADE_UP
{
    int32_t nID = _PACKET_REQUEST_GRADE_UP_ID;
    std::array<int32_t, 4> nNeedItemSerial{};

    FIELDS(nID, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_GRADE_UP_ID = 15017;
struct _PACKET_RESPONSE_GRADE_UP
{
    int32_t nID = _PACKET_RESPONSE_GRADE_UP_ID;
    int32_t nReturnCode = 0;
    // Four records for the four serials of the request. No other record is included, so the raised
    // grade itself is not part of this reply.
    std::array<_ITEM_DATA, 4> NeedItemData;

    FIELDS(nID, nReturnCode, NeedItemData)
};

constexpr int32_t _PACKET_SEND_GOLD_INFO_ID = 15018;
// Sends seven balances together and has no request of its own, so a client must accept it at any
// time. There is no return code and no flag for which value changed; a sender has to fill all
// seven, since a member left out goes out as 0. Each is a signed 32-bit value and can hold at most
// 2,147,483,647.
struct _PACKET_SEND_GOLD_INFO
{
    int32_t nID = _PACKET_SEND_GOLD_INFO_ID;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    int32_t nCash = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    int32_t nMunpaGold = 0;
    int32_t nSeasonPass = 0;

    FIELDS(nID, nGold, nRuby, nCash, nSocialPoint, nMileage, nMunpaGold, nSeasonPass)
};

constexpr int32_t _PACKET_REQUEST_COMBINE_ID = 15019;
struct _PACKET_REQUEST_COMBINE
{
    int32_t nID = _PACKET_REQUEST_COMBINE_ID;
    // Chooses the combination, while nMaterialSerial lists the items put into it. An index left at
    // its default is 0, which cannot be told apart from a deliberate 0.
    int32_t nCombineIndex = 0;
    std::array<int32_t, 4> nMaterialSerial{};

    FIELDS(nID, nCombineIndex, nMaterialSerial)
};

constexpr int32_t _PACKET_RESPONSE_COMBINE_ID = 15020;
struct _PACKET_RESPONSE_COMBINE
{
    int32_t nID = _PACKET_RESPONSE_COMBINE_ID;
    // Mirrors the four material serials of the request, with the outcome in ResultItemData as a
    // single record. A combination that produces several separate records does not fit this
    // packet.
    std::array<_ITEM_DATA, 4> MaterialItemData;
    _ITEM_DATA ResultItemData;
    int32_t nReturnCode = 0;

    FIELDS(nID, MaterialItemData, ResultItemData, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ITEM_USE_ID = 15021;
struct _PACKET_REQUEST_ITEM_USE
{
    int32_t nID = _PACKET_REQUEST_ITEM_USE_ID;
    int32_t nItemSerial = 0;
    // Defaults to 0 and not 1, so a sender has to set it even when using a single item.
    int32_t nCount = 0;

    FIELDS(nID, nItemSerial, nCount)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_USE_ID = 15022;
struct _PACKET_RESPONSE_ITEM_USE
{
    int32_t nID = _PACKET_RESPONSE_ITEM_USE_ID;
    _ITEM_DATA ItemData;
    int32_t nReturnCode = 0;

    FIELDS(nID, ItemData, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_STONE_SLOT_IN_ID = 15023;
// The stone is still an item of its own at this point and is named by serial, together with the
// item that receives it and the slot. Removing it again uses the slot instead of the stone's
// serial.
struct _PACKET_REQUEST_STONE_SLOT_IN
{
    int32_t nID = _PACKET_REQUEST_STONE_SLOT_IN_ID;
    int32_t nStoneSerial = 0;
    int32_t nItemSerial = 0;
    int32_t nSlot = 0;

    FIELDS(nID, nStoneSerial, nItemSerial, nSlot)
};

constexpr int32_t _PACKET_RESPONSE_STONE_SLOT_IN_ID = 15024;
struct _PACKET_RESPONSE_STONE_SLOT_IN
{
    int32_t nID = _PACKET_RESPONSE_STONE_SLOT_IN_ID;
    _ITEM_DATA ItemData;
    // Both sides of the change come back, the holding item and the stone. The slot out response
    // has the same members in the same order, so a client can update its items the same way in
    // both cases.
    _ITEM_DATA StoneData;
    int32_t nReturnCode = 0;

    FIELDS(nID, ItemData, StoneData, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_STONE_SLOT_OUT_ID = 15025;
struct _PACKET_REQUEST_STONE_SLOT_OUT
{
    int32_t nID = _PACKET_REQUEST_STONE_SLOT_OUT_ID;
    // The slot comes before the item serial here, whereas the stone level up request has the item
    // serial first. Both are int32_t, so filling the members by position instead of by name would
    // swap them silently.
    int32_t nStoneSlot = 0;
    int32_t nItemSerial = 0;

    FIELDS(nID, nStoneSlot, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_STONE_SLOT_OUT_ID = 15026;
struct _PACKET_RESPONSE_STONE_SLOT_OUT
{
    int32_t nID = _PACKET_RESPONSE_STONE_SLOT_OUT_ID;
    _ITEM_DATA ItemData;
    _ITEM_DATA StoneData;
    int32_t nReturnCode = 0;

    FIELDS(nID, ItemData, StoneData, nReturnCode)
};

// ---- Titles ----------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_TITLE_INFO_ID = 15027;
struct _PACKET_REQUEST_TITLE_INFO
{
    int32_t nID = _PACKET_REQUEST_TITLE_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_TITLE_INFO_ID = 15028;
struct _PACKET_RESPONSE_TITLE_INFO
{
    int32_t nID = _PACKET_RESPONSE_TITLE_INFO_ID;
    // Sends the titles as a fixed block of 150 records, and the select and learn responses repeat
    // a block of the same size. A change of this limit has to be made in all three. This response
    // has no return code, so a failure cannot be reported in it.
    std::array<_TITLE_DATA, 150> TitleData;

    FIELDS(nID, TitleData)
};

constexpr int32_t _PACKET_REQUEST_TITLE_SELECT_ID = 15029;
struct _PACKET_REQUEST_TITLE_SELECT
{
    int32_t nID = _PACKET_REQUEST_TITLE_SELECT_ID;
    int32_t nTitleID = 0;

    FIELDS(nID, nTitleID)
};

constexpr int32_t _PACKET_RESPONSE_TITLE_SELECT_ID = 15030;
struct _PACKET_RESPONSE_TITLE_SELECT
{
    int32_t nID = _PACKET_RESPONSE_TITLE_SELECT_ID;
    int32_t nReturnCode = 0;
    // The whole list comes back after a selection and not just the chosen title, so a client can
    // replace its copy instead of patching one entry.
    std::array<_TITLE_DATA, 150> TitleData;

    FIELDS(nID, nReturnCode, TitleData)
};

constexpr int32_t _PACKET_BROADCAST_TITLE_STATE_UPDATE_ID = 15031;
// Carries one title and no creature ID beside it, unlike the title select broadcast below.
struct _PACKET_BROADCAST_TITLE_STATE_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_TITLE_STATE_UPDATE_ID;
    _TITLE_DATA TitleData;

    FIELDS(nID, TitleData)
};

constexpr int32_t _PACKET_BROADCAST_TITLE_SELECT_ID = 15032;
struct _PACKET_BROADCAST_TITLE_SELECT
{
    int32_t nID = _PACKET_BROADCAST_TITLE_SELECT_ID;
    // Says whose title is shown. It is a creature's sequence ID in the zone, so it has meaning
    // only to clients that know that creature.
    int32_t nSequenceID = 0;
    _TITLE_DATA TitleData;

    FIELDS(nID, nSequenceID, TitleData)
};

constexpr int32_t _PACKET_REQUEST_TITLE_LEARN_ID = 15033;
struct _PACKET_REQUEST_TITLE_LEARN
{
    int32_t nID = _PACKET_REQUEST_TITLE_LEARN_ID;
    int32_t nTitleID = 0;

    FIELDS(nID, nTitleID)
};

constexpr int32_t _PACKET_RESPONSE_TITLE_LEARN_ID = 15034;
struct _PACKET_RESPONSE_TITLE_LEARN
{
    int32_t nID = _PACKET_RESPONSE_TITLE_LEARN_ID;
    int32_t nReturnCode = 0;
    std::array<_TITLE_DATA, 150> TitleData;

    FIELDS(nID, nReturnCode, TitleData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_PROPERTY_ID = 15035;
struct _PACKET_REQUEST_ITEM_PROPERTY
{
    int32_t nID = _PACKET_REQUEST_ITEM_PROPERTY_ID;
    int32_t nItemSerial = 0;
    int32_t nNeedItemSerial = 0;

    FIELDS(nID, nItemSerial, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_PROPERTY_ID = 15036;
// Follows the item combine response: item records first, then the equipment members, then the
// return code. Unlike that response it has no third record, so the changed item has to be read
// from ItemData.
struct _PACKET_RESPONSE_ITEM_PROPERTY
{
    int32_t nID = _PACKET_RESPONSE_ITEM_PROPERTY_ID;
    _ITEM_DATA ItemData;
    _ITEM_DATA NeedItemData;
    int32_t nEquipSerial = 0;
    int32_t nEquipPreset = 0;
    eEQUIPSLOT eEquipSlot{};
    int32_t nReturnCode = 0;

    FIELDS(nID, ItemData, NeedItemData, nEquipSerial, nEquipPreset, eEquipSlot, nReturnCode)
};

// ---- Packs and options -----------------------------------------------------------------------------------

constexpr int32_t _PACKET_BROADCAST_ITEM_PACK_RESULT_ID = 15037;
struct _PACKET_BROADCAST_ITEM_PACK_RESULT
{
    int32_t nID = _PACKET_BROADCAST_ITEM_PACK_RESULT_ID;
    int32_t nReturnCode = 0;
    std::array<_ITEM_DATA, 20> RecieveItemData;
    // One entry for each ePOINT value, indexed by the enum. The unary plus turns TOTAL_POINT into
    // a number usable as an array length, so adding a point type before it lengthens this packet,
    // and both ends must be built with the same enum.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nReturnCode, RecieveItemData, nPoint)
};

constexpr int32_t _PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST_ID = 15038;
// Opens the choice exchange: it gives the pack's serial and class ID, and
// _PACKET_REQUEST_ITEM_PACK_CHOICE sends both back with the player's choices. The list of choices
// itself is not included.
struct _PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST
{
    int32_t nID = _PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST_ID;
    int32_t nReturnCode = 0;
    int32_t nPackSerial = 0;
    int32_t nPackClass2ID = 0;

    FIELDS(nID, nReturnCode, nPackSerial, nPackClass2ID)
};

constexpr int32_t _PACKET_REQUEST_ITEM_PACK_CHOICE_ID = 15039;
struct _PACKET_REQUEST_ITEM_PACK_CHOICE
{
    int32_t nID = _PACKET_REQUEST_ITEM_PACK_CHOICE_ID;
    int32_t nPackSerial = 0;
    int32_t nPackClass2ID = 0;
    // Up to 20 choices, equal to the 20 item records in the response. Entries that are not used
    // stay 0, and no count is sent with them.
    std::array<int32_t, 20> nChoiceList{};

    FIELDS(nID, nPackSerial, nPackClass2ID, nChoiceList)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_PACK_CHOICE_ID = 15040;
struct _PACKET_RESPONSE_ITEM_PACK_CHOICE
{
    int32_t nID = _PACKET_RESPONSE_ITEM_PACK_CHOICE_ID;
    int32_t nReturnCode = 0;
    // The pack itself is reported apart from the items received from it, so a client can update
    // the pack and add the new items from one reply.
    _ITEM_DATA PackItemData;
    std::array<_ITEM_DATA, 20> RecieveItemData;

    FIELDS(nID, nReturnCode, PackItemData, RecieveItemData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_RANDOM_CHANGE_ID = 15041;
struct _PACKET_REQUEST_ITEM_RANDOM_CHANGE
{
    int32_t nID = _PACKET_REQUEST_ITEM_RANDOM_CHANGE_ID;
    int32_t nSerial = 0;

    FIELDS(nID, nSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_RANDOM_CHANGE_ID = 15042;
struct _PACKET_RESPONSE_ITEM_RANDOM_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_ITEM_RANDOM_CHANGE_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;
    // Same trio as in the item combine response, but here it follows the return code and the item
    // instead of preceding the return code.
    int32_t nEquipSerial = 0;
    int32_t nEquipPreset = 0;
    eEQUIPSLOT eEquipSlot{};

    FIELDS(nID, nReturnCode, ItemData, nEquipSerial, nEquipPreset, eEquipSlot)
};

constexpr int32_t _PACKET_REQUEST_ITEM_LOCK_CHANGE_ID = 15043;
struct _PACKET_REQUEST_ITEM_LOCK_CHANGE
{
    int32_t nID = _PACKET_REQUEST_ITEM_LOCK_CHANGE_ID;
    int32_t nSerial = 0;
    // Carries a value for the lock and not a bare toggle. A packet that names only the serial
    // therefore goes out with 0.
    int32_t nLock = 0;

    FIELDS(nID, nSerial, nLock)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_LOCK_CHANGE_ID = 15044;
struct _PACKET_RESPONSE_ITEM_LOCK_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_ITEM_LOCK_CHANGE_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, ItemData)
};

// ---- Others ----------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_RESTTIME_REWARD_ID = 15045;
struct _PACKET_REQUEST_RESTTIME_REWARD
{
    int32_t nID = _PACKET_REQUEST_RESTTIME_REWARD_ID;
    int32_t nAttendID = 0;
    // Sent as an integer flag beside nAttendID. It defaults to 0, so a claim that does not mention
    // it leaves it off.
    int32_t nDoubleChance = 0;

    FIELDS(nID, nAttendID, nDoubleChance)
};

constexpr int32_t _PACKET_RESPONSE_RESTTIME_REWARD_ID = 15046;
struct _PACKET_RESPONSE_RESTTIME_REWARD
{
    int32_t nID = _PACKET_RESPONSE_RESTTIME_REWARD_ID;
    int32_t nReturnCode = 0;
    int32_t nRestPoint = 0;
    _REWARD_DATA RewardData;

    FIELDS(nID, nReturnCode, nRestPoint, RewardData)
};

constexpr int32_t _PACKET_REQUEST_CHARACTER_INFO_ID = 15047;
// Has no payload, so the receiver must know from the connection whose character is meant.
struct _PACKET_REQUEST_CHARACTER_INFO
{
    int32_t nID = _PACKET_REQUEST_CHARACTER_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_CHARACTER_INFO_ID = 15048;
struct _PACKET_RESPONSE_CHARACTER_INFO
{
    int32_t nID = _PACKET_RESPONSE_CHARACTER_INFO_ID;
    int32_t nReturnCode = 0;
    _CHARACTER_INFO CharacterInfo;

    FIELDS(nID, nReturnCode, CharacterInfo)
};

constexpr int32_t _PACKET_REQUEST_ITEM_COMBINE_MAKING_ID = 15049;
// Names no materials, only the index and how many to make. The response lists the items involved,
// so a client learns from it which of its items changed.
struct _PACKET_REQUEST_ITEM_COMBINE_MAKING
{
    int32_t nID = _PACKET_REQUEST_ITEM_COMBINE_MAKING_ID;
    int32_t nCombineIndex = 0;
    int32_t nCount = 0;

    FIELDS(nID, nCombineIndex, nCount)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_COMBINE_MAKING_ID = 15050;
struct _PACKET_RESPONSE_ITEM_COMBINE_MAKING
{
    int32_t nID = _PACKET_RESPONSE_ITEM_COMBINE_MAKING_ID;
    std::array<_ITEM_DATA, 18> MaterialItemData;
    // Room for 99 results, against 18 material records. The request's nCount is a plain int32_t
    // with no such bound in its type, so code that fills this array has to keep within 99.
    std::array<_ITEM_DATA, 99> ResultItemData;
    int32_t nCount = 0;
    int32_t nResult = 0;
    int32_t nReturnCode = 0;

    FIELDS(nID, MaterialItemData, ResultItemData, nCount, nResult, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ITEM_DESTRUCTION_ID = 15051;
struct _PACKET_REQUEST_ITEM_DESTRUCTION
{
    int32_t nID = _PACKET_REQUEST_ITEM_DESTRUCTION_ID;
    // Up to 40 items in one request, without a count. As with the other serial lists, unused
    // entries are 0.
    std::array<int32_t, 40> nItemSerial{};

    FIELDS(nID, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_DESTRUCTION_ID = 15052;
struct _PACKET_RESPONSE_ITEM_DESTRUCTION
{
    int32_t nID = _PACKET_RESPONSE_ITEM_DESTRUCTION_ID;
    int32_t nReturnCode = 0;
    std::array<_ITEM_DATA, 40> ItemData;
    // Both result arrays hold 160 records, which is 4 x 40, an average of four results for each
    // item when the request is full. They are separate lists, so code must not treat one as the
    // continuation of the other.
    std::array<_ITEM_DATA, 160> ResultItemData;
    std::array<_ITEM_DATA, 160> ResultInvenItemData;

    FIELDS(nID, nReturnCode, ItemData, ResultItemData, ResultInvenItemData)
};

constexpr int32_t _PACKET_SEND_ABILITY_UPDATE_ID = 15054;
// The IDs step from 15052 to 15054 here, so an ID cannot be worked out by counting declarations.
// The payload is the full ability array, the same as in _PACKET_BROADCAST_PLAYER_ABILITY, which
// differs in its ID.
struct _PACKET_SEND_ABILITY_UPDATE
{
    int32_t nID = _PACKET_SEND_ABILITY_UPDATE_ID;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};

    FIELDS(nID, fAbility)
};

// ---- Schedules and the guild arena -----------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ARENA_TEAM_SEASON_TABLE_ID = 15055; // unused
struct _PACKET_REQUEST_ARENA_TEAM_SEASON_TABLE
{
    int32_t nID = _PACKET_REQUEST_ARENA_TEAM_SEASON_TABLE_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_TEAM_SEASON_TABLE_ID = 15056; // unused
struct _PACKET_RESPONSE_ARENA_TEAM_SEASON_TABLE
{
    int32_t nID = _PACKET_RESPONSE_ARENA_TEAM_SEASON_TABLE_ID;
    int32_t nReturnCode = 0;
    std::array<_ARENA_SEASON, 30> ArenaSeason;

    FIELDS(nID, nReturnCode, ArenaSeason)
};

constexpr int32_t _PACKET_REQUEST_TABLE_SCHEDULE_ID = 15057;
struct _PACKET_REQUEST_TABLE_SCHEDULE
{
    int32_t nID = _PACKET_REQUEST_TABLE_SCHEDULE_ID;
    // Selects which schedule is wanted. The response returns a single _ARENA_SCHEDULE and does not
    // repeat this number beside it.
    int32_t nTablelID = 0;

    FIELDS(nID, nTablelID)
};

constexpr int32_t _PACKET_RESPONSE_TABLE_SCHEDULE_ID = 15058;
struct _PACKET_RESPONSE_TABLE_SCHEDULE
{
    int32_t nID = _PACKET_RESPONSE_TABLE_SCHEDULE_ID;
    int32_t nReturnCode = 0;
    _ARENA_SCHEDULE Schedule;

    FIELDS(nID, nReturnCode, Schedule)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_ARENA_ID = 15059;
struct _PACKET_REQUEST_MUNPA_ARENA
{
    int32_t nID = _PACKET_REQUEST_MUNPA_ARENA_ID;
    // Guild and player IDs are unsigned here, while most other IDs in these packets are int32_t.
    // Comparing the two kinds converts the signed value, so -1 would equal 4,294,967,295.
    uint32_t dwMunpaID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwMunpaID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_ARENA_ID = 15060;
struct _PACKET_RESPONSE_MUNPA_ARENA
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_ARENA_ID;
    int32_t nReturnCode = 0;
    _MUNPA_ARENA MunpaArena;

    FIELDS(nID, nReturnCode, MunpaArena)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_ARENA_RECEIPT_CANCEL_ID = 15061;
// Names only the guild. The other arena requests that name a guild also carry a player ID.
struct _PACKET_REQUEST_MUNPA_ARENA_RECEIPT_CANCEL
{
    int32_t nID = _PACKET_REQUEST_MUNPA_ARENA_RECEIPT_CANCEL_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL_ID = 15062;
struct _PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL_ID;
    int32_t nReturnCode = 0;
    // Same record as in the reply to _PACKET_REQUEST_MUNPA_ARENA, so a client can refresh its
    // arena state with the same code after a cancel.
    _MUNPA_ARENA MunpaArena;

    FIELDS(nID, nReturnCode, MunpaArena)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_ARENA_BATTLE_INFO_ID = 15063;
struct _PACKET_REQUEST_MUNPA_ARENA_BATTLE_INFO
{
    int32_t nID = _PACKET_REQUEST_MUNPA_ARENA_BATTLE_INFO_ID;
    uint32_t dwMunpaID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwMunpaID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO_ID = 15064;
struct _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO_ID;
    int32_t nReturnCode = 0;
    // Two entries, like nKill and nSpawn, and not one for each ePOINT value as members of this
    // name have elsewhere. Indexing it with an ePOINT value above 1 would run past its end.
    std::array<int32_t, 2> nPoint{};
    std::array<int32_t, 2> nKill{};
    std::array<int32_t, 2> nSpawn{};
    // One flat list of 30 players. It is not divided to match the two-entry arrays above.
    std::array<_ARENA_PLAYER, 30> ArenaPlayer;

    FIELDS(nID, nReturnCode, nPoint, nKill, nSpawn, ArenaPlayer)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_ARENA_SHOP_INFO_ID = 15065;
struct _PACKET_REQUEST_MUNPA_ARENA_SHOP_INFO
{
    int32_t nID = _PACKET_REQUEST_MUNPA_ARENA_SHOP_INFO_ID;
    // Comes before the guild and player IDs, so the order differs from the other arena requests.
    // The response does not repeat it, and a client with several shops open has to remember which
    // one it asked about.
    int32_t nShopID = 0;
    uint32_t dwMunpaID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nShopID, dwMunpaID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO_ID = 15066;
struct _PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaPoint = 0;
    int32_t nArenaPoint = 0;

    FIELDS(nID, nReturnCode, nMunpaPoint, nArenaPoint)
};
