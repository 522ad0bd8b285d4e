#pragma once

#include "features/growth/PetItem.h"
#include "features/items/ItemGrid.h"

struct _TABLE_Pet;

/// Beside the pets: all pets, what they can wear, all mounts, and what these can wear.
class UIPetInventory : public ItemGrid
{
public:
    Callback<void(const Held<_PET_DATA>&)> onClickPet;

    /// Marks this pet, and compares with what it wears.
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
    Held<_PET_DATA> petData; // whose equipment the items are compared with
};
LAYOUT_COMPILED_ONCE(UIPetInventory)
