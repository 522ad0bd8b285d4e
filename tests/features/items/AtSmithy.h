/*
 * Sets up a player with a full bag and smithy materials, and offers the steps from which smithy
 * tests are built. A test starts with `openFor` or `open`, which store the window in `smithy`; the
 * helpers for tabs, slots, the button and the result rely on it and must come later. Changes made
 * to the player's record on the service reach the client through `tellBag`.
 */
#pragma once

#include "../../world/InZone.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Items.h"
#include "player/UserItems.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

/// Fixture for tests of the smithy. The player has many items and materials.
class AtSmithy : public InZone
{
protected:
    static constexpr int32_t ironSword = 1102, moonSword = 1103, bestSword = 1106, tigerStone = 6101, coal = 7004,
                             dust = 7007;
    Ref<InterItemUpgrade> smithy;
    // The serial of the item in the first equipment slot. It is read before the constructor body
    // fills the bag.
    const int32_t worn = player.record.DeckData[0].nEquipItem[0];
    const _USER_DATA& user = *GameData::Inst()->_UserData;

    AtSmithy()
    {
        MessageBox::Inst();
        server::SampleGame::fillBag(player);
        server::SampleGame::fillSmithy(player);
        player.tellCurrencies();
        tellBag();
    }
    void tellBag()
    {
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.2);
    }
    // The text is read before the button is pressed, as that closes the message. Without a message
    // the result is empty.
    static std::string readMessage()
    {
        const std::string message = MessageBox::top() ? MessageBox::top()->labelMessage->text() : "";
        if (MessageBox::top()) Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        return message;
    }
    // Searches the service's record, whereas `owned` reads the client's copy. Both need an item
    // that exists, as the result is dereferenced unchecked.
    int32_t serialOf(int32_t id) const { return GetItemData_ItemID(player.record, id, 1)->nSerial; }
    const _ITEM_DATA& owned(int32_t serial) const { return *GetItemData(user, serial); }

    /// Opens the smithy from the inventory, for the item `serial` or, with `socket`, for the stone in that socket.
    void openFor(int32_t serial, int32_t socket = -1)
    {
        Pilot::openWindow("Inventory");
        const auto bag = window<InterInventory>(NGType::Inventory);
        bag->uiInventory->SetTab(-1);
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(bag->uiInventory->GetSlot(serial)); }));
        run(0.5);
        tap(bag->uiInventory->GetSlot(serial));
        const auto& info = bag->uiInventory->uiItemInfo->itemInfoEquip;
        if (socket != -1) {
            tap(info->stoneSlots.at(static_cast<size_t>(socket)));
            Finger::key(Key::Back); // closes the stone info
            run(0.3);
        }
        tap(socket == -1 ? info->buttonUpgrade : info->buttonStoneLevelUp);
        smithy = window<InterItemUpgrade>(NGType::ItemUpgrade);
        // Opened from an item, the smithy must also have taken it as its target; `open` waits for
        // the tab alone.
        ASSERT_TRUE(waitFor([&] { return smithy->curItemUpgrade && smithy->curItemUpgrade->target(); }));
        run(0.5);
    }
    void open()
    {
        Pilot::openWindow("ItemUpgrade");
        smithy = window<InterItemUpgrade>(NGType::ItemUpgrade);
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(smithy->curItemUpgrade); }));
        run(0.5);
    }
    void openTab(InterItemUpgrade::Tab tab)
    {
        tap(smithy->toggleTab.at(tab));
        ASSERT_EQ(smithy->CurrentTab(), tab);
    }
    // Shows all items if the current filter hides this one, then looks it up again.
    Ref<IconSlot> slot(int32_t serial)
    {
        if (!smithy->uiInventory->GetSlot(serial)) tap(smithy->uiInventory->toggleAll);
        return smithy->uiInventory->GetSlot(serial);
    }
    void choose(int32_t serial) { tap(slot(serial)); }
    /// Switches the upgrade animation off, and presses the button of the open smithy tab.
    void press()
    {
        // Tapped only while the animation is on, since a second tap would switch it on again.
        if (smithy->showFx) tap(smithy->toggleFx);
        tap(smithy->curItemUpgrade->uiButton);
    }
    const UIItemUpgradeResult& result()
    {
        EXPECT_TRUE(waitFor([&] { return smithy->uiItemUpgradeResult->object()->isActive(); }));
        return *smithy->uiItemUpgradeResult;
    }
    void closeResult()
    {
        run(0.5);
        Pilot::press("InterItemUpgrade.uiItemUpgradeResult.OnClose");
        run(0.3);
    }
    static std::string line(const Ref<GameObject>& group, size_t child)
    {
        return group->child(child)->get<Label>()->text();
    }
};
