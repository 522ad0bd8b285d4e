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

/// The abilities of the own character. The server tells them by where they come from; what equipment adds is computed
/// here, so that a window can show what another item would change.
///
///     PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
///     own.AbilityCharater(*item, eEQUIPSLOT(slot)).power()         // the battle power with that item
///     own.AbilityCompare(*item, row->dwEquipItemType)              // what is gained and lost by it
///
/// Without an own character all that is computed is zero. A slot of -1 is none.
class PlayerAbilityInfo : public Object, public AbilitySum
{
public:
    // ---- As the server told them last
    _ABILITY_INFO baseAbility, itemAbility, starAbility, monsterBookAbility, gradeAbility, passiveAbility, petAbility,
        titleAbility, achieveAbility, addAbility, auraAbility, arenaAbility, effectAbility, clothBookAbility,
        haveCharaterAbility, percentAbility, guildPassiveAbility;

    // ---- Computed
    _ABILITY_INFO sajeAbility;    // from the mentor group
    _ABILITY_INFO petItemAbility; // from what the pets wear
    _ABILITY_INFO withoutItemAbility;
    _ABILITY_INFO charaterAbility; // the total

    /// The own character, or none.
    Held<_CREATURE_PC> creaturePC() const;

    /// Asks the server, as soon as there is an own character.
    void RefreshAbilityInfo(Action actionResponse = {});
    void Send_ReqAbilityInfo(Action actionResponse = {});
    void Apply(const _PACKET_RESPONSE_ABILITY_INFO& reply);
    /// When the mentor group has changed.
    void UpdateSajeAbility();

    // ---- Totals
    /// Of equipment or costumes, with their set bonuses, and with another item in one slot.
    _ABILITY_INFO GetItemAbility(std::span<const _ITEM_DATA> itemDatas, int32_t slot = -1,
                                 const _ITEM_DATA& changeItem = {});
    /// What another item would add to the equipment of a pet.
    _ABILITY_INFO GetItemAbility(const _PET_DATA& petData, ePETEQUIPSLOT slot, const _ITEM_DATA& changeItem);
    /// Of the character, from those of its equipment and its costumes.
    _ABILITY_INFO CalculateAbilityCharater(const _ABILITY_INFO& abilityEquip,
                                           const _ABILITY_INFO& abilityCostume) const;

    // ---- With another item in one slot
    _ABILITY_INFO AbilityCharater(const _ITEM_DATA& itemData, eEQUIPSLOT slot);
    _ABILITY_INFO AbilityCharater(const _ITEM_DATA& itemData, eCOSTUMESLOT slot);
    /// Of equipment and costumes only.
    _ABILITY_INFO AbilityPreview(const _ITEM_DATA& itemData, eEQUIPSLOT slot);
    _ABILITY_INFO AbilityPreview(const _ITEM_DATA& itemData, eCOSTUMESLOT slot);
    /// The item's own, less those of the item that is worn there.
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, eEQUIPTYPE type) const;
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, eEQUIPSLOT slot) const;
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, eCOSTUMESLOT slot) const;
    _ABILITY_INFO AbilityCompare(const _ITEM_DATA& itemData, ePETEQUIPSLOT slot, const _PET_DATA& petData) const;

    // ---- The battle power with an item
    int32_t GetEquipPower(const _ITEM_DATA& itemData) const;
    /// With one that does not exist yet.
    int32_t GetEquipPower(int32_t nItemID, int32_t nLevel, int32_t nEnchant) const;
    /// The item is for this character and would raise its battle power.
    bool IsBetter(const _ITEM_DATA& itemData, const _TABLE_ITEM& tblItem) const;

private:
    Task RefreshWithCharacter(Action actionResponse);

    /// What equipment and costumes give with another item in one slot. False without a slot or an own character.
    bool wear(const _ITEM_DATA& itemData, int32_t equipSlot, int32_t costumeSlot, _ABILITY_INFO& abilityEquip,
              _ABILITY_INFO& abilityCostume);
};
