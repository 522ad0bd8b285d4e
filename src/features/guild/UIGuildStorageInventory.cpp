/*
 * Fills the item grid with the guild storage that InterGuildStorage holds for the whole window, so
 * the grid keeps no copy of its own.
 */
#include "features/guild/UIGuildStorageInventory.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuildStorage.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIItemInfoNew.h"

LAYOUT_COMPILED_HERE(UIGuildStorageInventory)

namespace
{
PART("UI/Parts/ItemGrid.json", UIGuildStorageInventory)
}

void UIGuildStorageInventory::created()
{
    ItemGrid::created();
    uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::GuildStorage);
    if (const auto window = baseNGUI.as<InterGuildStorage>())
        uiItemInfo->onUpdateButton = {window, &InterGuildStorage::ItemInfoButton_Inventory};
}

void UIGuildStorageInventory::GetItems(const _USER_DATA&, const ItemAction& action) const
{
    // Without a loaded storage the grid gets no items, even if the shared map still has entries.
    if (!InterGuildStorage::Storage()) return;
    for (const auto& [serial, item] : InterGuildStorage::items) action(item);
}

ItemGrid::Places UIGuildStorageInventory::GetPlaces(const _USER_DATA&) const
{
    // Taken from the record's array size, so the grid follows a change of the storage capacity.
    constexpr int32_t places = std::tuple_size_v<decltype(_MUNPA_STORAGE::ItemData)>;
    return {places, places};
}
