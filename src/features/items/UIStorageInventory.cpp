/*
 * Supplies the item grid with the contents and the number of places of the player's storage.
 * nBuySlot[1] holds the storage slots bought; the grid and the purchase both start from it.
 */
#include "features/items/UIStorageInventory.h"

#include "engine/LayoutBuilder.h"
#include "features/items/SlotPurchase.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/records/User.h"
#include "player/Items.h"
#include "player/User.h"

LAYOUT_COMPILED_HERE(UIStorageInventory)

namespace
{
PART("UI/Parts/ItemGrid.json", UIStorageInventory)

constexpr SlotPurchase places{.firstShopID = 13001, .lastShopID = 13050, .free = 5};
} // namespace

void UIStorageInventory::SetData(int32_t nNewFilterType)
{
    resetPosition = -1; // always scrolls to the start
    ItemGrid::SetData(nNewFilterType);
}

void UIStorageInventory::GetItems(const _USER_DATA& user, const ItemAction& action) const
{
    // Passes on the entries in index order without filtering them.
    for (size_t i = 0; i < user.StorageData.size(); ++i) action(user.StorageData.held(i));
}

// Bought places come first, then the free ones: {10, 5} if nBuySlot[1] is 10.
ItemGrid::Places UIStorageInventory::GetPlaces(const _USER_DATA& user) const { return {user.nBuySlot[1], places.free}; }

void UIStorageInventory::AddSlot(Action actionDone) { places.Ask(user().nBuySlot[1], std::move(actionDone)); }
