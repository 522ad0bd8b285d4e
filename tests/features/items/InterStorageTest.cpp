/*
 * Drives the storage window as a player would, with taps and button presses, and checks both what
 * it shows and what the server's record holds. The fixture opens the window and finds the tea and
 * sword serials. A transfer goes through the item info of a slot and then the quantity question.
 * Replies arrive later, so the tests wait for a state before comparing the rest.
 */
#include "features/items/InterStorage.h"
#include "../../world/InZone.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIItemInfoNew.h"
#include "features/shop/InterPriceMessage.h"
#include "net/protocol/packets/Items.h"
#include "player/UserItems.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

/// The storage window. The character wears a sword and a robe, and has 20 cups of tea.
class StorageTest : public InZone
{
protected:
    Ref<InterStorage> storage;
    // Both serials are read from the server's record before the constructor body opens the window.
    const int32_t tea = serialOf(10001), sword = player.record.DeckData[0].nEquipItem[0];

    StorageTest()
    {
        Pilot::openWindow("Storage");
        storage = window<InterStorage>(NGType::Storage);
        run(0.3);
    }
    // The item must be in the inventory, because the search result is dereferenced directly.
    int32_t serialOf(int32_t item) const
    {
        return std::ranges::find(player.record.ItemData, item, &_ITEM_DATA::nItemID)->nSerial;
    }
    /// Opens the item info of `slot`, and presses its button to move the item.
    static void move(const Ref<ItemGrid>& grid, const Ref<IconSlot>& slot)
    {
        tap(slot);
        // A failed assertion leaves only this helper; the calling test carries on.
        ASSERT_TRUE(grid->uiItemInfo->object()->isActive());
        tap(grid->uiItemInfo->buttons[0]);
    }
    static int32_t count(const Ref<ItemGrid>& grid)
    {
        int32_t count = 0;
        // Adds up the pieces in the stacks, not the slots: one stack of 5 counts as 5.
        grid->GetSlots([&](const Ref<IconSlot>& slot) { count += slot->itemData->nCount; });
        return count;
    }
};

TEST_F(StorageTest, MovesPartOfStackInAndOut)
{
    const auto bag = storage->uiInventory;
    const Ref<ItemGrid> stored = storage->uiStorageInventory;
    const int32_t before = count(bag);
    move(bag, bag->GetSlot(tea));
    // The question starts at 1, so four presses make 5.
    for (int i = 0; i < 4; ++i) Pilot::press("InterQuestMessage_02.btnPlus");
    Pilot::press("InterQuestMessage_02.btnSell");
    ASSERT_TRUE(waitFor([&] { return count(stored) == 5; }, 5));
    EXPECT_EQ(count(bag), before - 5);
    EXPECT_FALSE(bag->uiItemInfo->object()->isActive());
    // Five cups form one stack, so one of the 5 storage slots is taken.
    EXPECT_EQ(stored->labelSlotCount->text(), "[a0a0a0]1/[a0a0a0]5");

    // The storage holds a single stack, so the highest key finds it without knowing its serial.
    move(stored, stored->GetSlot(stored->GetMaxKey()));
    Pilot::press("InterQuestMessage_02.btnMax");
    Pilot::press("InterQuestMessage_02.btnSell");
    ASSERT_TRUE(waitFor([&] { return count(stored) == 0; }, 5));
    EXPECT_EQ(count(bag), before);
}

TEST_F(StorageTest, RefusesEquippedItemsAndFullStorage)
{
    MessageBox::Inst();
    const auto bag = storage->uiInventory;
    const int32_t ringOfCouple = player.give(2311).nSerial;
    // The ring is worn through nEquipCouple and the sword through nEquipItem, so both kinds of
    // equipment are covered.
    player.record.DeckData[0].nEquipCouple[0] = ringOfCouple;
    player.send(_PACKET_SEND_DECK_INFO{.DeckData = player.record.DeckData});
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
    run(2);
    for (const int32_t worn : {sword, ringOfCouple}) {
        tap(bag->GetSlot(worn));
        EXPECT_FALSE(bag->uiItemInfo->buttons[0]->isEnabled());
    }

    // Five separate stacks of one piece fill all 5 slots.
    for (int i = 0; i < 5; ++i) player.record.StorageData[i] = {.nSerial = 900 + i, .nItemID = 4001, .nCount = 1};
    player.send(_PACKET_SEND_STORAGE_INFO{.StorageData = player.record.StorageData});
    ASSERT_TRUE(waitFor([&] { return count(storage->uiStorageInventory) == 5; }, 5));
    const auto storeTea = [&] {
        move(bag, bag->GetSlot(tea));
        Pilot::press("InterQuestMessage_02.btnSell");
        run(1);
    };
    storeTea();
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Your storage is full.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    EXPECT_EQ(count(storage->uiStorageInventory), 5);
    // Only the server's record changes and nothing is sent, so the client still lists the old item
    // here.
    player.record.StorageData[0].nItemID = 10001;
    storeTea();
    EXPECT_EQ(count(storage->uiStorageInventory), 6) << "joins an existing stack";
}

TEST_F(StorageTest, SellsSlotsInSteps)
{
    // The balance is set on both sides, so the client can judge prices without waiting for a
    // packet.
    player.point(ePOINT::GOLD) = GameData::Inst()->_UserData->nPoint[+ePOINT::GOLD] = 1000;
    player.point(ePOINT::RUBY) = GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY] = 0;
    const auto stored = storage->uiStorageInventory;
    const auto question = [&] { return window<InterPriceMessage>(NGType::PriceMessage); };
    tap(stored->goAddSlot);
    EXPECT_EQ(question()->priceInfo[2]->labelPrice->text(), "300");
    Pilot::press("InterPriceMessage.input.buttonAdd");
    run(0.2);
    // The first step costs 300 and the second 350. Paying 650 leaves 1000 - 650 = 350 gold, and
    // two steps of 5 slots raise 5 to 15.
    EXPECT_EQ(question()->priceInfo[2]->labelPrice->text(), "650");
    Pilot::press("InterPriceMessage.buttonOk");
    ASSERT_TRUE(waitFor([&] { return player.record.nBuySlot[1] == 15; }, 10));
    run(1);
    EXPECT_EQ(player.point(ePOINT::GOLD), 350);
    EXPECT_EQ(stored->labelSlotCount->text(), "[a0a0a0]0/[a0ffa0]15");

    // Later steps cost rubies. The purchase needs enough money.
    tap(stored->goAddSlot);
    // One initial step and nine more make 10 steps. The input counts slots, hence 50.
    for (int i = 0; i < 9; ++i) Pilot::press("InterPriceMessage.input.buttonAdd");
    run(0.2);
    EXPECT_EQ(question()->input->text(), "50");
    // With 0 rubies the purchase cannot be paid: the prices turn red and the OK button is
    // disabled.
    EXPECT_EQ(question()->priceInfo[1]->labelPrice->text() + " " + question()->priceInfo[2]->labelPrice->text(),
              "[ff0000]225 [ff0000]450");
    EXPECT_FALSE(question()->buttonOk->isEnabled());
}
