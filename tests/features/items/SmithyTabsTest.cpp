// Tabs of the smithy apart from level-up, and their effects.

#include "../../engine/ui/Touchables.h"
#include "AtSmithy.h"
#include "engine/Theme.h"
#include "engine/ui/Finger.h"
#include "features/shop/InterPriceMessage.h"
#include "net/protocol/packets/Upgrades.h"
#include "ui/InterItemPower.h"

// Adds short helpers to AtSmithy for tests that need items of a certain level or enchantment.
// Items and gold are changed in the server's player first and reach the client's user through
// calls such as tellBag() and player.tellCurrencies(). A test therefore prepares its items, tells
// the bag, and then chooses them in the window.
class SmithyTabsTest : public AtSmithy
{
protected:
    static constexpr int32_t stone = 4005, emberCrystal = 7001, talisman = 7008, knot = 7009, ingot = 7010;

    // Returns the item in the player's record, so a caller can go on to set a lock or stones.
    // Level and enchantment are written after the item has been given, so the tests call tellBag()
    // before they look for it in the window. One test holds two of these references at once, so
    // the first has to stay valid when another item is added.
    _ITEM_DATA& give(int32_t id, int32_t level, int32_t enchant = 0)
    {
        _ITEM_DATA& item = player.give(id);
        item.nLevel = level;
        item.nEnchant = enchant;
        return item;
    }
    // Counts in the client's copy, so a difference after an action also shows that the server's
    // answer has arrived there.
    int64_t own(int32_t id) const { return GetItemData_ItemCount(user, id); }
    int64_t gold() const { return user.nPoint[+ePOINT::GOLD]; }
    void openAt(InterItemUpgrade::Tab tab)
    {
        open();
        openTab(tab);
    }
};

// Enchants one sword three times without choosing anything again, to show that target and
// materials stay in place after a success as well as after a failure. The start at +0 covers the
// certain case, +6 the uncertain one, and +10 the end of enchanting.
TEST_F(SmithyTabsTest, FailedEnchantmentCanBeRepeatedAtOnce)
{
    openFor(worn);
    openTab(InterItemUpgrade::Enchant);
    const auto& tab = smithy->uiItemUpgradeEnchnat;
    const auto rate = [&] { return line(tab->goComments[2], 0); };
    const auto materials = [&] {
        return std::vector{tab->sacrificeItem->itemData, tab->addItem->itemData, tab->addItem2->itemData};
    };
    const Ref<GameObject> failure = tab->goComments[2]->child(1);
    ASSERT_TRUE(tab->sacrifice()) << "preselected";
    EXPECT_EQ(tab->sacrifice()->nItemID, stone);
    EXPECT_TRUE(slot(serialOf(emberCrystal))->IsBlock());
    EXPECT_EQ(rate(), "Success: 100.0%");
    EXPECT_FALSE(failure->isActive());
    EXPECT_TRUE(slot(serialOf(talisman))->IsBlock()) << "nothing to protect";
    choose(serialOf(knot));
    EXPECT_EQ(rate(), "Success is certain");

    // A tap on the filled target slot takes the sword out. It is then chosen anew, so the rates
    // below are those for the step from +6 to +7.
    tap(tab->targetItem);
    player.item(worn).nEnchant = 6;
    tellBag();
    choose(worn);
    EXPECT_EQ(rate(), "Success: 47.0%");
    EXPECT_TRUE(failure->isActive());
    EXPECT_EQ(line(tab->goComments[2], 1), "If it fails: +5");
    // The talisman protects the level, so the line about falling to +5 disappears. The knot
    // follows, so that all three slots are filled when their contents are recorded.
    choose(serialOf(talisman));
    EXPECT_FALSE(failure->isActive());
    choose(serialOf(knot));
    const auto chosen = materials();
    const int64_t stones = own(stone);

    // The forced rolls take the sword from +6 to +7, leave it at +7, and raise it to +8. A bool
    // counts as 1 or 0 in the sum, so the same lines check both outcomes; thanks to the talisman,
    // the failure costs no level.
    for (const bool succeeds : {true, false, true}) {
        const int32_t before = owned(worn).nEnchant;
        service.forcedRoll = succeeds;
        press();
        EXPECT_EQ(result().labelAfter->text(), "+" + std::to_string(before + succeeds));
        EXPECT_EQ(result().labelAfter->color(), Theme::color(succeeds ? "jade" : "rose"));
        EXPECT_EQ(owned(worn).nEnchant, before + succeeds);
        closeResult();
        EXPECT_EQ(materials(), chosen);
        EXPECT_TRUE(tab->uiButton->isEnabled());
    }
    EXPECT_EQ(rate(), "Success: 39.0%") << "for the ninth level, with the lucky item";
    // The three attempts cost 8 stones together, so an attempt can take more than one. Taking out
    // the knot then lowers the rate from 39% to 29%, which makes it worth ten points here.
    EXPECT_EQ(std::tuple(own(stone), own(talisman), own(knot)), std::tuple(stones - 8, 6, 6));
    tap(tab->addItem2);
    EXPECT_EQ(rate(), "Success: 29.0%");
    tap(tab->sacrificeItem);
    EXPECT_FALSE(tab->uiButton->isEnabled());

    tap(tab->targetItem);
    tap(smithy->uiInventory->toggleTab[3]);
    EXPECT_TRUE(slot(serialOf(tigerStone))->IsBlock()) << "stones cannot be enchanted";
    // At +10 no stone is preselected and the tab says why, whereas at +0 the stone was in its slot
    // from the start.
    const int32_t finished = give(ironSword, 1, 10).nSerial;
    tellBag();
    choose(finished);
    EXPECT_FALSE(tab->sacrifice());
    EXPECT_EQ(Localization::text(line(tab->goComments[1], 0)), "It cannot be enchanted any further.");
}

// The first evolution needs level 5 and +2. The sword starts one enchantment short, which is
// checked in two ways: its slot is blocked in the evolution tab, and when it is already the target
// of another tab, the switch to evolution is answered with a message.
TEST_F(SmithyTabsTest, EvolvedWeaponStaysEquipped)
{
    _ITEM_DATA& sword = player.item(worn);
    sword.nLevel = 5;
    sword.nEnchant = 1;
    tellBag();
    openAt(InterItemUpgrade::Evolution);
    EXPECT_TRUE(slot(worn)->IsBlock()) << "needs two enchantments";
    EXPECT_EQ(line(smithy->uiItemUpgradeEvolution->goComments[0], 0),
              "Choose what is to evolve. The first time, it has to be of level 5, and enchanted to +2.");
    openTab(InterItemUpgrade::LevelUp);
    choose(worn);
    tap(smithy->toggleTab[InterItemUpgrade::Evolution]);
    EXPECT_EQ(readMessage(), "To evolve, it has to be of level 5, and enchanted to +2.");
    // Takes the sword out again, as the switch to the evolution tab has just been refused because
    // of it.
    tap(smithy->uiItemUpgradeLevelUp->targetItem);
    sword.nEnchant = 2;
    tellBag();
    openTab(InterItemUpgrade::Evolution);
    choose(worn);
    const auto& tab = smithy->uiItemUpgradeEvolution;
    ASSERT_TRUE(tab->sacrifice());
    EXPECT_EQ(tab->sacrifice()->nItemID, emberCrystal);
    EXPECT_EQ(tab->labelPrice->text(), "300");
    const int64_t crystals = own(emberCrystal);

    press();
    EXPECT_EQ(result().labelAfter->text(), "C");
    EXPECT_EQ(own(emberCrystal), crystals - 1);
    EXPECT_FALSE(GetItemData(user, worn));
    closeResult();
    run(2);
    // Evolution does not change the sword in place: the old serial is gone, and a new item with
    // level 1 and no enchantment replaces it. Its serial is read from the first preset, which also
    // proves that the new sword is equipped.
    const _ITEM_DATA& made = owned(user.DeckData[0].nEquipItem[0]);
    EXPECT_EQ(std::tuple(made.nItemID, made.nLevel, made.nEnchant), std::tuple(ironSword, 1, 0));
    EXPECT_FALSE(tab->target());
}

// The preset must name the result of combining afterwards, both in the player's record and in the
// client's copy. Otherwise it would refer to a sword that has been used up. The first preset must
// still hold the worn weapon.
TEST_F(SmithyTabsTest, InactivePresetKeepsCombinedItem)
{
    const int32_t sword = give(ironSword, 30).nSerial, other = give(ironSword, 30).nSerial;
    // A reference into the record, so the check at the end reads what the server has stored by
    // then, not the serial written here.
    int32_t& kept = player.record.DeckData[1].nEquipItem[0];
    kept = sword;
    player.send(_PACKET_SEND_DECK_INFO{.DeckData = player.record.DeckData});
    tellBag();
    openAt(InterItemUpgrade::Combine);
    choose(sword);
    choose(other);
    press();
    const int32_t made = result().resultSlot->itemData->nSerial;
    run(0.5);
    EXPECT_EQ(kept, made);
    EXPECT_EQ(user.DeckData[1].nEquipItem[0], made);
    EXPECT_EQ(user.DeckData[0].nEquipItem[0], worn);
}

// Both swords must be the same item, of level 30 and unlocked. Level 29 is blocked from the start.
// Once the first sword is chosen, a sword of level 31, a moon sword and a locked one are refused
// as well.
TEST_F(SmithyTabsTest, CombinesTwoItemsOfRequiredLevel)
{
    const int32_t first = give(ironSword, 30).nSerial, second = give(ironSword, 30).nSerial;
    const int32_t lower = give(ironSword, 29).nSerial, higher = give(ironSword, 31).nSerial;
    const int32_t other = give(moonSword, 30).nSerial;
    give(ironSword, 30).nLock = 1;
    // The record keeps the serial of the item given last, so it has to be read before anything
    // else is given.
    const int32_t locked = player.record.nSerial;
    tellBag();
    openAt(InterItemUpgrade::Combine);
    EXPECT_TRUE(slot(lower)->IsBlock());
    choose(first);
    for (const int32_t unfit : {lower, higher, other, locked}) EXPECT_TRUE(slot(unfit)->IsBlock()) << unfit;
    const auto& tab = smithy->uiItemUpgradeCombine;
    // With the target alone there is nothing to pay yet: the price goes from 0 to 1,500 when the
    // second sword fills the other slot.
    EXPECT_EQ(tab->labelPrice->text(), "0");
    EXPECT_FALSE(tab->uiButton->isEnabled());
    choose(second);
    EXPECT_EQ(tab->labelPrice->text(), "1,500");

    // Counted by item id, so the unfit iron swords are included in the number and only the
    // difference matters: two iron swords go, one moon sword comes.
    const int64_t before = gold(), swords = own(ironSword), better = own(moonSword);
    press();
    EXPECT_EQ(result().resultSlot->itemData->nItemID, moonSword);
    closeResult();
    EXPECT_EQ(std::tuple(gold(), own(ironSword), own(moonSword)), std::tuple(before - 1500, swords - 2, better + 1));
    EXPECT_FALSE(tab->targetItemData);
}

// Combining keeps the stone of the first sword with its level and experience, while the
// enchantment starts again at 0. In this case the window asks first, and its text describes the
// second sword, recognisable by its +4.
TEST_F(SmithyTabsTest, CombiningKeepsFirstStonesAndAsksForOthers)
{
    _ITEM_DATA &first = give(ironSword, 30, 5), &second = give(ironSword, 30, 4);
    first.StoneData[0] = {.nItemID = tigerStone, .nLevel = 3, .nExp = 50};
    second.StoneData[0] = {.nItemID = tigerStone + 1, .nLevel = 1};
    tellBag();
    openAt(InterItemUpgrade::Combine);
    choose(first.nSerial);
    choose(second.nSerial);
    press();
    EXPECT_NE(MessageBox::top()->labelMessage->text().find("Iron Sword · Lv. 30 · +4 · "), std::string::npos)
        << MessageBox::top()->labelMessage->text();
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(0.5);
    // The second button cancels, and no request may have been sent by then. Both swords remain
    // chosen, as the next press() brings up the question without a new choice.
    EXPECT_FALSE(service.last<_PACKET_REQUEST_ITEM_COMBINE>());
    press();
    Pilot::press("MessagePopup.buttonDatas1.button");
    const _ITEM_DATA& made = *result().resultSlot->itemData;
    EXPECT_EQ(std::tuple(made.nItemID, made.nLevel, made.nEnchant), std::tuple(moonSword, 1, 0));
    EXPECT_EQ(std::tuple(made.StoneData[0].nItemID, made.StoneData[0].nLevel, made.StoneData[0].nExp),
              std::tuple(tigerStone, 3, 50));
}

// Declines the price message once and then confirms it. Gold may change only on confirmation, and
// the sword stays the target afterwards, so that another roll needs no new choice.
TEST_F(SmithyTabsTest, RerollsOptionsForGold)
{
    const int32_t sword = give(moonSword, 1).nSerial;
    tellBag();
    openAt(InterItemUpgrade::Option);
    EXPECT_TRUE(slot(worn)->IsBlock()) << "lowest grade has no options";
    choose(sword);
    const auto& tab = smithy->uiItemUpgradeOption;
    const auto shown = [&] {
        // A row without an option has an empty name, so the rows are counted by their text and not
        // by the size of the list.
        return std::ranges::count_if(tab->optionName, [](const auto& row) { return !row->labelName->text().empty(); });
    };
    EXPECT_EQ(shown(), 0);
    EXPECT_EQ(tab->labelPrice->text(), "2,000");

    const int64_t before = gold();
    press();
    Pilot::press("InterPriceMessage.OnButtonClose");
    run(0.5);
    EXPECT_EQ(gold(), before) << "cancelled by the player";
    press();
    Pilot::press("InterPriceMessage.buttonOk");
    result();
    closeResult();
    EXPECT_EQ(gold(), before - 2000);
    EXPECT_NE(owned(sword).nRandomAbility[0], 0);
    EXPECT_GT(shown(), 0);
    EXPECT_EQ(tab->target()->nSerial, sword);

    // One less than the price of 2,000, to test the boundary: the price gets a colour code in
    // front, and the button is disabled.
    player.point(ePOINT::GOLD) = 1999;
    player.tellCurrencies();
    tap(tab->targetItem);
    choose(sword);
    EXPECT_EQ(tab->labelPrice->text(), "[ff0000]2,000");
    EXPECT_FALSE(tab->uiButton->isEnabled());
}

// Level 3 is enough for a stone to evolve, and level 2 is not. The result has the next item id and
// the old serial is gone. The count of 1 requires that the player had no such stone before.
TEST_F(SmithyTabsTest, EvolvesStoneOfRequiredLevel)
{
    const int32_t low = give(tigerStone, 2).nSerial, high = give(tigerStone, 3).nSerial;
    tellBag();
    openAt(InterItemUpgrade::StoneEvolution);
    EXPECT_TRUE(slot(low)->IsBlock());
    choose(high);
    EXPECT_EQ(smithy->curItemUpgrade->labelPrice->text(), "500");
    press();
    EXPECT_EQ(result().resultSlot->itemData->nItemID, tigerStone + 1);
    EXPECT_EQ(own(tigerStone + 1), 1);
    EXPECT_FALSE(GetItemData(user, high));
}

// Fills the selection by single taps, by the type and grade filters, and by taps that override the
// filters. The number found by the filters is the base for the later checks, since the bag also
// holds items that this test has not added.
TEST_F(SmithyTabsTest, DismantlesFilteredItems)
{
    service.forcedRoll = false; // no bonus items
    give(ironSword, 1).nLock = 1;
    // The three variables are initialized from left to right, so the record's serial still belongs
    // to the locked sword when it is read, before the bows are given.
    const int32_t locked = player.record.nSerial, bow = give(1402, 1).nSerial, best = give(1402, 1, 3).nSerial;
    for (int i = 0; i < 2; ++i) give(ironSword, 1);
    tellBag();
    openAt(InterItemUpgrade::BreakDown);
    const auto& tab = smithy->uiItemUpgradeBreakDown;
    const auto chosen = [&] { return tab->listSacrifices.size(); };
    choose(serialOf(tigerStone));
    EXPECT_EQ(chosen(), 1);
    // Turning on a filter replaces the choice made by hand, so the stone is dropped.
    tap(tab->toggleType[0]);
    EXPECT_EQ(chosen(), 0) << "only equipment";
    tap(tab->toggleGrade[1]);
    const auto all = chosen();
    ASSERT_GT(all, 2);
    for (const auto& item : tab->listSacrifices) EXPECT_EQ(item->nItemID % 10, 2);
    EXPECT_FALSE(tab->IsChosen(owned(locked)));
    EXPECT_TRUE(tab->IsChosen(owned(bow)));
    EXPECT_FALSE(tab->IsChosen(owned(best))) << "enchanted items are not selected";
    choose(best);
    EXPECT_TRUE(tab->IsChosen(owned(best))) << "selected by a tap";
    choose(best);
    // Removes the first chosen item by a tap on its icon in the table. Another grade is then
    // switched on and off, and this change of the filters must not bring the item back.
    const int32_t keeps = tab->listSacrifices.front()->nSerial;
    tap(tab->uiTable->object()->getAllBelow<IconSlot>().front());
    tap(tab->toggleGrade[3]);
    EXPECT_FALSE(tab->IsChosen(owned(keeps))) << "removed by the player";
    tap(tab->toggleGrade[3]);
    // Each item costs 20 gold and yields 2 ingots. If the filters had found 5 items, 4 would
    // remain, for 80 gold and 8 ingots. Even 40 items cost just 800, so the text needs no
    // thousands separator.
    EXPECT_EQ(tab->labelPrice->text(), std::to_string((all - 1) * 20));
    EXPECT_EQ(tab->labelCount->text(), std::to_string(all - 1) + "/40");

    const int64_t ingots = own(ingot);
    tap(tab->uiButton);
    EXPECT_TRUE(MessageBox::top()->labelMessage->text().find(std::to_string(all - 1)) != std::string::npos)
        << MessageBox::top()->labelMessage->text();
    Pilot::press("MessagePopup.buttonDatas1.button");
    // Dismantling ends in uiItemUpgradeResult2, unlike the effects in EffectEndsWithResult, so the
    // test waits for that panel itself.
    ASSERT_TRUE(waitFor([&] { return smithy->uiItemUpgradeResult2->object()->isActive(); }));
    run(2);
    EXPECT_EQ(own(ingot), ingots + 2 * static_cast<int64_t>(all - 1));
    EXPECT_FALSE(GetItemData(user, bow));
    EXPECT_EQ(chosen(), 0);
    EXPECT_FALSE(tab->toggleType[0]->value() || tab->toggleGrade[1]->value());
}

// Of at least 45 fitting items the filters take 40 and stop without a message, while a tap for one
// more is answered with one.
TEST_F(SmithyTabsTest, LimitsDismantlingToFortyItems)
{
    player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY] = 150;
    for (int i = 0; i < 45; ++i) player.give(1101);
    tellBag();
    openAt(InterItemUpgrade::BreakDown);
    const auto& tab = smithy->uiItemUpgradeBreakDown;
    tap(tab->toggleType[0]);
    tap(tab->toggleGrade[0]);
    EXPECT_EQ(tab->labelCount->text(), "40/40");
    EXPECT_FALSE(MessageBox::top());
    choose(serialOf(tigerStone));
    EXPECT_EQ(readMessage(), "You can choose 40 at most.");
    tap(tab->object()->find("OnClickClear")->get<Button>());
    EXPECT_EQ(tab->labelCount->text(), "0/40");
    EXPECT_FALSE(tab->uiButton->isEnabled());
}

/// Plays three upgrade effects to their end, then skips them with a tap, and finally with the back key.
TEST_F(SmithyTabsTest, EffectEndsWithResult)
{
    // One upgrade to play: its tab, its target, a second item or 0 if none has to be chosen, and
    // the effect that must run.
    struct Case
    {
        InterItemUpgrade::Tab tab;
        int32_t target, material;
        Ref<UIInternalBase> effect;
    };
    std::vector<int32_t> swords, stones;
    // Two swords and two stones for each of the three ways: index 0 and 1 for the first, 2 and 3
    // for the second, 4 and 5 for the third. Combining needs swords of level 30, and stone
    // evolution needs level 3.
    for (int i = 0; i < 6; ++i) {
        swords.push_back(give(moonSword, 30).nSerial);
        stones.push_back(give(tigerStone, 3).nSerial);
    }
    tellBag();
    open();
    enum Way { waits, touches, pressesEscape };
    for (const Way way : {waits, touches, pressesEscape}) {
        const size_t first = static_cast<size_t>(way) * 2;
        // The order matters: the sword enchanted first stays chosen and becomes the target of the
        // combination, which uses it up. The first entry names its type, because the compiler
        // deduces the type of the list from it.
        for (const Case& c : {Case{InterItemUpgrade::Enchant, swords[first], 0, smithy->fxItemEnchant},
                              {InterItemUpgrade::Combine, swords[first], swords[first + 1], smithy->fxItemCombine},
                              {InterItemUpgrade::StoneEvolution, stones[first], 0, smithy->fxItemStoneEvolution}})
        {
            SCOPED_TRACE(c.tab);
            openTab(c.tab);
            if (!smithy->curItemUpgrade->target()) choose(c.target); // or kept from the last tab
            if (c.material != 0) choose(c.material);
            const int64_t before = gold();
            tapThrice(smithy->curItemUpgrade->uiButton);
            ASSERT_TRUE(waitFor([&] { return c.effect->isActive(); }));
            run(1);
            // The server has already answered, but the result is held back while the effect plays.
            // The pin is set now and must be cleared once the result is closed.
            EXPECT_LT(gold(), before) << "gold is paid before the effect ends";
            EXPECT_TRUE(InterItemPower::bPin);
            EXPECT_FALSE(smithy->uiItemUpgradeResult->isActive());
            if (way == touches) {
                Finger finger;
                finger.pressAt({-300, 100});
                finger.release();
            } else if (way == pressesEscape) {
                Finger::key(Key::Back);
            }
            // An effect left alone gets time to finish, while a skipped one has to show its result
            // almost at once.
            run(way == waits ? 4 : 0.3);
            EXPECT_TRUE(smithy->uiItemUpgradeResult->isActive());
            closeResult();
            EXPECT_TRUE(smithy->IsOpened());
            EXPECT_FALSE(c.effect->isActive() || smithy->uiItemUpgradeResult->isActive());
            EXPECT_FALSE(InterItemPower::bPin);
            EXPECT_TRUE(smithy->curItemUpgrade->targetItem->isActive());
        }
    }
}

// Runs up to TabCount, so a tab added to the enumeration before it is checked too. An empty text
// means that no problem was found.
TEST_F(SmithyTabsTest, TabsHaveNoSmallOrCoveredControls)
{
    open();
    for (int32_t tab = 0; tab < InterItemUpgrade::TabCount; ++tab) {
        openTab(static_cast<InterItemUpgrade::Tab>(tab));
        EXPECT_EQ(problemsOfTouchables(smithy->object()), "") << tab;
    }
}
