/*
 * Declares the item, costume, skill and stone requests, which all hand their packet to the shared
 * PacketDispatcher base. A caller passes a listener for the reply, then the values; the answer
 * reaches only the listener, because the methods return void. Virtual inheritance lets this group
 * be combined with others around one dispatcher. Packet structs are merely declared here, so a
 * change to their fields affects the source file and not this header.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of items, such as their use, equipment, storage, sale and improvement, and of skill presets.
class ItemPackets : public virtual PacketDispatcher
{
public:
    // The order is preset, slot, serial. Preset and serial are both int32_t, so swapping these two
    // isn't reported by the compiler.
    void Send_ReqEquipItem(const PacketListener<struct _PACKET_RESPONSE_ITEM_EQUIP>& action, int32_t nEquipPreset,
                           eEQUIPSLOT eEquipSlot, int32_t nSerial);
    void Send_ReqUnEquipItem(const PacketListener<struct _PACKET_RESPONSE_ITEM_UNEQUIP>& action, int32_t nEquipPreset,
                             eEQUIPSLOT eEquipSlot, int32_t nSerial);
    void Send_ReqPresetItem(const PacketListener<struct _PACKET_RESPONSE_ITEM_PRESET>& action, int32_t nEquipPreset);
    void Send_ReqEquipCostume(const PacketListener<struct _PACKET_RESPONSE_COSTUME_EQUIP>& action,
                              int32_t nCostumePreset, eCOSTUMESLOT eCostumeSlot, int32_t nSerial);
    void Send_ReqUnEquipCostume(const PacketListener<struct _PACKET_RESPONSE_COSTUME_UNEQUIP>& action,
                                int32_t nCostumePreset, eCOSTUMESLOT eCostumeSlot, int32_t nSerial);
    void Send_ReqPresetCostume(const PacketListener<struct _PACKET_RESPONSE_COSTUME_PRESET>& action,
                               int32_t nCostumePreset);
    // Addresses one slot within one preset; call it once for each slot that should change.
    void Send_ReqCostumeHide(const PacketListener<struct _PACKET_RESPONSE_COSTUME_HIDE>& action, int32_t nCostumePreset,
                             eCOSTUMESLOT eCostumeSlot, int32_t nHide);
    // The preset comes last here, while the equipment and costume methods take it first. Skill 30
    // in slot 2 of preset 1 is passed as 30, 2, 1.
    void Send_ReqSkillEquip(const PacketListener<struct _PACKET_RESPONSE_SKILL_EQUIP>& action, int32_t nSkillID,
                            int32_t nSkillSlot, int32_t nPreset);
    void Send_ReqSkillUnEquip(const PacketListener<struct _PACKET_RESPONSE_SKILL_UNEQUIP>& action, int32_t nSkillID,
                              int32_t nSkillSlot, int32_t nPreset);
    // The preset is first again, followed by the list. The memory behind the span must stay valid
    // at least until the call returns.
    void Send_ReqAutoSkill(const PacketListener<struct _PACKET_RESPONSE_AUTO_SKILL>& action, int32_t nPreset,
                           std::span<const int32_t> nAutoSkill);
    void Send_ReqInventorySort(const PacketListener<struct _PACKET_RESPONSE_INVENTORY_SORT>& action);
    void Send_ReqDeckPresetChange(const PacketListener<struct _PACKET_RESPONSE_DECK_PRESET_CHANGE>& action,
                                  int32_t nPreset);
    void Send_ReqDeckString(const PacketListener<struct _PACKET_RESPONSE_DECK_STRING>& action, int32_t nPreset,
                            std::string_view szName);
    void Send_ReqDeckBattlePowerInfo(const PacketListener<struct _PACKET_RESPONSE_DECK_BATTLE_POWER_INFO>& action);
    // The last parameter may be left out, which passes a default-made debug listener. It is typed
    // on the request, while `action` is typed on the reply.
    void Send_ReqItemStorageSlotIn(const PacketListener<struct _PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN>& action,
                                   int32_t nSerial, int32_t nCount,
                                   const DebugListener<struct _PACKET_REQUEST_ITEM_STORAGE_SLOT_IN>& actionDebug = {});
    void
    Send_ReqItemStorageSlotOut(const PacketListener<struct _PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT>& action,
                               int32_t nSerial, int32_t nCount,
                               const DebugListener<struct _PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT>& actionDebug = {});
    void Send_ReqDrinkPotion(const PacketListener<struct _PACKET_RESPONSE_DRINK_POTION>& action, int32_t nPotionSerial);
    void Send_ReqUseItem(const PacketListener<struct _PACKET_RESPONSE_ITEM_USE>& action, int32_t nItemSerial,
                         int32_t nCount);
    // Serials and counts are two lists of the same type, with the serials first. Swapping them
    // compiles, so check the order at each call.
    void Send_ReqItemSell(const PacketListener<struct _PACKET_RESPONSE_ITEM_SELL>& action,
                          std::span<const int32_t> nSerial, std::span<const int32_t> nCount);
    void Send_ReqItemLevelUp(const PacketListener<struct _PACKET_RESPONSE_ITEM_LEVEL_UP>& action, int32_t nItemSerial,
                             std::span<const int32_t> nNeedItemSerial);
    // The spelling Enchnat runs through the method and both packet names, so renaming it means
    // changing the protocol definitions too.
    void Send_ReqItemEnchnat(const PacketListener<struct _PACKET_RESPONSE_ITEM_ENCHNAT>& action, int32_t nItemSerial,
                             int32_t nNeedItemSerial, int32_t nDefenseItemSerial, int32_t nLuckyItemSerial,
                             const DebugListener<struct _PACKET_REQUEST_ITEM_ENCHNAT>& actionDebug = {});
    // Takes a list of needed items, while Send_ReqItemTranscend takes exactly one.
    void Send_ReqItemEvolution(const PacketListener<struct _PACKET_RESPONSE_ITEM_EVOLUTION>& action,
                               int32_t nItemSerial, std::span<const int32_t> nNeedItemSerial);
    void Send_ReqItemCombine(const PacketListener<struct _PACKET_RESPONSE_ITEM_COMBINE>& action, int32_t nItemSerial,
                             int32_t nMaterialSerial);
    // Target item and stone slot come before the list of needed serials.
    void Send_ReqStoneLevelUp(const PacketListener<struct _PACKET_RESPONSE_STONE_LEVEL_UP>& action, int32_t nItemSerial,
                              int32_t nStoneSlot, std::span<const int32_t> nNeedItemSerial);
    void Send_ReqStoneEvolution(const PacketListener<struct _PACKET_RESPONSE_STONE_EVOLUTION>& action,
                                int32_t nItemSerial);
    void Send_ReqItemTranscend(const PacketListener<struct _PACKET_RESPONSE_ITEM_TRANSCEND>& action,
                               int32_t nItemSerial, int32_t nNeedItemSerial);
    // The first value is a combination index, not an item serial as in Send_ReqItemCombine.
    void Send_ReqSkillCombine(const PacketListener<struct _PACKET_RESPONSE_COMBINE>& action, int32_t nCombineIndex,
                              std::span<const int32_t> nMaterialSerial);
    // Order is stone, item, slot. Send_ReqStoneSlotOut begins with the slot and takes no stone
    // serial.
    void Send_ReqStoneSlotIn(const PacketListener<struct _PACKET_RESPONSE_STONE_SLOT_IN>& action, int32_t nStoneSerial,
                             int32_t nItemSerial, int32_t nSlot);
    void Send_ReqStoneSlotOut(const PacketListener<struct _PACKET_RESPONSE_STONE_SLOT_OUT>& action, int32_t nStoneSlot,
                              int32_t nItemSerial);
    void Send_ReqItemProperty(const PacketListener<struct _PACKET_RESPONSE_ITEM_PROPERTY>& action, int32_t nItemSerial,
                              int32_t nNeedItemSerial);
    // The pack is described by two numbers, its serial and its class ID, and both must belong to
    // the same pack.
    void Send_ReqItemPackChoice(const PacketListener<struct _PACKET_RESPONSE_ITEM_PACK_CHOICE>& action,
                                int32_t nPackSerial, int32_t nPackClass2ID, std::span<const int32_t> nChoiceList);
    void Send_ReqItemRandomChange(const PacketListener<struct _PACKET_RESPONSE_ITEM_RANDOM_CHANGE>& action,
                                  int32_t nSerial);
    void Send_ReqItemLockChange(const PacketListener<struct _PACKET_RESPONSE_ITEM_LOCK_CHANGE>& action, int32_t nSerial,
                                int32_t nLock);
    // The count is how often or how many to make in one request; materials aren't passed.
    void Send_ReqItemCombineMaking(const PacketListener<struct _PACKET_RESPONSE_ITEM_COMBINE_MAKING>& action,
                                   int32_t nCombineIndex, int32_t nCount);
    // Takes a span even for a single item, so wrap one serial in an array of one element.
    void Send_ReqItemDestruction(const PacketListener<struct _PACKET_RESPONSE_ITEM_DESTRUCTION>& action,
                                 std::span<const int32_t> nItemSerial);
};
