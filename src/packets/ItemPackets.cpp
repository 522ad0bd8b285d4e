/*
 * Turns each call into one request packet and hands it, with the caller's listener, to `request`
 * of the dispatcher. The methods keep no state and don't depend on one another, so this code
 * demands no order of calls. Values go into the packet as given; only spans pass through `arrayOf`
 * first. The results come later through the listener, as these methods return nothing. The three
 * protocol headers are needed because the class header merely declares the packet structs, and a
 * struct must be complete before it can be filled in here.
 */
#include "packets/ItemPackets.h"

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/Upgrades.h"

void ItemPackets::Send_ReqEquipItem(const PacketListener<_PACKET_RESPONSE_ITEM_EQUIP>& action, int32_t nEquipPreset,
                                    eEQUIPSLOT eEquipSlot, int32_t nSerial)
{
    // Designated initializers must follow the order in which the struct declares its fields, which
    // is not the order of the parameters. Preset 1 and serial 500 arrive as the second and fourth
    // arguments, yet the serial is written first. The names keep the mapping right; a field left
    // out would silently get its default value.
    request(_PACKET_REQUEST_ITEM_EQUIP{.nSerial = nSerial, .nEquipPreset = nEquipPreset, .eEquipSlot = eEquipSlot},
            action);
}

void ItemPackets::Send_ReqUnEquipItem(const PacketListener<_PACKET_RESPONSE_ITEM_UNEQUIP>& action, int32_t nEquipPreset,
                                      eEQUIPSLOT eEquipSlot, int32_t nSerial)
{
    // Sends the serial along with preset and slot, so taking an item off needs the same three
    // values as putting it on.
    request(_PACKET_REQUEST_ITEM_UNEQUIP{.nSerial = nSerial, .nEquipPreset = nEquipPreset, .eEquipSlot = eEquipSlot},
            action);
}

void ItemPackets::Send_ReqPresetItem(const PacketListener<_PACKET_RESPONSE_ITEM_PRESET>& action, int32_t nEquipPreset)
{
    // Carries the preset number alone; the caller doesn't list the items that belong to it.
    request(_PACKET_REQUEST_ITEM_PRESET{.nEquipPreset = nEquipPreset}, action);
}

void ItemPackets::Send_ReqEquipCostume(const PacketListener<_PACKET_RESPONSE_COSTUME_EQUIP>& action,
                                       int32_t nCostumePreset, eCOSTUMESLOT eCostumeSlot, int32_t nSerial)
{
    // Costumes have their own packets, preset numbers and slot enum, so an equipment slot can't be
    // put here by mistake: one enum type doesn't convert to another.
    request(_PACKET_REQUEST_COSTUME_EQUIP{.nSerial = nSerial,
                                          .nCostumePreset = nCostumePreset,
                                          .eCostumeSlot = eCostumeSlot},
            action);
}

void ItemPackets::Send_ReqUnEquipCostume(const PacketListener<_PACKET_RESPONSE_COSTUME_UNEQUIP>& action,
                                         int32_t nCostumePreset, eCOSTUMESLOT eCostumeSlot, int32_t nSerial)
{
    request(_PACKET_REQUEST_COSTUME_UNEQUIP{.nSerial = nSerial,
                                            .nCostumePreset = nCostumePreset,
                                            .eCostumeSlot = eCostumeSlot},
            action);
}

void ItemPackets::Send_ReqPresetCostume(const PacketListener<_PACKET_RESPONSE_COSTUME_PRESET>& action,
                                        int32_t nCostumePreset)
{
    request(_PACKET_REQUEST_COSTUME_PRESET{.nCostumePreset = nCostumePreset}, action);
}

void ItemPackets::Send_ReqCostumeHide(const PacketListener<_PACKET_RESPONSE_COSTUME_HIDE>& action,
                                      int32_t nCostumePreset, eCOSTUMESLOT eCostumeSlot, int32_t nHide)
{
    // The flag stays an integer and isn't reduced to 0 or 1 here. A single costume slot of one
    // preset is addressed, not the whole preset.
    request(
        _PACKET_REQUEST_COSTUME_HIDE{.nCostumePreset = nCostumePreset, .eCostumeSlot = eCostumeSlot, .nHide = nHide},
        action);
}

void ItemPackets::Send_ReqSkillEquip(const PacketListener<_PACKET_RESPONSE_SKILL_EQUIP>& action, int32_t nSkillID,
                                     int32_t nSkillSlot, int32_t nPreset)
{
    // The field order equals the parameter order here. All three are int32_t, so only the names
    // guard against a swap.
    request(_PACKET_REQUEST_SKILL_EQUIP{.nSkillID = nSkillID, .nSkillSlot = nSkillSlot, .nPreset = nPreset}, action);
}

void ItemPackets::Send_ReqSkillUnEquip(const PacketListener<_PACKET_RESPONSE_SKILL_UNEQUIP>& action, int32_t nSkillID,
                                       int32_t nSkillSlot, int32_t nPreset)
{
    request(_PACKET_REQUEST_SKILL_UNEQUIP{.nSkillID = nSkillID, .nSkillSlot = nSkillSlot, .nPreset = nPreset}, action);
}

void ItemPackets::Send_ReqAutoSkill(const PacketListener<_PACKET_RESPONSE_AUTO_SKILL>& action, int32_t nPreset,
                                    std::span<const int32_t> nAutoSkill)
{
    // The span is just a view of the caller's memory; `arrayOf` converts it for the packet's array
    // field. The order of the elements is the caller's to get right, as nothing is sorted here.
    request(_PACKET_REQUEST_AUTO_SKILL{.nPreset = nPreset, .nAutoSkill = arrayOf(nAutoSkill)}, action);
}

void ItemPackets::Send_ReqInventorySort(const PacketListener<_PACKET_RESPONSE_INVENTORY_SORT>& action)
{
    // The packet has no values to fill in, but the empty braces are still needed to create the
    // object whose type selects the request.
    request(_PACKET_REQUEST_INVENTORY_SORT{}, action);
}

void ItemPackets::Send_ReqDeckPresetChange(const PacketListener<_PACKET_RESPONSE_DECK_PRESET_CHANGE>& action,
                                           int32_t nPreset)
{
    request(_PACKET_REQUEST_DECK_PRESET_CHANGE{.nPreset = nPreset}, action);
}

void ItemPackets::Send_ReqDeckString(const PacketListener<_PACKET_RESPONSE_DECK_STRING>& action, int32_t nPreset,
                                     std::string_view szName)
{
    // An empty name is handed on like any other, without a special case.
    request(_PACKET_REQUEST_DECK_STRING{.nPreset = nPreset, .szName = szName}, action);
}

void ItemPackets::Send_ReqDeckBattlePowerInfo(const PacketListener<_PACKET_RESPONSE_DECK_BATTLE_POWER_INFO>& action)
{
    request(_PACKET_REQUEST_DECK_BATTLE_POWER_INFO{}, action);
}

void ItemPackets::Send_ReqItemStorageSlotIn(const PacketListener<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN>& action,
                                            int32_t nSerial, int32_t nCount,
                                            const DebugListener<_PACKET_REQUEST_ITEM_STORAGE_SLOT_IN>& actionDebug)
{
    // The debug listener is typed on the request struct and not on the reply, so it must change
    // together with the packet built here. The default for it stands in the header, since a
    // default argument may be given only once.
    request(_PACKET_REQUEST_ITEM_STORAGE_SLOT_IN{.nSerial = nSerial, .nCount = nCount}, action, actionDebug);
}

void ItemPackets::Send_ReqItemStorageSlotOut(const PacketListener<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT>& action,
                                             int32_t nSerial, int32_t nCount,
                                             const DebugListener<_PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT>& actionDebug)
{
    // Mirrors Send_ReqItemStorageSlotIn with the same two fields. The packet type alone decides
    // the direction, so keep request, reply and debug listener all on the same side.
    request(_PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT{.nSerial = nSerial, .nCount = nCount}, action, actionDebug);
}

void ItemPackets::Send_ReqDrinkPotion(const PacketListener<_PACKET_RESPONSE_DRINK_POTION>& action,
                                      int32_t nPotionSerial)
{
    request(_PACKET_REQUEST_DRINK_POTION{.nPotionSerial = nPotionSerial}, action);
}

void ItemPackets::Send_ReqUseItem(const PacketListener<_PACKET_RESPONSE_ITEM_USE>& action, int32_t nItemSerial,
                                  int32_t nCount)
{
    // Unlike Send_ReqDrinkPotion, which sends one serial, this also carries a count, so several
    // pieces can be asked for in one packet.
    request(_PACKET_REQUEST_ITEM_USE{.nItemSerial = nItemSerial, .nCount = nCount}, action);
}

void ItemPackets::Send_ReqItemSell(const PacketListener<_PACKET_RESPONSE_ITEM_SELL>& action,
                                   std::span<const int32_t> nSerial, std::span<const int32_t> nCount)
{
    // The two spans are converted separately and their lengths aren't compared. Where an entry of
    // one belongs to an entry of the other, as with serials {10, 11} and counts {1, 5}, the caller
    // has to keep them in step.
    request(_PACKET_REQUEST_ITEM_SELL{.nSerial = arrayOf(nSerial), .nCount = arrayOf(nCount)}, action);
}

void ItemPackets::Send_ReqItemLevelUp(const PacketListener<_PACKET_RESPONSE_ITEM_LEVEL_UP>& action, int32_t nItemSerial,
                                      std::span<const int32_t> nNeedItemSerial)
{
    // The first serial is the item to improve, and the list holds the serials it needs. They are
    // separate fields, so the target isn't added to the list here.
    request(_PACKET_REQUEST_ITEM_LEVEL_UP{.nItemSerial = nItemSerial, .nNeedItemSerial = arrayOf(nNeedItemSerial)},
            action);
}

void ItemPackets::Send_ReqItemEnchnat(const PacketListener<_PACKET_RESPONSE_ITEM_ENCHNAT>& action, int32_t nItemSerial,
                                      int32_t nNeedItemSerial, int32_t nDefenseItemSerial, int32_t nLuckyItemSerial,
                                      const DebugListener<_PACKET_REQUEST_ITEM_ENCHNAT>& actionDebug)
{
    // The item and the three others are told apart only by field name, as all four are int32_t
    // serials. A zero gets no special treatment here and is handed on as it is.
    request(_PACKET_REQUEST_ITEM_ENCHNAT{.nItemSerial = nItemSerial,
                                         .nNeedItemSerial = nNeedItemSerial,
                                         .nDefenseItemSerial = nDefenseItemSerial,
                                         .nLuckyItemSerial = nLuckyItemSerial},
            action, actionDebug);
}

void ItemPackets::Send_ReqItemEvolution(const PacketListener<_PACKET_RESPONSE_ITEM_EVOLUTION>& action,
                                        int32_t nItemSerial, std::span<const int32_t> nNeedItemSerial)
{
    // Has the same fields as the level-up request, so the packet type is the sole difference. A
    // copied body must have both request and listener type changed.
    request(_PACKET_REQUEST_ITEM_EVOLUTION{.nItemSerial = nItemSerial, .nNeedItemSerial = arrayOf(nNeedItemSerial)},
            action);
}

void ItemPackets::Send_ReqItemCombine(const PacketListener<_PACKET_RESPONSE_ITEM_COMBINE>& action, int32_t nItemSerial,
                                      int32_t nMaterialSerial)
{
    request(_PACKET_REQUEST_ITEM_COMBINE{.nItemSerial = nItemSerial, .nMaterialSerial = nMaterialSerial}, action);
}

void ItemPackets::Send_ReqStoneLevelUp(const PacketListener<_PACKET_RESPONSE_STONE_LEVEL_UP>& action,
                                       int32_t nItemSerial, int32_t nStoneSlot,
                                       std::span<const int32_t> nNeedItemSerial)
{
    // The stone is addressed by the item that holds it and the slot, not by a serial of its own.
    request(_PACKET_REQUEST_STONE_LEVEL_UP{.nItemSerial = nItemSerial,
                                           .nStoneSlot = nStoneSlot,
                                           .nNeedItemSerial = arrayOf(nNeedItemSerial)},
            action);
}

void ItemPackets::Send_ReqStoneEvolution(const PacketListener<_PACKET_RESPONSE_STONE_EVOLUTION>& action,
                                         int32_t nItemSerial)
{
    // No slot or material is sent, in contrast to Send_ReqStoneLevelUp: one serial is the whole
    // request.
    request(_PACKET_REQUEST_STONE_EVOLUTION{.nItemSerial = nItemSerial}, action);
}

void ItemPackets::Send_ReqItemTranscend(const PacketListener<_PACKET_RESPONSE_ITEM_TRANSCEND>& action,
                                        int32_t nItemSerial, int32_t nNeedItemSerial)
{
    // Takes exactly one needed item, so there is no list to convert as in the evolution request.
    request(_PACKET_REQUEST_ITEM_TRANSCEND{.nItemSerial = nItemSerial, .nNeedItemSerial = nNeedItemSerial}, action);
}

void ItemPackets::Send_ReqSkillCombine(const PacketListener<_PACKET_RESPONSE_COMBINE>& action, int32_t nCombineIndex,
                                       std::span<const int32_t> nMaterialSerial)
{
    // The packet pair is named plainly COMBINE, without the word skill. It is distinct from the
    // ITEM_COMBINE pair, which takes a target serial instead of an index.
    request(_PACKET_REQUEST_COMBINE{.nCombineIndex = nCombineIndex, .nMaterialSerial = arrayOf(nMaterialSerial)},
            action);
}

void ItemPackets::Send_ReqStoneSlotIn(const PacketListener<_PACKET_RESPONSE_STONE_SLOT_IN>& action,
                                      int32_t nStoneSerial, int32_t nItemSerial, int32_t nSlot)
{
    // Both the stone and the item are given by serial. Stone 70 into slot 2 of item 500 is sent as
    // 70, 500, 2.
    request(_PACKET_REQUEST_STONE_SLOT_IN{.nStoneSerial = nStoneSerial, .nItemSerial = nItemSerial, .nSlot = nSlot},
            action);
}

void ItemPackets::Send_ReqStoneSlotOut(const PacketListener<_PACKET_RESPONSE_STONE_SLOT_OUT>& action,
                                       int32_t nStoneSlot, int32_t nItemSerial)
{
    // The stone's serial isn't needed to take it out. Undoing the example above is 2, 500, with
    // the slot first.
    request(_PACKET_REQUEST_STONE_SLOT_OUT{.nStoneSlot = nStoneSlot, .nItemSerial = nItemSerial}, action);
}

void ItemPackets::Send_ReqItemProperty(const PacketListener<_PACKET_RESPONSE_ITEM_PROPERTY>& action,
                                       int32_t nItemSerial, int32_t nNeedItemSerial)
{
    request(_PACKET_REQUEST_ITEM_PROPERTY{.nItemSerial = nItemSerial, .nNeedItemSerial = nNeedItemSerial}, action);
}

void ItemPackets::Send_ReqItemPackChoice(const PacketListener<_PACKET_RESPONSE_ITEM_PACK_CHOICE>& action,
                                         int32_t nPackSerial, int32_t nPackClass2ID,
                                         std::span<const int32_t> nChoiceList)
{
    // The chosen entries go out as a list, so one packet can carry several choices from the same
    // pack.
    request(_PACKET_REQUEST_ITEM_PACK_CHOICE{.nPackSerial = nPackSerial,
                                             .nPackClass2ID = nPackClass2ID,
                                             .nChoiceList = arrayOf(nChoiceList)},
            action);
}

void ItemPackets::Send_ReqItemRandomChange(const PacketListener<_PACKET_RESPONSE_ITEM_RANDOM_CHANGE>& action,
                                           int32_t nSerial)
{
    request(_PACKET_REQUEST_ITEM_RANDOM_CHANGE{.nSerial = nSerial}, action);
}

void ItemPackets::Send_ReqItemLockChange(const PacketListener<_PACKET_RESPONSE_ITEM_LOCK_CHANGE>& action,
                                         int32_t nSerial, int32_t nLock)
{
    // The caller states the wanted lock value, and nothing here toggles or reads the present one.
    request(_PACKET_REQUEST_ITEM_LOCK_CHANGE{.nSerial = nSerial, .nLock = nLock}, action);
}

void ItemPackets::Send_ReqItemCombineMaking(const PacketListener<_PACKET_RESPONSE_ITEM_COMBINE_MAKING>& action,
                                            int32_t nCombineIndex, int32_t nCount)
{
    // Sends an index and a count without any material serials, whereas Send_ReqSkillCombine sends
    // an index with them.
    request(_PACKET_REQUEST_ITEM_COMBINE_MAKING{.nCombineIndex = nCombineIndex, .nCount = nCount}, action);
}

void ItemPackets::Send_ReqItemDestruction(const PacketListener<_PACKET_RESPONSE_ITEM_DESTRUCTION>& action,
                                          std::span<const int32_t> nItemSerial)
{
    // One packet covers the whole list. An empty span isn't filtered out, so a caller with nothing
    // to destroy should skip the call.
    request(_PACKET_REQUEST_ITEM_DESTRUCTION{.nItemSerial = arrayOf(nItemSerial)}, action);
}
