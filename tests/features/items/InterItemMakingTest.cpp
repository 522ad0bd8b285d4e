/*
 * Exercises the crafting window from the choice of a recipe to the finished item. An order is
 * carried out as a series with one request per item, while the quantity field counts down what is
 * still to be made. Several tests break such a series at different points and check that no
 * further request goes out, that the wait window closes and that the bag holds just the items made
 * so far. Changes made directly to the server's record have to be sent with tellBag before the
 * window can count with them.
 */
#include "features/items/InterItemMaking.h"
#include "../../world/InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/UpgradeRows.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

/// The crafting window. The player has 30 ingots, of which a sword needs 4.
class MakingTest : public InZone
{
protected:
    static constexpr int32_t sword = 1102, ingot = 7010;
    Ref<InterItemMaking> window_;
    Ref<UIItemMaking> making;

    MakingTest()
    {
        MessageBox::Inst();
        // Fixes the outcome of the server's chance rolls, so the tests can count on exact numbers
        // of items.
        service.forcedRoll = true;
        server::SampleGame::fillSmithy(player);
        tellBag();
        open();
    }
    void open()
    {
        Pilot::openWindow("ItemMaking");
        window_ = window<InterItemMaking>(NGType::ItemMaking);
        making = window_->uiItemMaking;
        run(0.5);
    }
    void tellBag()
    {
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        player.tellCurrencies();
        run(0.2);
    }
    void choose(int32_t item) const
    {
        // Rows are named after the item, for example "1102". A recipe must be in the current list
        // to be found, so tabs and filters decide what can be chosen.
        const auto row = making->uiReuseContainer->object()->getAllBelow<MakingItem>();
        const auto found =
            std::ranges::find(row, std::to_string(item), [](const auto& r) { return r->object()->name; });
        ASSERT_NE(found, row.end());
        tap(*found);
    }
    void type(const std::string& count) const
    {
        // Emptied without notice, so the window reacts to the typed text alone and not to the
        // empty field in between.
        making->inputCount->setWithoutNotice("");
        Pilot::type("InterItemMaking.uiItemMaking.inputCount", count);
        run(0.1);
    }
    std::string shown() const { return making->inputCount->text() + " for " + making->labelPrice->text(); }
    int requests() const { return service.count<_PACKET_REQUEST_ITEM_COMBINE_MAKING>(); }
    static int64_t own(int32_t item) { return GetItemData_ItemCount(*GameData::Inst()->_UserData, item); }
    static bool waits() { return NGUIManager::instance()->IsLoadedActive(NGType::Wait); }
};

TEST_F(MakingTest, LimitsQuantityByMaterialsAndGold)
{
    EXPECT_FALSE(making->uiButton->isEnabled());
    choose(sword);
    EXPECT_EQ(shown(), "1 for 300");
    EXPECT_EQ(making->labelRate->text(), "100%");
    // Skips the colour tag, eight characters such as [ff0000], and leaves the owned and needed
    // numbers.
    EXPECT_EQ(making->iconSlots[1]->labelCount->text().substr(8), "30[-]/4")
        << making->iconSlots[1]->labelCount->text();
    // 30 ingots at 4 a sword are enough for 7, so 99 becomes 7, at 7 times 300 = 2,100. Zero and
    // negative input become 1.
    for (const auto& [typed, result] :
         {std::pair("3", "3 for 900"), {"0", "1 for 300"}, {"99", "7 for 2,100"}, {"-1", "1 for 300"}})
    {
        type(typed);
        EXPECT_EQ(shown(), result) << typed;
    }
    tap(making->object()->find("OnCountAdd")->get<Button>());
    EXPECT_EQ(shown(), "2 for 600");

    // Gold limits the button but not the quantity: 2 stays in the field, its price of 600 turns
    // red, and only 1 for 300 can be ordered.
    player.point(ePOINT::GOLD) = 500;
    tellBag();
    type("1");
    EXPECT_TRUE(making->uiButton->isEnabled());
    type("2");
    EXPECT_EQ(shown(), "2 for [ff0000]600");
    EXPECT_FALSE(making->uiButton->isEnabled());
}

TEST_F(MakingTest, FiltersRecipesByTypeAndGrade)
{
    const auto list = [&] {
        std::string all;
        for (const auto* recipe : making->listItemCombine) all += std::to_string(recipe->item_id) + " ";
        return all;
    };
    const std::string better = "8504 8505 8506 8507 8511 8512 8513 ";
    EXPECT_EQ(list(), "1102 1202 1302 1402 1502 1602 2302 " + better);
    Pilot::press("InterItemMaking.OnSort");
    Pilot::press("InterItemMaking.uiItemMakingSort.toggleGrade1"); // grade C
    Pilot::press("InterItemMaking.uiItemMakingSort.OnButton");
    run(0.3);
    EXPECT_EQ(list(), better);
    const auto tab = [&](const char* path) { tap(making->uiReposition->object()->find(path)->get<Button>()); };
    tab("smithy/subs/materials");
    EXPECT_EQ(list(), "7010 ");
    tab("kitchen/head");
    EXPECT_EQ(making->jobType, 2);
    tab("smithy/head");
    EXPECT_EQ(making->jobType, 1);
    // Toggled a second time, the grade filter is off again, and all 7 + 7 recipes return.
    Pilot::press("InterItemMaking.OnSort");
    Pilot::press("InterItemMaking.uiItemMakingSort.toggleGrade1");
    Pilot::press("InterItemMaking.uiItemMakingSort.OnButton");
    run(0.3);
    EXPECT_EQ(making->listItemCombine.size(), 14u);
}

TEST_F(MakingTest, RefusedItemDoesNotStopSeries)
{
    Pilot::press("InterItemMaking.uiItemMaking.OnShowFx");
    choose(sword);
    type("3");
    const int64_t before = own(sword);
    tap(making->uiButton);
    EXPECT_TRUE(waits());
    EXPECT_EQ(making->inputCount->text(), "2");
    // The refused request costs no material: three requests make two swords and leave 30 - 2 * 4 =
    // 22 ingots.
    service.script<_PACKET_REQUEST_ITEM_COMBINE_MAKING>(server::refuse(-1));
    EXPECT_TRUE(Pilot::until([&] { return making->inputCount->text() == "1"; }, 2));
    run(3);
    EXPECT_EQ(requests(), 3);
    EXPECT_EQ(own(sword), before + 2);
    EXPECT_EQ(own(ingot), 30 - 2 * 4);
    EXPECT_FALSE(waits());
    EXPECT_EQ(making->iconSlots[1]->labelCount->text().substr(8), "22[-]/4");
    EXPECT_TRUE(making->uiButton->isEnabled());
}

TEST_F(MakingTest, FullBagStopsSeriesWithOneMessage)
{
    Pilot::press("InterItemMaking.uiItemMaking.OnShowFx");
    while (EmptyInvenSlotCount(player.record) > 1) player.give(2001);
    tellBag();
    choose(sword);
    type("5");
    const int64_t before = own(sword);
    tap(making->uiButton);
    run(10);
    // The last free slot takes the first sword. The second request yields nothing, and the other
    // three of the five are not sent.
    EXPECT_EQ(requests(), 2);
    EXPECT_EQ(own(sword), before + 1);
    EXPECT_FALSE(waits());
    ASSERT_TRUE(MessageBox::top());
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    EXPECT_FALSE(MessageBox::top()) << "reported once";
    EXPECT_EQ(making->inputCount->text(), "1");
}

TEST_F(MakingTest, ClosingStopsSeriesAndKeepsResults)
{
    choose(sword);
    type("3");
    const int64_t before = own(sword);
    tap(making->uiButton);
    // Two seconds in, the first sword is made but its effect still plays, so the window closes
    // between two items of the series.
    run(2);
    EXPECT_FALSE(making->iconSlots[1]->object()->isActive()) << "hidden by the effect";
    EXPECT_TRUE(making->iconSlots[6]->object()->isActive());
    EXPECT_TRUE(NGUIManager::instance()->CloseLastUI());
    run(0.2);
    EXPECT_FALSE(waits());
    EXPECT_EQ(own(sword), before + 1);
    run(20);
    EXPECT_EQ(requests(), 1);

    open();
    choose(sword);
    // The icons hidden by the effect must be back when the window opens again, although the effect
    // was cut short.
    EXPECT_TRUE(making->iconSlots[1]->object()->isActive());
    tap(making->uiButton);
    run(8);
    EXPECT_EQ(own(sword), before + 2);
    EXPECT_FALSE(waits());
}

TEST_F(MakingTest, ConnectionLossStopsSeries)
{
    const auto tab = [&](const char* path) { tap(making->uiReposition->object()->find(path)->get<Button>()); };
    constexpr int32_t herb = 4001;
    // Three orders of 15 swords would need 180 ingots and 13,500 gold, so with this stock it is
    // not a shortage that ends the series.
    for (const int32_t material : {ingot, herb}) player.give(material, 200);
    player.point(ePOINT::GOLD) = 20'000;
    tellBag();
    const int64_t before = own(sword);
    int made = 0;
    for (const double seconds : {2.0, 5.5, 0.0}) { // during the effect, before the next item, and during the request
        SCOPED_TRACE(seconds);
        choose(sword);
        type("15");
        if (seconds == 0) {
            Pilot::press("InterItemMaking.uiItemMaking.OnShowFx");
            service.script<_PACKET_REQUEST_ITEM_COMBINE_MAKING>(server::drop());
        }
        tap(making->uiButton);
        run(seconds);
        if (seconds != 0) {
            service.dropConnections();
            // In these rounds the first sword was already made before the cut; in the round with 0
            // the connection breaks at the request and nothing is made.
            ++made;
        }
        run(1);
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(0.5);
        tab("kitchen/head");
        const int sent = requests();
        run(15);
        EXPECT_EQ(requests(), sent);
        EXPECT_FALSE(waits());
        EXPECT_EQ(own(sword), before + made);
        tab("smithy/head");
        run(0.3);
    }
    choose(sword);
    EXPECT_EQ(shown(), "1 for 300");
    tap(making->uiButton);
    run(8);
    EXPECT_EQ(own(sword), before + made + 1);
}

TEST_F(MakingTest, LongPressOnPlusRaisesQuantity)
{
    choose(sword);
    Finger finger;
    finger.press(making->object()->find("OnCountAdd"));
    run(0.9);
    finger.release();
    run(0.1);
    // A single tap would give 2, so 4 or more shows that holding the button repeats the step.
    EXPECT_GE(std::stoi(making->inputCount->text()), 4);
}

TEST_F(MakingTest, EquippedItemIsNoMaterial)
{
    constexpr int32_t jadeRing = 2301, coralRing = 2302, copperOre = 4004;
    const int32_t ring = player.give(jadeRing).nSerial;
    player.give(copperOre, 20);
    player.point(ePOINT::GOLD) += 10'000;
    player.record.DeckData[0].nEquipItem[+eEQUIPSLOT::EQUIPSLOT_RING_1] = ring;
    player.send(_PACKET_SEND_DECK_INFO{.DeckData = player.record.DeckData});
    tellBag();
    const auto& rings = making->iconSlots[1]->labelCount;
    choose(coralRing);
    EXPECT_EQ(rings->text().substr(8), "0[-]/1");
    EXPECT_FALSE(making->uiButton->isEnabled());

    // With a second ring the count is 1, not 2, and crafting must use that one and leave the
    // equipped ring.
    player.give(jadeRing);
    tellBag();
    choose(coralRing);
    EXPECT_EQ(rings->text().substr(8), "1[-]/1");
    tap(making->uiButton);
    run(8);
    EXPECT_EQ(own(coralRing), 1);
    EXPECT_TRUE(GetItemData(player.record, ring)) << "the equipped ring is kept";
}

TEST_F(MakingTest, UsesImprovedItemsLastAndAfterConfirmation)
{
    constexpr int32_t jadeRing = 2301, coralRing = 2302, copperOre = 4004;
    Pilot::press("InterItemMaking.uiItemMaking.OnShowFx");
    _ITEM_DATA& best = player.give(jadeRing);
    // The improved ring is given first, so a search that takes the first match would use it up.
    // The plain ring must go before it, and without a question.
    best.nLevel = 30;
    best.nEnchant = 4;
    best.nRandomAbility = {21};
    const int32_t plain = player.give(jadeRing).nSerial;
    player.give(copperOre, 20);
    tellBag();
    choose(coralRing);
    tap(making->uiButton);
    run(2);
    EXPECT_EQ(own(coralRing), 1);
    EXPECT_FALSE(GetItemData(player.record, plain));

    service.forcedRoll = false;
    // Declining leaves the count at one request and keeps the ring; agreeing makes it two requests
    // and no ring.
    for (const bool agrees : {false, true}) {
        tap(making->uiButton);
        ASSERT_TRUE(MessageBox::top());
        EXPECT_NE(MessageBox::top()->labelMessage->text().find("\nJade Ring · Lv. 30 · +4 · Extra abilities\n"),
                  std::string::npos)
            << MessageBox::top()->labelMessage->text();
        Pilot::press(agrees ? "MessagePopup.buttonDatas1.button" : "MessagePopup.buttonDatas2.button");
        run(2);
        EXPECT_EQ(requests(), 1 + agrees);
        EXPECT_EQ(own(jadeRing), !agrees);
    }
}

TEST_F(MakingTest, FullBagPreventsCrafting)
{
    while (EmptyInvenSlot(player.record) != -1) player.give(2001);
    tellBag();
    choose(sword);
    tap(making->uiButton);
    run(0.5);
    // The full bag is noticed before a request is made, and the message offers a way to the
    // inventory.
    EXPECT_EQ(requests(), 0);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedOpened(NGType::Inventory));
}

TEST_F(MakingTest, ResultCardShowsCraftedItem)
{
    const auto& card = window_->uiItemMakingResult;
    int closed = 0;
    // The card is opened directly, without crafting. Its callback must run once over the whole
    // course, from dismissing the message to closing the card.
    card->onResultDone = [&] { ++closed; };
    card->OnOpen(player.give(sword));
    run(0.5);
    EXPECT_EQ(MessageBox::top()->labelMessage->text(), "Done");
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    EXPECT_EQ(card->labelName->text(), "Iron Sword");
    EXPECT_TRUE(card->abilities->Find(+eABILITY::BATTLE_POWER));
    Pilot::press("InterItemMaking.uiItemMakingResult.OnClose");
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(card->isActive());
}
