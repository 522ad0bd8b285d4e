/*
 * Adapts the item grid to the pets window. The even tabs list pets and mounts as PetItem slots
 * built here, and the odd tabs show the equipment for them in the slots of the grid. ShowList(),
 * hooked into the grid's item update, rebuilds the pet slots, recounts the owned ones and marks
 * better items. UpdateSelect() decides which pet those marks refer to, and `petData` keeps it for
 * later updates.
 */
#include "features/growth/UIPetInventory.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterPetBook.h"
#include "features/items/UIInventory.h"
#include "features/items/UIInventorySort.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIPetInventory)

namespace
{
PART("UI/Parts/ItemGrid.json", UIPetInventory)

enum List : int32_t { Pets, ForPets, Mounts, ForMounts };
constexpr int32_t firstPlaces = 80;
} // namespace

void UIPetInventory::created()
{
    ItemGrid::created();
    uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Inventory);
    onUpdateItemState = {this, &UIPetInventory::ShowList};
}

void UIPetInventory::GetItems(const _USER_DATA& user, const ItemAction& action) const { GetItemData(user, action); }

int32_t UIPetInventory::TabOf(int32_t bagTab) const
{
    // The numbers are tabs of the ordinary bag. Its tab 1 leads to the mount equipment, tab 2 to
    // the pet equipment, and other tabs have no counterpart here.
    constexpr int32_t armour = 1, accessories = 2;
    return bagTab == armour ? ForMounts : bagTab == accessories ? ForPets : -1;
}

ItemGrid::Places UIPetInventory::GetPlaces(const _USER_DATA& user) const
{
    // The tabs of pets and mounts do not show bag places, so they report none.
    return ShowsPets() ? Places{} : Places{user.nBuySlot[0], firstPlaces};
}

void UIPetInventory::BuySlots(Action actionDone) { UIInventory::AddSlot(std::move(actionDone)); }

void UIPetInventory::ShowList()
{
    // The list is emptied before its slots are destroyed, so `pets_` holds no dying slots when
    // ShowPets() fills it again.
    for (const auto& pet : std::exchange(pets_, {})) UICommon::HideDestroy(pet->object());
    goButton->setActive(!ShowsPets());
    UICommon::Show(labelSlotCount, !ShowsPets());
    ShowPets();
    ShowBetter();
}

// ---- Pets and mounts

void UIPetInventory::ShowPets()
{
    // Index 0 counts pets and index 1 mounts; halving the tab number gives the index, as Pets is 0
    // and Mounts is 2.
    std::array<int32_t, 2> owned{};
    const auto tables = TableManager::instance();
    for (const _TABLE_Pet* row :
         tables->Query("dwServiceStep <= {0}", tables->mTablePet, GameData::Inst()->dwServiceStep))
    {
        const auto type = ePETTYPE(row->dwpet_Type);
        if (type == ePETTYPE::PETTYPE_NONE) continue;
        // Every type other than PETTYPE_SPAWN that gets this far is treated as a mount.
        const int32_t list = type == ePETTYPE::PETTYPE_SPAWN ? Pets : Mounts;
        const auto own = GetPet(user(), row->dwID);
        owned[static_cast<size_t>(list / 2)] += own && own->nLevel > 0;
        if (list == GetFilterType()) AddPet(*row);
    }
    // Both counts are shown on every tab, which is why the loop runs even when equipment is
    // listed.
    labelTabCount[Pets]->setText(std::to_string(owned[0]));
    labelTabCount[Mounts]->setText(std::to_string(owned[1]));
    if (!ShowsPets()) return;
    // The order comes from the object names that AddPet() assigns.
    uiTable->sorting = Container::Sorting::Alphabetic;
    UICommon::Show(labelNoHave, false);
}

/// Adds a pet or mount to the list. The name of its object determines the position: first those that the player owns, by level,
/// then all others.
void UIPetInventory::AddPet(const _TABLE_Pet& row)
{
    const auto own = GetPet(user(), row.dwID);
    // A pet without a record gets a temporary one of level 0, which is not added to the player's
    // data.
    const auto pet = own ? own : std::make_shared<_PET_DATA>(_PET_DATA{.nPetID = row.dwID});
    const auto slot = basePetItem.copy(uiTable->object());
    slot->onClickItem = {this, &UIPetInventory::OnClickPet};
    slot->SetData(pet, false, false);
    // Two digits keep text order equal to number order: "09" comes before "10", while "9" would
    // come after it. Letters follow digits, so "disable" puts the pets that are not owned last.
    slot->object()->name = pet->nLevel < 1 ? "disable" : StringMng::Format("{0:00}", pet->nLevel);
    const bool isAway = IsPetAdventure(user(), row.dwID);
    if (pet->nLevel > 0 && (isAway || IsEquipPet(user(), row.dwID))) slot->SetCondition(true, isAway ? 1 : 2);
    // Marked if the pet can still gain levels and the player has an item whose ID is the same as
    // the pet's.
    UICommon::Show(slot->spriteNew, pet->nLevel < highestPetLevel && GetItemData_ItemID(user(), row.dwID, 1));
    const auto book = baseNGUI.as<InterPetBook>();
    const UIPetInfo* const shown = book ? book->uiPet->CurrentUIPetInfo() : nullptr;
    // The slots are new after each ShowList(), so the selection is restored from the pet that the
    // book shows.
    slot->SetSelect(shown && shown->nPetID == row.dwID);
    pets_.push_back(slot);
}

void UIPetInventory::UpdateSelect(int32_t nPetID)
{
    for (const auto& slot : pets_) slot->SetSelect(slot->petdata && slot->petdata->nPetID == nPetID);
    // Null if the player has no record of this pet; ShowBetter() then marks no item as better.
    petData = GetPet(user(), nPetID);
    if (petData)
        for (size_t i = 0; i < petData->nEquipPetItem.size(); ++i) {
            // Refreshes the copies of the worn items from their serial numbers. A place with
            // serial 0, or with an item that no longer exists, is reset so that an old item does
            // not remain there. This has to happen before ShowBetter() compares.
            const int32_t serial = petData->nEquipPetItem[i];
            const auto item = serial != 0 ? GetItemData(user(), serial) : nullptr;
            petData->EquipPetItem[i] = item ? *item : _ITEM_DATA{};
        }
    ShowBetter();
}

// ---- Equipment

void UIPetInventory::ShowBetter()
{
    PlayerAbilityInfo& abilities = PlayerAbilityTool::playerAbilityInfo;
    const bool canWear = petData && petData->nLevel > 0;
    GetSlots([&](const Ref<IconSlot>& slot) {
        const eEQUIPTYPE type = slot->tblItem ? slot->tblItem->dwEquipItemType : eEQUIPTYPE::EQUIPTYPE_NONE;
        // -1 means that the item has no place on this pet, or that there is no owned pet to wear
        // it.
        const int32_t place = canWear ? GetEquipSlot(type, petData.get()) : -1;
        const bool isWorn = canWear && GetEquipSlot(*petData, slot->itemData->nSerial) != -1;
        _ABILITY_INFO gain;
        // A worn item, or one that does not fit, keeps the empty gain and so gets no mark.
        if (place != -1 && !isWorn) gain = abilities.GetItemAbility(*petData, ePETEQUIPSLOT(place), *slot->itemData);
        slot->UpdateBetter(gain.power() > 0 || gain.value[+eABILITY::RUN_SPEED] > 0); // mounts only gain speed
        // Depends only on the kind of item, not on the selected pet: whatever is made for neither
        // pets nor mounts is blocked.
        slot->SetBlock(GetPetType(type) == ePETTYPE::PETTYPE_NONE, true);
    });
}

void UIPetInventory::OnClickItem(const Ref<IconSlot>& iconSlot)
{
    const auto book = baseNGUI.as<InterPetBook>();
    if (!uiItemInfo || !book) return;
    const auto item = iconSlot->itemData; // copy, because the slot may be that of the panel
    uiItemInfo->onUpdateButton = {book, &InterPetBook::ItemInfoButton_Inventory};
    // The button handler and the pet are set before SetData() fills the panel, so that it does not
    // work with those of an earlier click.
    uiItemInfo->petData = book->uiPet->CurrentPetData();
    uiItemInfo->SetData(nullptr, item, {this, &UIPetInventory::UpdateData});
    SetSelectIcon(item->nSerial);
}
