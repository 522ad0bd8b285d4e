#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"
#include "engine/Task.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "player/AbilitySum.h"

#include <span>
#include <utility>
#include <vector>

struct _CREATURE_PC;
struct _PACKET_RESPONSE_ABILITY_INFO;
struct _PET_DATA;
struct _TABLE_ITEM;

/// Abilities of the player's character, by source and in total. Also calculates the abilities with other equipment, so that
/// windows can compare items. The slot -1 means "no slot".
///
///     PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
///     own.AbilityCharater(*item, eEQUIPSLOT(slot)).power()         // the battle power with that item
///     own.AbilityCompare(*item, row->dwEquipItemType)              // the differences to the equipped item
class PlayerAbilityInfo : public Object, public AbilitySum
{
public:
    // ---- Received from the server
    _ABILITY_INFO baseAbility, itemAbility, starAbility, monsterBookAbility, gradeAbility, passiveAbility, petAbility,
        titleAbility, achieveAbility, addAbility, auraAbility, arenaAbility, effectAbility, clothBookAbility,
        haveCharaterAbility, percentAbility, guildPassiveAbility;

    // ---- Calculated
    _ABILITY_INFO sajeAbility;    // mentor group
    _ABILITY_INFO petItemAbility; // equipment of the pets
    _ABILITY_INFO withoutItemAbility;
    _ABILITY_INFO charaterAbility; // total

    /// Returns the character's record, or null.
    Held<_CREATURE_PC> creaturePC() const;

    /// Waits until there is a character, then requests its abilities from the server.
    void RefreshAbilityInfo(Action actionResponse = {});
    void Send_ReqAbilityInfo(Action actionResponse = {});
    void Apply(const _PACKET_RESPONSE_ABILITY_INFO& reply);
    /// Recalculates the abilities that come from the mentor group. Call it after each change of the group.
    void UpdateSajeAbility();

    // ---- Totals
    /// Returns the total abilities of equipped items, including set bonuses. `changeItem` replaces the item in `slot`; -1:
    /// replaces none.
    _ABILITY_INFO GetItemAbility(std::span<const _ITEM_DATA> itemDatas, int32_t slot = -1,
                                 const _ITEM_DATA& changeItem = {});
    /// Returns by how much the abilities of a pet's equipment would change with `changeItem` in `slot`.
    _ABILITY_INFO GetItemAbility(const _PET_DATA& petData, ePETEQUIPSLOT slot, const _ITEM_DATA& changeItem);
    /// Returns the character's total abilities with this equipment and these costumes.
    _ABILITY_INFO CalculateAbilityCharater(const _ABILITY_INFO& abilityEquip,
                                           const _ABILITY_INFO& abilityCostume) const;

    // ---- Preview with another item in a slot
    _ABILITY_INFO AbilityCharater(const _ITEM_DATA& itemData, eEQUIPSLOT slot);
    _ABILITY_INFO AbilityCharater(const _ITEM_DATA& itemData, eCOSTUMESLOT slot);
    /// Returns the abilities of equipment and costumes only, with the item in a slot.
    _ABILITY_INFO AbilityPreview(const _ITEM_DATA& itemData, eEQUIPSLOT slot);
    _ABILITY_INFO AbilityPreview(const _ITEM_DATA& itemData, eCOSTUMESLOT slot);
    /// Returns the differences between the item and the equipped one. All 0 for couple rings and items without a slot on the
    /// character.
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, eEQUIPTYPE type) const;
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, eEQUIPSLOT slot) const;
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, eCOSTUMESLOT slot) const;
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, ePETEQUIPSLOT slot, const _PET_DATA& petData) const;

    // ---- Battle power with an item
    int32_t GetEquipPower(const _ITEM_DATA& itemData) const;
    /// Returns the battle power that the character would have with a new item of these properties. 0 for couple rings and
    /// items without a slot on the character.
    int32_t GetEquipPower(int32_t nItemID, int32_t nLevel, int32_t nEnchant) const;
    /// Whether the item is for the character's class, and GetEquipPower() for the item exceeds the character's battle power.
    /// False for an equipped item.
    bool IsBetter(const _ITEM_DATA& itemData, const _TABLE_ITEM& tblItem) const;

private:
    Task RefreshWithCharacter(Action actionResponse);

    /// Calculates the abilities of equipment and of costumes, with the item in a slot. False without a slot or a character.
    bool wear(const _ITEM_DATA& itemData, int32_t equipSlot, int32_t costumeSlot, _ABILITY_INFO& abilityEquip,
              _ABILITY_INFO& abilityCostume);
};
