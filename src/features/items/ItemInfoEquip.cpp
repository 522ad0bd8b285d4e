/*
 * Fills the body of the item panel for one piece of equipment, costume or stone. SetData first
 * resets the body with Clear, then calls the Show functions, which switch on the sections that
 * apply to the item. They read the item, its table row and its wearer from the panel given to
 * SetItemInfo, so that call has to come first. UpdateAbilityCompare is a separate step that adds
 * differences to the ability rows; it belongs after SetData, because Clear empties those rows. The
 * countdown of an item that expires is a repeating call, which ends on Clear or when the body is
 * disabled.
 */
#include "features/items/ItemInfoEquip.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "engine/Timed.h"
#include "features/growth/InterPetBook.h"
#include "features/items/InterInventory.h"
#include "features/items/ItemTexts.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/Pets.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(ItemInfoEquip)

using enum eITEMTYPE;

// An empty text also hides the label, and the next text that is not empty shows it again.
void showText(const Opt<Label>& label, const std::string& text)
{
    label->setText(text);
    UICommon::Show(label, !text.empty());
}

// Depends on the order of eEQUIPTYPE: all values from EQUIPTYPE_PET_NECKRACE upwards count as pet
// equipment, so a new type for characters has to be numbered below it.
bool isForPet(const _TABLE_ITEM& row) { return row.dwEquipItemType >= eEQUIPTYPE::EQUIPTYPE_PET_NECKRACE; }

/// Icons for the pieces of an equipment set. Each piece has an icon for unequipped and one for equipped.
constexpr const char* setSpriteName[2][4][2] = {{{"SetIcon_weapon01", "SetIcon_weapon02"},
                                                 {"SetIcon_armor01", "SetIcon_armor02"},
                                                 {"SetIcon_gloves01", "SetIcon_gloves02"},
                                                 {"SetIcon_boots01", "SetIcon_boots02"}},
                                                {{"SetIcon_pet_helmet01", "SetIcon_pet_helmet02"},
                                                 {"SetIcon_pet_saddle01", "SetIcon_pet_saddle02"},
                                                 {"SetIcon_pet_armor01", "SetIcon_pet_armor02"},
                                                 {"SetIcon_pet_anklet01", "SetIcon_pet_anklet02"}}};

/// Returns the change of the character's battle power if the item is equipped in `slot`, including set bonuses.
template <class Slot> int32_t powerGain(const _CREATURE_PC& own, const _ITEM_DATA& item, Slot slot)
{
    // The first term is the power with the item in place, the second the current power. With 1150
    // against 1200, the result is -50, a loss.
    return PlayerAbilityTool::playerAbilityInfo.AbilityCharater(item, slot).power() -
           static_cast<int32_t>(GetPower(own));
}
} // namespace

void ItemInfoEquip::created()
{
    for (size_t i = 0; i < stoneSlots.size(); ++i) {
        // The slots share one click handler, so each carries its socket index in `data`.
        stoneSlots[i]->data = static_cast<int32_t>(i);
        stoneSlots[i]->onClickItem = {this, &ItemInfoEquip::OnClickStone};
    }
}

void ItemInfoEquip::disabled()
{
    CancelCalls(this);
    UIInternalBase::disabled();
}

void ItemInfoEquip::Clear()
{
    // A countdown still running belongs to the previous item. ShowTime returns early for an item
    // without an expiry date, so it would not replace that countdown, which would go on writing to
    // labelTime.
    CancelCalls(this);
    selectStoneSlot = -1;
    for (const auto& section : {goProperty, goStone, goAddEffect, goSet, goEnchnatStep}) section->setActive(false);
    UICommon::Show(goLevel, false);
    for (const auto& button :
         {buttonLockOn, buttonLockOff, buttonRegist, buttonStoneAdd, buttonStoneRemove, buttonStoneLevelUp})
        UICommon::Show(button, false);
    // Only a default: during SetData, ShowLevel sets the visibility of this button either way.
    UICommon::Show(buttonUpgrade, true);
    for (const auto& label : {labelPropertyName, labelPropertyDescription, labelSetName}) label->setText("");
    showText(labelDescription, "");
    showText(labelTime, "");
    abilities->Clear();
    // Removes the rows that ShowRandomAbility has copied from the template; otherwise they would
    // pile up with each displayed item.
    UICommon::DestroyActiveChild(uiTableAddEffect->object());
    for (const auto& slot : stoneSlots) {
        slot->SetSelectSwitch(false);
        UICommon::Show(slot, false);
    }
    if (panel) panel->resetPosition();
}

void ItemInfoEquip::SetData()
{
    // The Show functions use the item and its table row without checking them again, so they
    // depend on this test.
    if (!itemInfo || !itemInfo->itemData || !itemInfo->tbl) return;
    const _TABLE_ITEM& row = *itemInfo->tbl;
    object()->setActive(true);
    // Has to precede the Show functions: many of them simply return if their section does not
    // apply, and count on it being hidden already.
    Clear();
    ShowPet();
    labelType->setText(TableHelper::GetInventoryTabName(&row));
    showText(labelClass, ItemTexts::Class(eCLASS(row.dwReqClass)));
    UpdateAbility();
    ShowProperty();
    ShowStones();
    ShowRandomAbility();
    ShowSet();
    ShowLevel();
    const std::string comment = row.ItemComment();
    // The table can hold the literal text "null" for an item without a comment; it is treated like
    // an empty one.
    showText(labelDescription, comment == "null" ? "" : comment);
    if (itemInfo->IsOwn()) UpdateButtonLock();
    UpdateButtonRegist();
    ShowTime();
    // Requested last, when the sections to be laid out have been shown or hidden.
    if (uiReposition) uiReposition->bDirty = true;
}

void ItemInfoEquip::ShowPet()
{
    if (!isForPet(*itemInfo->tbl)) return;
    const auto& user = GameData::Inst()->_UserData;
    const auto pet = user ? GetPetOfItem(user->PetData, itemInfo->itemData->nSerial) : nullptr;
    const _TABLE_Pet* row = pet ? TableManager::instance()->mTablePet.Find(pet->nPetID) : nullptr;
    // Appends to the text already in the label. The name has to be set anew before each SetData,
    // or the pet's name would be added twice.
    if (row)
        itemInfo->labelName->setText(itemInfo->labelName->text() + StringMng::Format(" [f0f0f0]({0})", row->PetName()));
}

void ItemInfoEquip::UpdateAbility() { abilities->SetData(*itemInfo->itemData); }

void ItemInfoEquip::ShowProperty()
{
    const auto first = static_cast<int32_t>(itemInfo->tbl->dwitem_Property_Ab_Id);
    const int32_t level = itemInfo->itemData->nPropertyLevel;
    if (first == 0 || level == 0) return;
    std::string skill, name;
    uint32_t group = 0;
    // The levels of a property have consecutive ids, starting with level 1 at `first`: if `first`
    // is 500, level 3 is 502. Level 0 has no row, hence the return above.
    TableHelper::GetPropertyGroupInfo(first + level - 1, skill, name, group);
    labelPropertyName->setText(skill);
    labelPropertyDescription->setText(name);
    goProperty->setActive(true);
}

void ItemInfoEquip::ShowRandomAbility()
{
    GetRandomAbility(*itemInfo->itemData, [this](int32_t ability, float value, float) {
        // Battle power gets no row here. The section is activated per listed row, so it stays
        // hidden if battle power is the only entry.
        if (ability == +eABILITY::BATTLE_POWER) return;
        baseAddEffect.copy(uiTableAddEffect->object())->SetAbility(ability, value);
        goAddEffect->setActive(true);
    });
}

void ItemInfoEquip::ShowLevel()
{
    const eITEMTYPE type = itemInfo->tbl->dwItemType;
    const bool isRaised = itemInfo->IsOwn() && itemInfo->tbl->HasMaterial();
    UICommon::Show(buttonUpgrade, isRaised && type != ITEMTYPE_COSTUME_STONE);
    // A costume with material keeps the upgrade button set above but shows no level; a costume
    // stone gets neither.
    if (!isRaised || type == ITEMTYPE_COSTUME_STONE || type == ITEMTYPE_COSTUME) return;
    goLevel->SetData(*itemInfo->itemData);
}

void ItemInfoEquip::ShowTime()
{
    if (itemInfo->itemData->dtExpireTime.nDate == 0) return;
    // Fills the label at once, as the first repeated call comes only after half a second.
    Invoke_ExpireTime();
    CallEvery(0.5f, 0.5f, {this, &ItemInfoEquip::Invoke_ExpireTime});
}

void ItemInfoEquip::Invoke_ExpireTime() { showText(labelTime, ItemTexts::TimeLeft(itemInfo->itemData->dtExpireTime)); }

// ---- Set

void ItemInfoEquip::ShowSet()
{
    const auto id = static_cast<int32_t>(itemInfo->tbl->dwitem_Set_item_Ab_Id);
    if (id == 0) return;
    goSet->setActive(true);
    const _TABLE_SET_ITEM_GROUP* set = TableManager::instance()->mTableSetItemGroup.Find(id);
    if (!set) return;
    labelSetName->setText(set->SetName());
    AbilityRows::ShowSetBonuses(*set, setItems);
    for (size_t i = 0; i < labelEnchnatStep.size(); ++i) {
        const int32_t step = set->Enchant[i].dwStep;
        // A step of 0 marks an unused entry, whose label is hidden below.
        labelEnchnatStep[i]->setText(StringMng::Format("+{0}", step));
        UICommon::Show(labelEnchnatStep[i], step != 0);
    }
    goEnchnatStep->setActive(set->dwMaxEnchant != 0);
    ShowWornPieces(*set);
}

void ItemInfoEquip::ShowWornPieces(const _TABLE_SET_ITEM_GROUP& set)
{
    const bool isPets = isForPet(*itemInfo->tbl);
    const int32_t serial = itemInfo->itemData->nSerial;
    const auto& character = itemInfo->creaturePC;
    const auto& pet = itemInfo->petData;
    const auto& user = GameData::Inst()->_UserData;
    // These values stay false and 0 unless the displayed item is itself worn by the panel's
    // character or pet. The set then appears with all pieces unequipped and no bonus reached.
    std::array<bool, 4> worn{};
    int32_t count = 0, lowestEnchant = 0;
    if (!isPets && character && IsEquip(*character, serial))
        count = IsEquipSetItem(*character, set.dwID, worn, lowestEnchant);
    if (isPets && pet && user && GetEquipSlot(*pet, serial) != -1)
        count = IsEquipSetItem(*pet, *user, set.dwID, worn, lowestEnchant);

    // The indices are pet or character, piece, and worn or not: for a pet whose second piece is
    // worn, [1][1][1] gives "SetIcon_pet_saddle02".
    for (size_t i = 0; i < toggleSet.size(); ++i) toggleSet[i]->setSpriteName(setSpriteName[isPets][i][worn[i]]);
    const Color reached = Theme::color("jade"), open = Theme::color("ash");
    // Entry i is the bonus for i + 2 pieces. With three pieces worn, entries 0 and 1 are reached;
    // with one or none, no entry is.
    for (size_t i = 0; i < setItems.size(); ++i)
        setItems[i]->SetColor(static_cast<int32_t>(i) < count - 1 ? reached : open);
    for (size_t i = 0; i < labelEnchnatStep.size(); ++i)
        labelEnchnatStep[i]->setColor(count > 0 && lowestEnchant >= set.Enchant[i].dwStep ? reached : open);
}

// ---- Comparison with the equipped item

void ItemInfoEquip::UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare)
{
    if (!itemInfo || !itemInfo->tbl || itemInfo->GetItemInfoType() != UIItemInfoNew::ItemInfoType::Inventory) return;
    // Done before the early returns here and in the Compare functions, so that no differences from
    // an earlier comparison remain.
    abilities->ClearVariation();
    if (itemInfo->tbl->dwItemType == ITEMTYPE_COSTUME) return CompareCostume(itemCompare);
    if (itemInfo->tbl->dwItemType != ITEMTYPE_EQUIP) return;
    isForPet(*itemInfo->tbl) ? ComparePet(itemCompare) : CompareEquip(itemCompare);
}

void ItemInfoEquip::CompareEquip(const Held<_ITEM_DATA>& itemCompare)
{
    const auto& user = GameData::Inst()->_UserData;
    const _ITEM_DATA& item = *itemInfo->itemData;
    // A given item determines the slot by where it is worn, otherwise the type of the displayed
    // item does. -1 means that there is nothing to compare.
    const int32_t slot = !user         ? -1
                         : itemCompare ? GetEquipSlot(*user, itemCompare->nSerial)
                                       : GetEquipSlot(itemInfo->tbl->dwEquipItemType, user.get());
    if (slot == -1) return;
    if (const auto bag = itemInfo->baseNGUI.as<InterInventory>(); bag && bag->uiEquip)
        bag->uiEquip->SetSelectIcon(eEQUIPSLOT(slot));
    const auto& own = itemInfo->creaturePC;
    // Comes after the slot is marked: an item that is already worn still has its slot highlighted,
    // but is not compared with itself.
    if (!own || IsEquip(*user, item.nSerial)) return;
    ShowDifferences(own->EquipItem[slot], powerGain(*own, item, eEQUIPSLOT(slot)));
}

void ItemInfoEquip::CompareCostume(const Held<_ITEM_DATA>& itemCompare)
{
    const auto& user = GameData::Inst()->_UserData;
    const _ITEM_DATA& item = *itemInfo->itemData;
    // Unlike in CompareEquip, a costume that is already worn returns before its slot is marked.
    if (!user || GetEquipCostumeSlot(*user, item.nSerial) != -1) return;
    const int32_t slot =
        itemCompare ? GetEquipCostumeSlot(*user, itemCompare->nSerial) : GetCostumeSlot(itemInfo->tbl->dwEquipItemType);
    if (slot == -1) return;
    if (const auto bag = itemInfo->baseNGUI.as<InterInventory>(); bag && bag->uiEquip)
        bag->uiEquip->SetSelectIcon(eCOSTUMESLOT(slot));
    const auto& own = itemInfo->creaturePC;
    if (!own) return;
    ShowDifferences(own->EquipCostume[slot], powerGain(*own, item, eCOSTUMESLOT(slot)));
}

void ItemInfoEquip::ComparePet(const Held<_ITEM_DATA>& itemCompare)
{
    const auto& pet = itemInfo->petData;
    const _ITEM_DATA& item = *itemInfo->itemData;
    if (!pet || pet->nLevel < 1) return;
    const int32_t slot = itemCompare ? GetEquipSlot(*pet, itemCompare->nSerial)
                                     : GetEquipSlot(itemInfo->tbl->dwEquipItemType, pet.get());
    if (slot == -1) return;
    if (const auto pets = itemInfo->baseNGUI.as<InterPetBook>()) pets->uiPet->SetSelectIcon(ePETEQUIPSLOT(slot));
    if (GetEquipSlot(*pet, item.nSerial) != -1) return;
    // The calculated power is passed on directly as the difference; the current power is not
    // subtracted here as it is in powerGain.
    ShowDifferences(pet->EquipPetItem[slot],
                    PlayerAbilityTool::playerAbilityInfo.GetItemAbility(*pet, ePETEQUIPSLOT(slot), item).power());
}

void ItemInfoEquip::ShowDifferences(const _ITEM_DATA& worn, int32_t powerDifference)
{
    const auto before = PlayerAbilityTool::GetItemDataAbility(worn);
    // Without abilities for `worn`, the comparison is made against zeros, as for an empty slot.
    abilities->SetVariation(before ? before->abilityInfo : _ABILITY_INFO{});
    // Battle power is supplied by the caller, because it depends on the wearer and not just on the
    // two items.
    abilities->SetDifference(eABILITY::BATTLE_POWER, static_cast<float>(powerDifference));
}
