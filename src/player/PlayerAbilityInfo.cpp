/*
 * Holds the ability totals of the player's character and calculates how they would change with
 * another item. A refresh waits for the character, requests the data, and has Apply() store the
 * reply and rebuild the totals. Worn items are summed by GetItemAbility(), and
 * CalculateAbilityCharater() joins them with withoutItemAbility, which has to be up to date by
 * then. Previews take the same path with one item exchanged, whereas AbilityCompare() only sets
 * two items against each other.
 */
#include "player/PlayerAbilityInfo.h"

#include "core/CoroutineAgent.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/Creatures.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/Mentors.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/RecordTables.h"
#include "player/ServerClock.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"

namespace
{
// Turns rates in ten-thousandths into factors: 250 becomes 0.025.
constexpr float tenThousandth = 0.0001f;

/// Returns the difference between an item's abilities and those of the equipped one.
_ABILITY_INFO compare(const _ITEM_DATA& itemData, const Held<ItemDataAbility>& worn)
{
    // With nothing worn, the new item counts in full. With 120 against a worn 100, the difference
    // is 20; a weaker item gives a negative value.
    _ABILITY_INFO difference;
    if (const auto ability = PlayerAbilityTool::GetItemDataAbility(itemData)) difference = ability->abilityInfo;
    if (worn) difference.Subtract(worn->abilityInfo);
    return difference;
}
} // namespace

Held<_CREATURE_PC> PlayerAbilityInfo::creaturePC() const
{
    const auto entities = EntityMgr::Get();
    // Null until the entity manager and the player's character exist, so callers have to check it.
    return entities && entities->_MyChar ? entities->_MyChar->info : nullptr;
}

// ---- Server data

void PlayerAbilityInfo::RefreshAbilityInfo(Action actionResponse)
{
    CoroutineAgent::StartCoroutine(RefreshWithCharacter(std::move(actionResponse)));
}

// The action is taken by value because the coroutine can go on after the caller has returned.
Task PlayerAbilityInfo::RefreshWithCharacter(Action actionResponse)
{
    co_await Until([this] { return creaturePC() != nullptr; });
    Send_ReqAbilityInfo(actionResponse);
}

void PlayerAbilityInfo::Send_ReqAbilityInfo(Action actionResponse)
{
    // Captures the action by value, as the reply arrives after this method has ended.
    const auto onReply = [this, actionResponse](const Held<_PACKET_RESPONSE_ABILITY_INFO>& reply) {
        // Applying waits for the next frame, and the caller's action runs after it, so the action
        // already sees the new totals.
        CoroutineAgent::OnNextFrameRoutine({this, [this, reply, actionResponse] {
                                                Apply(*reply);
                                                actionResponse();
                                            }});
        return reply->nID;
    };
    packets().Send_ReqAbilityInfoID({this, onReply});
}

void PlayerAbilityInfo::Apply(const _PACKET_RESPONSE_ABILITY_INFO& reply)
{
    baseAbility.value = reply.fBaseAbility;
    itemAbility.value = reply.fItemAbility;
    starAbility.value = reply.fStarAbility;
    monsterBookAbility.value = reply.fMonsterBookAbility;
    gradeAbility.value = reply.fGradeAbility;
    passiveAbility.value = reply.fPassiveAbility;
    petAbility.value = reply.fPetAbility;
    titleAbility.value = reply.fTitleAbility;
    achieveAbility.value = reply.fAchieveAbility;
    arenaAbility.value = reply.fArenaAbility;
    guildPassiveAbility.value = reply.fGuildPassiveAbility;
    haveCharaterAbility.value = reply.fHaveCharaterAbility;
    addAbility.value = reply.fAddAbility;
    percentAbility.value = reply.fPerCentAbility;
    auraAbility.value = reply.fAuraAbility;
    effectAbility.value = reply.fEffectAbility;
    clothBookAbility.value = reply.fClothBookAbility;
    playereffect = static_cast<float>(reply.nHaveCharLevel) * tenThousandth;

    // Rebuilt from zero, or each reply would add to the last one. itemAbility stays out because
    // CalculateAbilityCharater() adds the worn items itself; counting both would double them.
    withoutItemAbility.Clear();
    for (const _ABILITY_INFO* source : {&baseAbility, &arenaAbility, &achieveAbility, &gradeAbility, &passiveAbility,
                                        &petAbility, &monsterBookAbility, &starAbility, &titleAbility, &addAbility,
                                        &auraAbility, &effectAbility, &clothBookAbility})
        withoutItemAbility.Add(*source);

    const auto own = creaturePC();
    // Items worn by the summoned pets are summed here and belong to the part without the
    // character's own items. This must happen before charaterAbility is calculated below.
    petItemAbility.Clear();
    if (own)
        for (const _PET_DATA& pet : own->SummonPet) petItemAbility.Add(GetItemAbility(pet.EquipPetItem));
    withoutItemAbility.Add(petItemAbility);
    UpdateSajeAbility();
    // Without a character, charaterAbility keeps its previous value.
    if (own)
        charaterAbility = CalculateAbilityCharater(GetItemAbility(own->EquipItem), GetItemAbility(own->EquipCostume));
    // An ItemDataAbility remembers its equipPower(), which depends on the totals replaced above,
    // so this comes after them.
    PlayerAbilityTool::ClearItemDataAbility();
}

void PlayerAbilityInfo::UpdateSajeAbility()
{
    // Cleared before the checks, so that a player who is in no group keeps no bonus from an
    // earlier one.
    sajeAbility.Clear();
    const auto& user = GameData::Inst()->_UserData;
    const _SAJE_MEMBER* own = user ? FindPlayerID(InterTeacher::SajeMembers, user->dwPlayerID) : nullptr;
    if (!own) return;
    for (const _PASSIVE_DATA& passive : own->PassiveData) {
        const _TABLE_PASSIVE* row;
        const _TABLE_PASSIVE_ABILITY* ability;
        // A passive can have a table row but no ability; it then adds nothing.
        if (TryGetTableAbility(passive, row, ability) && ability) sajeAbility.Add(ability->info);
    }
}

// ---- Totals

_ABILITY_INFO PlayerAbilityInfo::GetItemAbility(std::span<const _ITEM_DATA> itemDatas, int32_t slot,
                                                const _ITEM_DATA& changeItem)
{
    // The SetItem_ functions share one running count, so each calculation must start by clearing
    // it and finish before another begins.
    SetItem_Clear();
    std::vector<Held<ItemDataAbility>> worn;
    worn.reserve(itemDatas.size());
    for (const _ITEM_DATA& each : itemDatas) {
        // The position in the list is compared with `slot`: the item there is replaced by
        // `changeItem`, and with -1 no position matches, which gives the sum of the items as worn.
        const _ITEM_DATA item =
            AsItCounts(std::cmp_equal(&each - itemDatas.data(), slot) ? changeItem : each, ServerClock::now());
        const auto ability = PlayerAbilityTool::GetItemDataAbility(item);
        if (!ability) continue;
        SetItem_Add(ability->setAbilityId, item.nEnchant);
        worn.push_back(ability);
    }

    // Needs a second pass, because the completed set and its enchant value are known only after
    // all items have been counted. The sum starts with the ability of the set itself.
    int32_t completeSet, enchantValue;
    _ABILITY_INFO sum = SetItem_GetAbility(completeSet, enchantValue);
    for (const auto& ability : worn) {
        // Changes a copy, since the ItemDataAbility is held by others too. Only pieces of the
        // completed set are raised: an enchantValue of 500 multiplies them by 1.05.
        _ABILITY_INFO abilities = ability->abilityInfo;
        if (std::cmp_equal(ability->setAbilityId, completeSet))
            abilities.Multiply(1 + static_cast<float>(enchantValue) * tenThousandth);
        sum.Add(abilities);
    }
    return sum;
}

_ABILITY_INFO PlayerAbilityInfo::GetItemAbility(const _PET_DATA& petData, ePETEQUIPSLOT slot,
                                                const _ITEM_DATA& changeItem)
{
    // Subtracts the pet's whole current equipment from the whole changed one, so a set completed
    // or broken by the exchange shows in the difference.
    _ABILITY_INFO difference = GetItemAbility(petData.EquipPetItem, +slot, changeItem);
    difference.Subtract(GetItemAbility(petData.EquipPetItem));
    return difference;
}

_ABILITY_INFO PlayerAbilityInfo::CalculateAbilityCharater(const _ABILITY_INFO& abilityEquip,
                                                          const _ABILITY_INFO& abilityCostume) const
{
    _ABILITY_INFO total = abilityEquip;
    total.Add(abilityCostume);
    total.Add(withoutItemAbility);
    // Comes last, so that it works on the complete sum.
    CalculatePercent(total);
    return total;
}

// ---- Preview with another item in a slot

bool PlayerAbilityInfo::wear(const _ITEM_DATA& itemData, int32_t equipSlot, int32_t costumeSlot,
                             _ABILITY_INFO& abilityEquip, _ABILITY_INFO& abilityCostume)
{
    // Fills both sums with the item put into one slot; the side whose slot is -1 is summed as
    // worn. On false, the outputs are left as they were.
    const auto own = creaturePC();
    if (!own || (equipSlot == -1 && costumeSlot == -1)) return false;
    abilityEquip = GetItemAbility(own->EquipItem, equipSlot, itemData);
    abilityCostume = GetItemAbility(own->EquipCostume, costumeSlot, itemData);
    return true;
}

_ABILITY_INFO PlayerAbilityInfo::AbilityCharater(const _ITEM_DATA& itemData, eEQUIPSLOT slot)
{
    _ABILITY_INFO equip, costume;
    // An empty result means that there is no character or no slot for the item.
    return wear(itemData, +slot, -1, equip, costume) ? CalculateAbilityCharater(equip, costume) : _ABILITY_INFO();
}

_ABILITY_INFO PlayerAbilityInfo::AbilityCharater(const _ITEM_DATA& itemData, eCOSTUMESLOT slot)
{
    _ABILITY_INFO equip, costume;
    return wear(itemData, -1, +slot, equip, costume) ? CalculateAbilityCharater(equip, costume) : _ABILITY_INFO();
}

_ABILITY_INFO PlayerAbilityInfo::AbilityPreview(const _ITEM_DATA& itemData, eEQUIPSLOT slot)
{
    // Sums equipment and costume only, without the other sources or CalculatePercent(). The result
    // of wear() can be ignored, as on failure both parts are still empty.
    _ABILITY_INFO equip, costume;
    wear(itemData, +slot, -1, equip, costume);
    equip.Add(costume);
    return equip;
}

_ABILITY_INFO PlayerAbilityInfo::AbilityPreview(const _ITEM_DATA& itemData, eCOSTUMESLOT slot)
{
    _ABILITY_INFO equip, costume;
    wear(itemData, -1, +slot, equip, costume);
    equip.Add(costume);
    return equip;
}

_ABILITY_INFO PlayerAbilityInfo::AbilityCompare(const _ITEM_DATA& itemData, eEQUIPTYPE type) const
{
    // Costume types are tried first; any other type is looked up among the equipment slots, where
    // the character can affect the choice.
    if (const int32_t costume = GetCostumeSlot(type); costume != -1)
        return AbilityCompare(itemData, eCOSTUMESLOT(costume));
    return AbilityCompare(itemData, eEQUIPSLOT(GetEquipSlot(type, creaturePC().get())));
}

_ABILITY_INFO PlayerAbilityInfo::AbilityCompare(const _ITEM_DATA& itemData, eEQUIPSLOT slot) const
{
    const auto own = creaturePC();
    // The check for -1 must come before at(), which would throw for such an index.
    if (!own || +slot == -1) return {};
    // Compares the two items alone, so set bonuses as in GetItemAbility() play no part.
    return compare(itemData, PlayerAbilityTool::GetItemDataAbility(own->EquipItem.at(+slot)));
}

_ABILITY_INFO PlayerAbilityInfo::AbilityCompare(const _ITEM_DATA& itemData, eCOSTUMESLOT slot) const
{
    const auto own = creaturePC();
    if (!own || +slot == -1) return {};
    return compare(itemData, PlayerAbilityTool::GetItemDataAbility(own->EquipCostume.at(+slot)));
}

_ABILITY_INFO PlayerAbilityInfo::AbilityCompare(const _ITEM_DATA& itemData, ePETEQUIPSLOT slot,
                                                const _PET_DATA& petData) const
{
    if (+slot == -1 || !creaturePC()) return {};
    return compare(itemData, PlayerAbilityTool::GetItemDataAbility(petData.nEquipPetItem.at(+slot)));
}

// ---- Battle power with an item

int32_t PlayerAbilityInfo::GetEquipPower(const _ITEM_DATA& itemData) const
{
    const auto ability = PlayerAbilityTool::GetItemDataAbility(itemData);
    return ability ? ability->equipPower() : 0;
}

int32_t PlayerAbilityInfo::GetEquipPower(int32_t nItemID, int32_t nLevel, int32_t nEnchant) const
{
    // Builds a temporary item from the id, level and enchant. It has no serial of an owned item,
    // so the power is calculated directly and not through equipPower(), which looks items up by
    // serial.
    _ITEM_DATA item;
    Set(item, nItemID, 1);
    item.nLevel = nLevel;
    item.nEnchant = nEnchant;
    const _TABLE_ITEM* row;
    return TryGetTable(item, row) ? PlayerAbilityTool::GetEquipPower(item, row->dwEquipItemType) : 0;
}

bool PlayerAbilityInfo::IsBetter(const _ITEM_DATA& itemData, const _TABLE_ITEM& tblItem) const
{
    const auto own = creaturePC();
    if (!own || tblItem.dwEquipItemType == eEQUIPTYPE::EQUIPTYPE_NONE) return false;
    // A required class of 0 fits every character.
    if (tblItem.dwReqClass != 0 && std::cmp_not_equal(tblItem.dwReqClass, +own->eClass)) return false;
    // An item already worn is not better, and neither is one that gives equal power: with 1000
    // now, it takes more than 1000.
    return !IsEquip(*own, itemData.nSerial) && charaterAbility.power() < GetEquipPower(itemData);
}
