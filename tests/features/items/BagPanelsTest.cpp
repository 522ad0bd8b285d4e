// Panels of the inventory window that replace the equipment: sockets for stones, and batch selling.

#include "../../world/InZone.h"
#include "engine/Settings.h"
#include "features/items/InterInventory.h"
#include "net/protocol/packets/Items.h"
#include "player/Dates.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

// Opens the inventory window on a filled bag and operates it by taps. The tests compare two copies
// of the bag: the server's, in the player's record, and the client's, in GameData, which follows
// once packets arrive.
class BagPanelsTest : public InZone
{
protected:
    Ref<InterInventory> bag;

    BagPanelsTest()
    {
        MessageBox::Inst();
        server::SampleGame::fillBag(player);
        // Tells the client about the items that were just put into the server's record. This has
        // to arrive before the window opens.
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.2);
        Pilot::openWindow("Inventory");
        bag = window<InterInventory>(NGType::Inventory);
        // The slots are filled some time after the window opens, and taps need them.
        EXPECT_TRUE(waitFor([&] { return bag->uiInventory->GetActiveSlotCount() > 0; }));
    }

    // Finds the first item of this kind in the server's record; there must be one. Changes made
    // through the reference reach the client with the next inventory packet.
    _ITEM_DATA& record(int32_t item) { return *std::ranges::find(player.record.ItemData, item, &_ITEM_DATA::nItemID); }
    void tapItem(int32_t item)
    {
        run(0.5);
        // The slot is looked up after the pause, so that it belongs to the list as it is shown
        // now.
        tap(bag->uiInventory->GetSlot(record(item).nSerial));
    }
    // Gives the popup time to appear, and the request time to be answered.
    static void confirm()
    {
        run(0.3);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(1);
    }
};

TEST_F(BagPanelsTest, SocketsReplacesAndRemovesStones)
{
    constexpr int32_t sword = 1103, tigerStone = 6101, turtleStone = 6111;
    // The server's view of the socket, while the next lambda reads the client's view of the same
    // sword.
    const auto socket = [&] { return record(sword).StoneData[0].nItemID; };
    const auto own = [&]() -> const _ITEM_DATA& {
        return *GetItemData(*GameData::Inst()->_UserData, record(sword).nSerial);
    };
    const auto& info = bag->uiInventory->uiItemInfo;
    tapItem(sword);
    tap(info->buttons[0]);
    ASSERT_TRUE(waitFor([&] { return IsEquip(*GameData::Inst()->_UserData, own().nSerial); }));
    run(2);
    tapItem(sword);
    // Locked before any stone is added, to check later that adding one keeps the lock.
    tap(info->itemInfoEquip->buttonLockOn);
    ASSERT_TRUE(waitFor([&] { return own().nLock == 1; }));
    tap(info->itemInfoEquip->buttonStoneAdd);
    ASSERT_TRUE(waitFor([&] { return bag->uiInventory->GetFilterType() == 3; }));

    // The first free socket is selected.
    const auto& panel = bag->uiISocketStone;
    tapItem(tigerStone);
    ASSERT_TRUE(panel->object()->isActive());
    // An empty socket offers adding, not replacing.
    EXPECT_FALSE(panel->buttonStoneChange->object()->isActive());
    tap(panel->buttonStoneAdd);
    ASSERT_TRUE(waitFor([&] { return socket() == tigerStone; }));
    EXPECT_TRUE(waitFor([&] { return !panel->object()->isActive(); }));
    run(2);
    EXPECT_EQ(own().StoneData[0].nItemID, tigerStone);
    EXPECT_EQ(own().nLock, 1);

    // Replacing a stone shows the change in abilities, and destroys the old stone.
    const auto& body = bag->uiItemInfoStone->itemInfoEquip;
    ASSERT_TRUE(waitFor([&] { return body->stoneSlots[0]->tblItem != nullptr; }));
    run(0.5);
    tapItem(turtleStone);
    // Selects the occupied socket, so that the panel compares the turtle stone with the tiger
    // stone in it.
    body->SetStoneAbility(0, false);
    EXPECT_TRUE(panel->abilities->Find(+eABILITY::HEALTH_POINT)->labelVariation->text().starts_with("[6BDF55]▲+"));
    tap(panel->buttonStoneChange);
    confirm();
    ASSERT_TRUE(waitFor([&] { return socket() == turtleStone; }));

    constexpr int32_t rubies = 100;
    player.point(ePOINT::RUBY) = rubies;
    player.tellCurrencies();
    // The removal refers to the stone that the panel shows, so the panel must have caught up with
    // the replacement.
    ASSERT_TRUE(
        waitFor([&] { return body->stoneSlots[0]->tblItem && body->stoneSlots[0]->tblItem->dwID == turtleStone; }));
    run(0.5);
    body->SetStoneAbility(0, false);
    run(0.2);
    tap(body->buttonStoneRemove);
    confirm();
    EXPECT_TRUE(waitFor([&] { return socket() == 0; }));
    // Removing a stone costs 5 rubies, so 95 are left on the server, and the title bar must agree.
    EXPECT_EQ(player.point(ePOINT::RUBY), rubies - 5);
    run(2);
    EXPECT_EQ(own().StoneData[0].nItemID, 0);
    EXPECT_EQ(bag->uiTitlebar->GetCounter("Ruby")->value, rubies - 5);
    // Unlike a replaced stone, a removed one returns to the bag.
    EXPECT_TRUE(waitFor([&] { return GetItemData_ItemCount(*GameData::Inst()->_UserData, turtleStone) == 1; }));
}

TEST_F(BagPanelsTest, StonesFitSocketsOfCostumesByTheirPeriod)
{
    using enum eITEMTYPE;
    // The arguments are the kind of item, the index of the socket and the period of the stone. In
    // costumes, socket 0 takes stones without a period, and socket 3 takes those with one. An
    // index of -1 fits nothing.
    EXPECT_TRUE(UIISocketStone::CheckCostumeSlot(ITEMTYPE_COSTUME, 0, 0));
    EXPECT_FALSE(UIISocketStone::CheckCostumeSlot(ITEMTYPE_COSTUME, 0, 10080));
    EXPECT_FALSE(UIISocketStone::CheckCostumeSlot(ITEMTYPE_COSTUME, 2, 0));
    EXPECT_TRUE(UIISocketStone::CheckCostumeSlot(ITEMTYPE_COSTUME, 3, 10080));
    EXPECT_TRUE(UIISocketStone::CheckCostumeSlot(ITEMTYPE_EQUIP, 2, 0));
    EXPECT_FALSE(UIISocketStone::CheckCostumeSlot(ITEMTYPE_EQUIP, -1, 0));
}

TEST_F(BagPanelsTest, TimedStoneInCostumeExpires)
{
    constexpr int32_t robe = 2901, tassel = 6202;
    const auto& info = bag->uiInventory->uiItemInfo;
    // Reads the power from the item info and closes it again, so that the next tap reaches the
    // bag.
    const auto power = [&] {
        tapItem(robe);
        const float shown = info->itemInfoEquip->abilities->Find(+eABILITY::BATTLE_POWER)->fValue();
        Finger::key(Key::Escape);
        run(0.3);
        return shown;
    };
    const float before = power();
    // Put straight into the server's record, in the socket for stones with a period. The expiry is
    // set by the service's clock.
    record(robe).StoneData[3] = {.nItemID = tassel, .nLevel = 1};
    SetDateTime(record(robe).StoneData[3].dtExpireTime, service.now() + TimeSpan::seconds(20));
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
    run(0.5);
    EXPECT_GT(power(), before);
    const auto other = bag->uiInventory->GetSlot(record(tassel).nSerial);
    // The tassel that is still in the bag must not show a countdown.
    EXPECT_FALSE(other->cooltime->IsCoolTime());
    // Together with the pauses above, this passes the 20 seconds. The test sends no further
    // packet, so the displayed power has to drop without one.
    run(20);
    EXPECT_EQ(power(), before);
}

TEST_F(BagPanelsTest, DoesNotSellPotionsUsedMeanwhile)
{
    Ref<Button> sell;
    ASSERT_TRUE(UICommon::TryFind(bag->uiInventory->goButtonInven, "OnSell", sell));
    tap(sell);
    tap(bag->uiBatchSell->toggleType[4]);
    for (const int grade : {0, 1}) tap(bag->uiBatchSell->toggleGrade[grade]);
    const int32_t gold = player.point(ePOINT::GOLD);
    Pilot::press("InterInventory2.uiBatchSell.OnSell");
    // Health is lowered on both sides while the popup is open. The automatic potion then changes a
    // stack that is already selected for sale, and confirming must still sell the rest.
    player.point(ePOINT::HP) = entities->_MyChar->curHp = 10;
    ASSERT_TRUE(waitFor([&] { return player.point(ePOINT::HP) > 10; }, 5)) << "automatic potion";
    confirm();
    EXPECT_GT(player.point(ePOINT::GOLD), gold);
}

TEST_F(BagPanelsTest, SellsSelectedItemsTogether)
{
    constexpr int32_t bristles = 4001;
    Ref<Button> sell;
    ASSERT_TRUE(UICommon::TryFind(bag->uiInventory->goButtonInven, "OnSell", sell));
    tap(sell);
    run(0.5);
    const auto& panel = bag->uiBatchSell;
    ASSERT_TRUE(panel->object()->isActive());
    EXPECT_TRUE(panel->listSell.empty());

    // Selects all consumables of the lowest grade. A tap removes an item from the selection.
    tap(panel->toggleType[4]);
    tap(panel->toggleGrade[0]);
    ASSERT_FALSE(panel->listSell.empty());
    for (const auto& sold : panel->listSell) {
        const auto ability = PlayerAbilityTool::GetItemDataAbility(sold.nSerial);
        // The toggles for grades count from 0, the grades from 1.
        EXPECT_EQ(std::pair(ability->tab, ability->dwGrade), std::pair(4, 1u));
    }
    const size_t count = panel->listSell.size();
    bag->uiInventory->SetTab(4);
    run(0.5);
    tapItem(bristles);
    EXPECT_EQ(panel->listSell.size(), count - 1);

    // Improved items are only selected by a tap.
    constexpr int32_t moonSword = 1103;
    tap(panel->toggleType[0]);
    tap(panel->toggleGrade[2]);
    const auto sells = [&](int32_t item) {
        return std::ranges::count(panel->listSell, record(item).nSerial, &UIBatchSell::SellItem::nSerial) == 1;
    };
    // The sword matches both toggles, yet they leave it out because it is improved.
    EXPECT_FALSE(sells(moonSword));
    bag->uiInventory->SetTab(0);
    tapItem(moonSword);
    EXPECT_TRUE(sells(moonSword));
    tap(panel->toggleType[0]);
    constexpr int32_t strawHat = 2902;
    tap(panel->toggleType[5]);
    EXPECT_FALSE(sells(strawHat)) << "costumes cost rubies";
    tap(panel->toggleType[5]);
    tap(panel->toggleGrade[2]);
    bag->uiInventory->SetTab(4);
    // Changing the toggles has selected the bristles again, so they need another tap. The count
    // also shows that the sword left the selection with its type.
    tapItem(bristles);
    EXPECT_EQ(panel->listSell.size(), count - 1);

    const int32_t gold = player.point(ePOINT::GOLD);
    // Read before the sale, which empties the list.
    const std::string price = panel->labelGold->text();
    Pilot::press("InterInventory2.uiBatchSell.OnSell");
    confirm();
    ASSERT_TRUE(waitFor([&] { return panel->listSell.empty(); }));
    EXPECT_EQ(UICommon::GetDigitNumber(player.point(ePOINT::GOLD) - gold), price);
    EXPECT_NE(GetItemData_ItemCount(player.record, bristles), 0);
    Pilot::press("MessagePopup.buttonDatas0.button"); // proceeds of the sale
    run(0.5);

    Pilot::press("InterInventory2.uiBatchSell.OnClose");
    // The two toggles that are still on, type 4 and grade 0, give 4096 + 1 = 4097.
    EXPECT_EQ(Settings::integer("SellFilter"), 1 << 12 | 1);
    tapItem(bristles);
    EXPECT_TRUE(bag->uiInventory->uiItemInfo->object()->isActive()) << "a tap opens the item info again";
}
