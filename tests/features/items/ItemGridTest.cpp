/*
 * Checks how the two item grids of the storage window filter, sort, mark and refresh their slots.
 * The fixture replaces the character's belongings with a known set, opens the window and sends the
 * set to the client. Tests then change the server's record and call tell(), which sends it again
 * and waits until the client has caught up. Some checks write to the client's own data instead, to
 * watch the grid without a reply.
 */
#include "../../world/InZone.h"
#include "features/items/InterStorage.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Items.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/InterWait.h"

/// Item grids of the storage window: the inventory and the storage, side by side.
class ItemGridTest : public InZone
{
protected:
    Ref<InterStorage> storage;
    Ref<UIInventory> bag;
    // Returns the first match. The item must exist, since the result is dereferenced unchecked.
    int32_t serialOf(int32_t item) const
    {
        return std::ranges::find(player.record.ItemData, item, &_ITEM_DATA::nItemID)->nSerial;
    }

    ItemGridTest()
    {
        // Starting from an empty inventory makes the display order and the counts below
        // predictable.
        player.record.ItemData = {};
        // 80 slots for the bag and 5 for the storage.
        player.record.nBuySlot = {80, 5};
        for (const int32_t item : {1101, 1103, 2001, 2002, 2301, 10001, 10002, 4003}) player.give(item);
        // Joins the tea given above: 1 + 6 = 7 in one stack, so the bag still uses eight slots.
        player.give(10001, 6);
        player.record.DeckData[0] = {};
        player.record.DeckData[0].nEquipItem[0] = serialOf(1101);
        // The client gets the deck and slot counts directly, before the window opens, because
        // tell() does not send them.
        GameData::Inst()->_UserData->DeckData = player.record.DeckData;
        GameData::Inst()->_UserData->nBuySlot = player.record.nBuySlot;
        Pilot::openWindow("Storage");
        storage = window<InterStorage>(NGType::Storage);
        bag = storage->uiInventory;
        tell();
    }

    /// Sends the inventory and the storage to the client, and waits until the client has all items of the inventory.
    void tell()
    {
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        player.send(_PACKET_SEND_STORAGE_INFO{.StorageData = player.record.StorageData});
        const auto has = [](const _ITEM_DATA& item) {
            const auto known = GetItemData(*GameData::Inst()->_UserData, item.nSerial);
            // Empty records pass at once. Items that were removed, and the storage, are not waited
            // for here; the pause below gives them time.
            return !IsValid(item) || (known && Equals2(*known, item));
        };
        ASSERT_TRUE(Pilot::until([&] { return std::ranges::all_of(player.record.ItemData, has); }));
        run(0.5);
    }
    /// Returns the item names in display order.
    static std::string items(const ItemGrid& grid)
    {
        std::string names;
        for (const auto& slot : grid.uiTable->items())
            names += (names.empty() ? "" : ", ") + std::string(slot->get<IconSlot>()->tblItem->ItemName());
        return names;
    }
};

TEST_F(ItemGridTest, FiltersByTabAndSorts)
{
    // The equipped Willow Sword comes first.
    EXPECT_EQ(items(*bag), "Willow Sword, Moonlit Sword, Traveller's Coat, Strong Herb Tea, Jade Ring, Hemp Robe, "
                           "Small Herb Tea, Wolf Fang");
    EXPECT_EQ(bag->labelSlotCount->text(), "[a0a0a0]8/[a0a0a0]80");
    // The two teas and the fang belong to tab 4.
    EXPECT_EQ(bag->labelTabCount[4]->text(), "3");
    EXPECT_TRUE(storage->uiStorageInventory->labelNoHave->object()->isActive());

    Pilot::press("InterStorage.uiInventory.toggleTab1");
    EXPECT_EQ(items(*bag), "Traveller's Coat, Hemp Robe");
    EXPECT_EQ(storage->uiStorageInventory->GetFilterType(), 1); // the tabs of both grids change together
    Pilot::press("InterStorage.uiStorageInventory.toggleTab4");
    EXPECT_EQ(items(*bag), "Strong Herb Tea, Small Herb Tea, Wolf Fang");
    // Unlike the numbered tabs, this button affects only its own grid: the storage stays on tab 4.
    Pilot::press("InterStorage.uiInventory.toggleAll");
    EXPECT_EQ(bag->GetActiveSlotCount(), 8);
    EXPECT_EQ(storage->uiStorageInventory->GetFilterType(), 4);

    const auto chooseOrder = [&](const char* type, const char* order) {
        // Opens the sort panel. The choices take effect with the OnSort button inside the panel,
        // which has the same name as this one.
        tap(bag->goButton->find("OnSort")->get<Button>());
        Pilot::press(std::string("InterStorage.uiInventory.uiInventorySort.") + type);
        Pilot::press(std::string("InterStorage.uiInventory.uiInventorySort.") + order);
        Pilot::press("InterStorage.uiInventory.uiInventorySort.OnSort");
        run(0.2);
    };
    chooseOrder("toggleType0", "toggleOrder1");
    EXPECT_EQ(items(*bag), "Jade Ring, Hemp Robe, Willow Sword, Small Herb Tea, Wolf Fang, Traveller's Coat, "
                           "Strong Herb Tea, Moonlit Sword"); // after an update, equipped items are sorted first again
    chooseOrder("toggleType4", "toggleOrder0");
    // The update puts the equipped sword back in front, whatever order was chosen.
    tell();
    EXPECT_EQ(items(*bag), "Willow Sword, Strong Herb Tea, Small Herb Tea, Wolf Fang, Jade Ring, Traveller's Coat, "
                           "Hemp Robe, Moonlit Sword");

    tap(bag->goButton->find("OnSort")->get<Button>());
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(bag->uiInventorySort->isActive());
    EXPECT_TRUE(storage->IsOpened()) << "closes only the topmost panel";
}

TEST_F(ItemGridTest, UpdatesSlotsAfterReply)
{
    const int32_t robe = serialOf(2002);
    const auto slot = bag->GetSlot(robe);
    // The lock sprite may not have been made yet, so isMade() is asked before it is used.
    EXPECT_FALSE(slot->spriteLock.isMade() && slot->spriteLock->object()->isActive());
    tap(slot);
    tap(bag->uiItemInfo->itemInfoEquip->buttonLockOn);
    EXPECT_TRUE(waitFor([&] { return slot->spriteLock.isMade() && slot->spriteLock->object()->isActive(); }, 5));

    // Slots do not update while a reply is pending.
    const auto tea = GetItemData(*GameData::Inst()->_UserData, serialOf(10001));
    InterWait::Show(true);
    // Writes to the client's own item, so no packet announces the change. The label keeps 7 until
    // the wait ends and then catches up to 3.
    tea->nCount = 3;
    run(0.5);
    EXPECT_EQ(bag->GetSlot(tea->nSerial)->labelCount->text(), "7");
    InterWait::Show(false);
    run(0.2);
    EXPECT_EQ(bag->GetSlot(tea->nSerial)->labelCount->text(), "3");
}

TEST_F(ItemGridTest, KeepsSlotsAndMarksAfterUpdate)
{
    const int32_t tea = serialOf(10001), fang = serialOf(4003);
    // These references are kept across the update to see which slot objects survive it.
    const auto slot = bag->GetSlot(tea), gone = bag->GetSlot(fang);
    EXPECT_EQ(slot->labelCount->text(), "7");
    player.take(player.item(tea), 2);
    player.take(player.item(fang));
    tell();
    // The same slot object is reused for the tea, with 7 - 2 = 5 pieces.
    EXPECT_EQ(bag->GetSlot(tea), slot);
    EXPECT_EQ(slot->labelCount->text(), "5");
    // The reference becomes empty once the slot of the removed fang is destroyed.
    EXPECT_FALSE(gone);

    // Conditions mark matching items, also after updates.
    const auto isTea = [tea](const Ref<IconSlot>& slot) { return slot->itemData->nSerial == tea; };
    // The arguments are what to block, what to select, the count to show and the tab to open. The
    // tea therefore shows 3 although the stack has 5.
    bag->UpdateCondition(
        std::not_fn(isTea), isTea, [](const auto&) { return 3; }, 4);
    run(0.2);
    EXPECT_EQ(bag->GetFilterType(), 4);
    EXPECT_TRUE(slot->IsSelect());
    EXPECT_EQ(slot->labelCount->text(), "3");
    EXPECT_TRUE(bag->GetSlot(serialOf(10002))->IsBlock());
    // A locked item is blocked under a condition even though the predicate does not block it.
    player.item(tea).nLock = 1;
    tell();
    EXPECT_TRUE(slot->IsBlock());
    bag->UpdateCondition(nullptr);
    // Without a condition the marks go away, although the tea is still locked.
    EXPECT_FALSE(slot->IsBlock() || slot->IsSelect());
}
