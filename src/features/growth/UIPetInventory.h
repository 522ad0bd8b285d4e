#pragma once

#include "features/growth/PetItem.h"
#include "features/items/ItemGrid.h"

struct _TABLE_Pet;

/// Inventory of the pets window, with tabs for pets, pet equipment, mounts and mount equipment.
class UIPetInventory : public ItemGrid
{
public:
    Callback<void(const Held<_PET_DATA>&)> onClickPet;

    /// Marks the pet `nPetID`, and the items that are better than its equipment.
    void UpdateSelect(int32_t nPetID);

    Template<PetItem> basePetItem;

    LAYOUT_FIELDS(basePetItem)

protected:
    void created() override;
    void GetItems(const _USER_DATA& user, const ItemAction& action) const override;
    Places GetPlaces(const _USER_DATA& user) const override;
    void BuySlots(Action actionDone) override;
    int32_t TabOf(int32_t bagTab) const override;
    void OnClickItem(const Ref<IconSlot>& iconSlot) override;

private:
    bool ShowsPets() const { return GetFilterType() % 2 == 0; }
    void ShowList();
    void ShowPets();
    void AddPet(const _TABLE_Pet& row);
    void ShowBetter();
    void OnClickPet(const Ref<PetItem>& petItem) { onClickPet(petItem->petdata); }

    std::vector<Ref<PetItem>> pets_;
    Held<_PET_DATA> petData; // pet to compare the items with
};
LAYOUT_COMPILED_ONCE(UIPetInventory)
