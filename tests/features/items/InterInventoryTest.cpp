/*
 * Plays through the inventory window as a player would, from equipping and selling to renaming the
 * character. The constructor fills the bag on the server's side, sends it to the client and opens
 * the window, so each test starts from the same items. Tests then tap items and buttons, and
 * compare three views that may change one after another: the server's player.record, the client's
 * character in own->info, and the texts in the window. Where a reply is needed first, they wait
 * for the expected state.
 */
#include "features/items/InterInventory.h"
#include "../../world/InZone.h"
#include "features/items/InterSubQuestMsg02.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/Dates.h"
#include "player/UserItems.h"
#include "ui/MessageBox.h"
#include "world/PlayerBuildChar.h"

/// The open inventory window, with sample items of many types.
class InterInventoryTest : public InZone
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;
    Ref<InterInventory> bag;

    InterInventoryTest()
    {
        MessageBox::Inst();
        server::SampleGame::fillBag(player);
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.2);
        Pilot::openWindow("Inventory");
        bag = window<InterInventory>(NGType::Inventory);
        EXPECT_TRUE(waitFor([&] { return bag->uiInventory->GetActiveSlotCount() > 0; }));
    }

    // Gives the first match. The item must be in the bag, as the result of the search is used
    // directly.
    int32_t serialOf(int32_t item) const
    {
        return std::ranges::find(player.record.ItemData, item, &_ITEM_DATA::nItemID)->nSerial;
    }
    int32_t countOf(int32_t item) const { return static_cast<int32_t>(GetItemData_ItemCount(player.record, item)); }
    float power() const { return own->info->fAbility[+eABILITY::BATTLE_POWER]; }
    /// Adds `items` to the inventory while the window is open.
    void find(std::initializer_list<int32_t> items)
    {
        // An empty list is useful too: it only sends the bag again, after a test has changed an
        // item in the record.
        for (const int32_t item : items) player.give(item);
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.2);
        bag->UpdateInvenData(true);
        run(0.2);
    }
    /// Taps the item, and presses the button at index `button` in the item info.
    void act(int32_t item, int32_t button)
    {
        // A failed assertion leaves only this method, not the test. Button 0 equips, removes or
        // uses the item, and button 1 sells it.
        tap(bag->uiInventory->GetSlot(serialOf(item)));
        ASSERT_TRUE(bag->uiInventory->uiItemInfo->object()->isActive());
        tap(bag->uiInventory->uiItemInfo->buttons[button]);
    }
    static void confirm()
    {
        run(0.3);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(0.5);
    }
    static void answer(const char* button)
    {
        Pilot::press(button);
        run(1);
    }
};

TEST_F(InterInventoryTest, EquippedItemShowsAndRaisesPower)
{
    const float before = power();
    act(1103, 0);
    const auto isWorn = [&] { return own->info->EquipItem[0].nItemID == 1103; };
    ASSERT_TRUE(waitFor(isWorn));
    // The worn item, the power and the slot in the window are filled in separately, so each gets a
    // wait of its own.
    EXPECT_TRUE(waitFor([&] { return power() > before; }));
    EXPECT_EQ(power(), player.record.fAbility[+eABILITY::BATTLE_POWER]);
    EXPECT_TRUE(waitFor([&] { return bag->uiEquip->equipItem[0]->itemData->nItemID == 1103; }));

    // The item info of the equipment slot removes the item, even right after locking it.
    tap(bag->uiEquip->equipItem[0]);
    tap(bag->uiEquip->uiItemInfo->itemInfoEquip->buttonLockOn);
    EXPECT_TRUE(bag->uiEquip->equipItem[0]->spriteLock->object()->isActive());
    tap(bag->uiEquip->uiItemInfo->buttons[0]);
    EXPECT_TRUE(waitFor([&] { return own->info->EquipItem[0].nItemID == 0; }));

    // Hides the costume.
    act(2901, 0);
    ASSERT_TRUE(waitFor([&] { return player.creature().EquipCostume[1].nItemID == 2901; }));
    tap(bag->uiEquip->toggleViewCostume[1]);
    EXPECT_EQ(player.record.DeckData[0].nHideCostume[1], 1);
}

TEST_F(InterInventoryTest, PreviewedGainMatchesRealGain)
{
    constexpr int32_t craneRobe = 2003, craneBoots = 2103; // two items of one set
    act(craneRobe, 0);
    ASSERT_TRUE(waitFor([&] { return own->info->EquipItem[1].nItemID == craneRobe; }));
    // Lets the gain from the robe settle first; otherwise part of it could be counted as the gain
    // from the boots.
    run(1);
    // The gain is that of the boots alone only if they replace nothing.
    ASSERT_EQ(own->info->EquipItem[3].nItemID, 0);
    const float before = power();
    tap(bag->uiInventory->GetSlot(serialOf(craneBoots)));
    const auto& info = bag->uiInventory->uiItemInfo;
    // Copied before the tap, because the label may change once the boots are worn. For a rise from
    // 1200 to 1250.4, for example, the text must end in "+50".
    const std::string promised = info->itemInfoEquip->abilities->Find(+eABILITY::BATTLE_POWER)->labelVariation->text();
    tap(info->buttons[0]);
    ASSERT_TRUE(waitFor([&] { return power() > before; }));
    EXPECT_TRUE(promised.ends_with("+" + std::to_string(std::lround(power() - before)))) << promised;
}

TEST_F(InterInventoryTest, ExpiredLanternCanBeRemoved)
{
    constexpr int32_t lantern = 6601;
    // Only the server's item is changed, counted from the server's clock; the empty find sends it.
    // Ten seconds leave time to put the lantern on and read its power.
    SetDateTime(player.item(serialOf(lantern)).dtExpireTime, service.now() + TimeSpan::seconds(10));
    find({});
    const auto isWorn = [&] { return own->info->EquipItem[10].nItemID == lantern; };
    act(lantern, 0);
    ASSERT_TRUE(waitFor(isWorn));
    run(1);
    const float lit = power();
    // Expiry takes the effect away but leaves the lantern in its slot, as the act below still has
    // to remove it. The limit of 15 seconds exceeds the 10 seconds the lantern was given.
    ASSERT_TRUE(waitFor([&] { return power() < lit; }, 15));

    act(lantern, 0);
    EXPECT_TRUE(waitFor([&] { return !isWorn(); })) << "can be removed";
    run(1);
    tap(bag->uiInventory->GetSlot(serialOf(lantern)));
    EXPECT_EQ(bag->uiInventory->uiItemInfo->itemInfoUse->labelTime->text(), "Expired");
    EXPECT_FALSE(bag->uiInventory->uiItemInfo->buttons[0]->isEnabled());
}

TEST_F(InterInventoryTest, AutoEquipIsEnabledWhileUseful)
{
    const auto button = bag->uiInventory->goButtonInven->find("OnAutoEquip")->get<Button>();
    EXPECT_TRUE(button->isEnabled());
    tap(button);
    run(15);
    EXPECT_NE(own->info->EquipItem[3].nItemID, 0);
    // Auto equip has nothing left to improve, so the button stays off until the item in slot 3 is
    // taken off again.
    EXPECT_FALSE(button->isEnabled());
    EXPECT_FALSE(MessageBox::top());
    tap(bag->uiEquip->equipItem[3]);
    tap(bag->uiEquip->uiItemInfo->buttons[0]); // removes the item
    run(1);
    EXPECT_TRUE(button->isEnabled());
}

TEST_F(InterInventoryTest, RepeatedTapsEquipOnce)
{
    const auto& info = bag->uiInventory->uiItemInfo;
    tap(bag->uiInventory->GetSlot(serialOf(1103)));
    Finger().hammer(info->buttons[0]->object(), 10);
    run(3);
    EXPECT_EQ(own->info->EquipItem[0].nItemID, 1103);
    // Once the sword is worn, the same button would remove it, so a late tap of the ten could undo
    // the first. Both kinds of request are therefore counted.
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_EQUIP>(), 1);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_UNEQUIP>(), 0);
}

TEST_F(InterInventoryTest, ButtonWorksAfterInfoClosedBeforeReply)
{
    const auto& info = bag->uiInventory->uiItemInfo;
    const int32_t sword = serialOf(1103);
    tap(bag->uiInventory->GetSlot(sword));
    // The reply is delayed so that it comes after the info has been closed. The button must not
    // stay disabled from the request when the info is opened again.
    service.lag = 2;
    tap(info->buttons[0]);
    info->OnClose();
    ASSERT_TRUE(waitFor([&] { return own->info->EquipItem[0].nItemID == 1103; }));
    run(2);
    tap(bag->uiInventory->GetSlot(sword));
    EXPECT_TRUE(info->buttons[0]->isEnabled());
}

TEST_F(InterInventoryTest, LockedItemCannotBeSold)
{
    constexpr int32_t sale = 1;
    const auto& info = bag->uiInventory->uiItemInfo;
    tap(bag->uiInventory->GetSlot(serialOf(2002)));
    EXPECT_TRUE(info->buttons[sale]->isEnabled());
    tap(info->itemInfoEquip->buttonLockOn);
    EXPECT_FALSE(info->buttons[sale]->isEnabled());
}

TEST_F(InterInventoryTest, BuffItemUpdatesShownAbilities)
{
    const auto shown = [&] { return bag->uiEquip->nameValueBaseAbility[2]->labelValue->text(); };
    const std::string before = shown();
    act(5202, 0);
    confirm();
    EXPECT_TRUE(waitFor([&] { return shown() != before; }, 10));
}

TEST_F(InterInventoryTest, SkillBookTeachesItsSkillOnce)
{
    constexpr int32_t book = 5101, teaches = 1030101;
    act(book, 0);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Your level is too low.");
    answer("MessagePopup.buttonDatas0.button");
    GameData::Inst()->_UserData->nPoint[+ePOINT::LEVEL] = player.point(ePOINT::LEVEL) = 5;
    player.point(ePOINT::SKILLPOINT) = 1;
    player.point(ePOINT::GOLD) = 500;
    const auto& info = bag->uiInventory->uiItemInfo;
    // Three quick taps must still use one book, teach the skill and close the info of the item
    // that is gone.
    Finger().hammer(info->buttons[0]->object(), 3);
    run(1);
    EXPECT_TRUE(player.findSkill(teaches, false));
    EXPECT_EQ(countOf(book), 0);
    EXPECT_FALSE(info->object()->isActive());

    Pilot::press("InterIconMessage.buttons0"); // shows the new skill
    run(0.5);
    find({book});
    tap(bag->uiInventory->GetSlot(serialOf(book)));
    EXPECT_FALSE(info->buttons[0]->object()->isActive()) << "skill is known";
}

TEST_F(InterInventoryTest, PermitCanBeUsedWithBasket)
{
    constexpr int32_t basket = 8901, permit = 8902;
    find({basket, permit});
    for (const int32_t item : {basket, permit}) {
        act(item, 0);
        confirm();
        EXPECT_TRUE(waitFor([&] { return countOf(item) == 0; })) << item;
    }
}

TEST_F(InterInventoryTest, OpensPacksInBatches)
{
    // Nine packs of five items: batches of four, four and one.
    const int before = service.count<_PACKET_REQUEST_ITEM_USE>(), herbs = countOf(10001);
    act(6301, 0);
    Pilot::press("InterQuestMessage_02.btnMax");
    answer("InterQuestMessage_02.btnSell");
    EXPECT_TRUE(waitFor([&] { return countOf(6301) == 0; }));
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), before + 3);
    EXPECT_EQ(countOf(10001), herbs + 45);
    EXPECT_TRUE(waitFor([&] { return !bag->uiInventory->uiItemInfo->object()->isActive(); }));
    Pilot::press("InterIconMessage.buttons0"); // contents of the packs
    run(0.5);
    EXPECT_EQ(bag->uiInventory->GetSlot(serialOf(10001))->labelCount->text(), std::to_string(herbs + 45));
}

TEST_F(InterInventoryTest, NewSeriesDropsPackWithPendingChoice)
{
    // Opening all chests stops at the first one, whose choice waits for an answer; nothing is used
    // up until then, so both chests remain.
    act(6302, 0);
    Pilot::press("InterQuestMessage_02.btnMax");
    answer("InterQuestMessage_02.btnSell");
    ASSERT_EQ(countOf(6302), 2) << "no choice was made";
    const int opened = service.count<_PACKET_REQUEST_ITEM_USE>();
    bool done = false;
    // A series of one step that is answered at once. Starting it must end the waiting series
    // without opening another chest, so the number of requests stays the same.
    GameData::Inst()->startTask(PacketDispatcher::Repeat(
        1, [](const Action& answered) { answered(); }, [&] { done = true; }));
    EXPECT_TRUE(waitFor([&] { return done; }));
    run(1);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), opened);
}

TEST_F(InterInventoryTest, SellsPartOfStack)
{
    const int32_t gold = player.point(ePOINT::GOLD);
    act(4001, 1);
    // One press on minus keeps one item back from the whole stack; the others bring 12 gold.
    Pilot::press("InterQuestMessage_02.btnMinus");
    Pilot::press("InterQuestMessage_02.btnSell");
    confirm();
    EXPECT_TRUE(waitFor([&] { return countOf(4001) == 1; }));
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 12);
}

TEST_F(InterInventoryTest, RenamesCharacterWithItem)
{
    act(6501, 0);
    confirm();
    Pilot::type("InterInventory2.uiInputBox.input", "Admin");
    answer("InterInventory2.uiInputBox.OnOkey");
    // A refused name must leave the input open and the item unused, so that the second name can go
    // through with the same item.
    answer("MessagePopup.buttonDatas0.button"); // name is not allowed
    ASSERT_TRUE(bag->uiInputBox->object()->isActive()) << "another name can be entered";
    Pilot::type("InterInventory2.uiInputBox.input", "Lan");
    answer("InterInventory2.uiInputBox.OnOkey");
    EXPECT_EQ(player.record.szNickName, "Lan");
    EXPECT_TRUE(waitFor([&] { return bag->uiEquip->labelCharacterName->text() == "Lan"; }));
    EXPECT_EQ(countOf(6501), 0);
    EXPECT_FALSE(bag->uiInventory->uiItemInfo->object()->isActive());

    // A later refresh of the window must not bring the old name back.
    run(1.5);
    bag->UpdateInvenData(true);
    run(0.2);
    EXPECT_EQ(bag->uiEquip->labelCharacterName->text(), "Lan");
}
