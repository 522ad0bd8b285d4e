/*
 * Plays upgrades in the smithy window from the choice of target and materials to the finished
 * item, with level-up in detail, then stones, transcendence and properties. A typical test gives
 * items, tells the client's bag, opens the window for one of them, chooses materials, presses the
 * button and compares item and panel. Gold, materials and item change when the server answers,
 * while the panel takes over the new values after the effect, so it matters when a value is read.
 * Some tests also send requests past the window, to check the server on its own.
 */
#include "AtSmithy.h"
#include "engine/ui/Finger.h"
#include "local/ScriptedReply.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/PlayerAbilityTool.h"
#include "tables/TableHelper.h"
#include "ui/InterItemPower.h"

using SmithyTest = AtSmithy;

// One unit of coal gives 200 experience and costs 20 gold, and the stack starts at 200. If 5 units
// were chosen and one taken back, 4 would be used: 800 experience, 80 gold, and 196 pieces of coal
// left.
TEST_F(SmithyTest, RaisesSwordLevelWithMaterials)
{
    const int32_t material = serialOf(coal), gold = user.nPoint[+ePOINT::GOLD];
    const int32_t power = PlayerAbilityTool::GetItemDataAbility(worn)->power;
    openFor(worn);
    const auto& tab = smithy->uiItemUpgradeLevelUp;
    EXPECT_EQ(tab->target()->nSerial, worn);
    EXPECT_EQ(tab->labelLevel->text(), "Lv. 1/30");
    EXPECT_TRUE(slot(serialOf(ironSword))->IsBlock() == false && slot(serialOf(7005))->IsBlock())
        << "silk is for clothes only";

    // Each tap adds one unit. A long press adds more.
    choose(material);
    choose(material);
    EXPECT_EQ(tab->labelCount->text(), "2/100");
    // How many units a long press adds depends on its duration, so the number is read from the
    // selection, which has one entry per unit. At least 5 are expected, two of them from the taps.
    Finger finger;
    finger.press(slot(material)->object());
    run(1);
    finger.release();
    run(1);
    const auto units = static_cast<int32_t>(tab->listSacrifices.size());
    EXPECT_GE(units, 5);
    // This text has no thousands separator, so the comparison holds below 50 units; 50 would cost
    // 1,000.
    EXPECT_EQ(tab->labelPrice->text(), std::to_string(units * 20));
    EXPECT_EQ(tab->labelLevel->text(), "Lv. " + std::to_string(tab->GetLevel(units * 200)) + "/30");
    EXPECT_TRUE(tab->abilities->Find(+eABILITY::BATTLE_POWER)->labelVariation->text().starts_with("[6BDF55]▲+"));
    tap(tab->sacrificeItem);
    EXPECT_EQ(tab->listSacrifices.size(), static_cast<size_t>(units - 1)) << "removes one unit";

    press();
    // One unit less than in the preview above, because the tap on the material slot took one back.
    const int32_t level = tab->GetLevel((units - 1) * 200);
    EXPECT_EQ(result().labelAfter->text(), std::to_string(level));
    EXPECT_EQ(owned(worn).nLevel, level);
    EXPECT_EQ(owned(material).nCount, 200 - (units - 1));
    EXPECT_GT(PlayerAbilityTool::GetItemDataAbility(worn)->power, power);
    closeResult();
    EXPECT_EQ(user.nPoint[+ePOINT::GOLD], gold - (units - 1) * 20);
    EXPECT_EQ(smithy->uiTitlebar->GetCounter("Gold")->value, user.nPoint[+ePOINT::GOLD]);
    EXPECT_EQ(tab->target()->nLevel, level) << "selected for the next level-up";
    EXPECT_TRUE(tab->listSacrifices.empty());
    EXPECT_FALSE(tab->uiButton->isEnabled());
}

// The collar can be raised with sand, while bristles are blocked for it. For the saddle, the check
// is made outside the smithy: its item info in the bag must not offer the upgrade button.
TEST_F(SmithyTest, RaisesPetEquipmentButNotSaddle)
{
    constexpr int32_t collar = 8600, saddle = 8630, sand = 7006, bristles = 4001;
    const int32_t serial = player.give(collar).nSerial, other = player.give(saddle).nSerial;
    tellBag();
    openFor(serial);
    EXPECT_TRUE(slot(serialOf(bristles))->IsBlock());
    choose(serialOf(sand));
    press();
    EXPECT_GT(owned(serial).nLevel, 1);
    closeResult();
    smithy->OnClose(false);

    const auto bag = window<InterInventory>(NGType::Inventory);
    // The bag may already be open once the smithy has closed, so it is opened only if it is not.
    if (!bag->IsOpened()) Pilot::openWindow("Inventory");
    run(0.5);
    tap(bag->uiInventory->GetSlot(other));
    EXPECT_FALSE(bag->uiInventory->uiItemInfo->itemInfoEquip->buttonUpgrade->object()->isActive());
}

// A grade toggle fills the selection until level 30 is reached. It passes over an item with a
// stone unless toggleUpgraded is on. That option acts at once on a grade already selected, and it
// is off again when the selector is opened anew.
TEST_F(SmithyTest, SelectsMaterialsByGradeUpToMaximum)
{
    _ITEM_DATA& precious = player.give(ironSword);
    precious.StoneData[0] = {.nItemID = tigerStone, .nLevel = 1};
    tellBag();
    openFor(worn);
    const auto& tab = smithy->uiItemUpgradeLevelUp;
    const auto& grades = smithy->uiItemUpgradeSelector;
    tap(smithy->uiInventory->toggleAll);
    tap(tab->uiButtonAutoSelect);
    tap(grades->toggleSelect[1]);
    EXPECT_TRUE(tab->IsMaxLevel());
    EXPECT_FALSE(tab->IsChosen(owned(serialOf(ironSword)))) << "level 30";
    EXPECT_FALSE(tab->IsChosen(owned(precious.nSerial))) << "item with a stone";
    tap(grades->toggleUpgraded);
    EXPECT_TRUE(tab->IsChosen(owned(precious.nSerial)));
    tap(grades->toggleUpgraded);
    EXPECT_FALSE(tab->IsChosen(owned(precious.nSerial))) << "option is off again";
    EXPECT_TRUE(tab->IsMaxLevel());
    // The option is on when the grade is turned off, which must empty the whole selection,
    // including the sword with the stone.
    tap(grades->toggleUpgraded);
    tap(grades->toggleSelect[1]);
    EXPECT_TRUE(tab->listSacrifices.empty());
    Pilot::press("InterItemUpgrade.uiItemUpgradeSelector.OnClose");
    tap(tab->uiButtonAutoSelect);
    EXPECT_FALSE(grades->toggleUpgraded->value()) << "option is reset each time";
    tap(grades->toggleUpgraded);
    tap(grades->toggleSelect[1]);
    EXPECT_TRUE(tab->IsChosen(owned(precious.nSerial)));
    Pilot::press("InterItemUpgrade.uiItemUpgradeSelector.OnClose");
    tap(tab->uiButtonAutoSelect);
    tap(grades->toggleSelect[1]);
    EXPECT_FALSE(tab->IsChosen(owned(precious.nSerial))) << "option is off again";
    tap(grades->toggleSelect[1]);

    choose(serialOf(coal));
    tap(grades->toggleSelect[1]);
    EXPECT_TRUE(tab->IsMaxLevel()) << "the rest comes from coal";
    press();
    result();
    EXPECT_EQ(owned(worn).nLevel, 30);
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(smithy->uiItemUpgradeResult->isActive());
    EXPECT_TRUE(smithy->IsOpened());
    // A sword at its maximum level is not kept for another level-up, unlike the one in
    // RaisesSwordLevelWithMaterials. The enchantment tab has to lose it as well.
    EXPECT_FALSE(tab->target());
    EXPECT_FALSE(smithy->uiItemUpgradeEnchnat->targetItemData);
}

// Tries two couple rings: one that is not equipped, and one with level and experience that is
// equipped in the second preset. With upgraded items allowed, the grade toggles must still pass
// over both, yet take the plain ring.
TEST_F(SmithyTest, CoupleRingIsNoMaterial)
{
    constexpr int32_t jadeRing = 2301, coralRing = 2302, ofCouple = 2311;
    const int32_t ring = player.give(jadeRing).nSerial, plain = player.give(coralRing).nSerial;
    const int32_t former = player.give(ofCouple).nSerial; // gives no experience
    _ITEM_DATA& present = player.give(ofCouple);
    present.nLevel = 5;
    present.nExp = 500;
    player.record.DeckData[1].nEquipCouple[0] = present.nSerial;
    player.send(_PACKET_SEND_DECK_INFO{.DeckData = player.record.DeckData});
    tellBag();
    openFor(ring);
    const auto& tab = smithy->uiItemUpgradeLevelUp;
    const auto& grades = smithy->uiItemUpgradeSelector;
    tap(tab->uiButtonAutoSelect);
    tap(grades->toggleUpgraded);
    for (size_t grade = 0; grade < 3; ++grade) tap(grades->toggleSelect[grade]);
    EXPECT_TRUE(tab->IsChosen(owned(plain)));
    for (const int32_t each : {former, present.nSerial}) {
        EXPECT_TRUE(slot(each)->IsBlock());
        EXPECT_FALSE(tab->IsChosen(owned(each)));
        // Goes past the blocked slot and asks the server directly. The ring must still be in the
        // player's record afterwards, so the server has to keep the rule as well as the window.
        packets().Send_ReqItemLevelUp({}, ring, std::array{each}); // as a modified client could
        run(0.5);
        EXPECT_TRUE(GetItemData(player.record, each));
    }
}

// Reaches two different limits: level 30 for the target, and 100 units for one level-up. The worn
// sword is stopped by its level, the best sword by the number of units.
TEST_F(SmithyTest, ReportsReachedLimits)
{
    _ITEM_DATA& risen = player.give(moonSword);
    risen.nLevel = 30;
    const int32_t material = serialOf(coal);
    tellBag();
    openFor(worn);
    tap(smithy->uiInventory->toggleAll);
    tap(smithy->uiItemUpgradeLevelUp->uiButtonAutoSelect);
    tap(smithy->uiItemUpgradeSelector->toggleSelect[1]);
    Finger finger;
    finger.press(slot(material)->object());
    run(3);
    finger.release();
    EXPECT_EQ(readMessage(), "It cannot rise above level 30.");
    // Reading a message takes it away, so an empty second text proves that the long press has not
    // left another one behind.
    EXPECT_EQ(readMessage(), "") << "only one message for a long press";

    // For items of the highest grade, one stack is not enough for the maximum level.
    tap(smithy->uiItemUpgradeLevelUp->targetItem);
    choose(serialOf(bestSword));
    tap(smithy->uiItemUpgradeLevelUp->uiButtonAutoSelect);
    tap(smithy->uiItemUpgradeSelector->toggleSelect[1]);
    EXPECT_EQ(smithy->uiItemUpgradeLevelUp->labelCount->text(), "100/100");
    choose(material);
    EXPECT_EQ(readMessage(), "You can choose 100 at most.");

    Finger::key(Key::Back); // closes the grade selection
    run(0.5);
    EXPECT_TRUE(smithy->IsOpened());
    Finger::key(Key::Back);
    run(1);
    openFor(risen.nSerial);
    EXPECT_NE(smithy->CurrentTab(), InterItemUpgrade::LevelUp) << "opens another tab that accepts the item";
    tap(smithy->toggleTab[InterItemUpgrade::LevelUp]);
    EXPECT_EQ(readMessage(), "It cannot rise above level 30.");
    // A refused switch must leave the toggle off.
    EXPECT_FALSE(smithy->toggleTab[InterItemUpgrade::LevelUp]->value());
}

TEST_F(SmithyTest, PriceAndButtonDependOnGold)
{
    // Changes the gold in the player's record, tells the client, and lets the game run on, so that
    // the open panel can react without a new choice of items.
    const auto earn = [this](int32_t gold) {
        player.point(ePOINT::GOLD) = gold;
        player.tellCurrencies();
        run(0.5);
    };
    openFor(worn);
    earn(0);
    choose(serialOf(coal));
    const auto& tab = smithy->uiItemUpgradeLevelUp;
    EXPECT_EQ(tab->labelPrice->text(), "[ff0000]20");
    EXPECT_FALSE(tab->uiButton->isEnabled());
    earn(100);
    EXPECT_EQ(tab->labelPrice->text(), "20");
    EXPECT_TRUE(tab->uiButton->isEnabled());

    // A change of gold keeps the selected tab of the inventory.
    openTab(InterItemUpgrade::Enchant);
    // The tab has filled this slot by itself, so it is emptied by a tap. The inventory is then set
    // to show everything, which is filter type -1, and the new amount of gold must leave it there.
    tap(smithy->uiItemUpgradeEnchnat->sacrificeItem);
    EXPECT_FALSE(smithy->uiItemUpgradeEnchnat->sacrifice());
    tap(smithy->uiInventory->toggleAll);
    earn(200);
    EXPECT_EQ(smithy->uiInventory->GetFilterType(), -1);
}

// Covers a refusal and a missing answer. The material stays chosen in both cases, so press() works
// again without a new choice. A scripted reply serves one request, as the third press is answered
// normally.
TEST_F(SmithyTest, RefusedOrLostRequestCanBeRepeated)
{
    openFor(worn);
    const auto& tab = smithy->uiItemUpgradeLevelUp;
    choose(serialOf(coal));
    service.script<_PACKET_REQUEST_ITEM_LEVEL_UP>(server::refuse(-1));
    press();
    run(1);
    EXPECT_EQ(owned(worn).nLevel, 1);
    EXPECT_TRUE(tab->uiButton->isEnabled());
    service.script<_PACKET_REQUEST_ITEM_LEVEL_UP>(server::silent());
    press();
    // Without an answer the button is still disabled after 5 and enabled again after 12 in total,
    // so the time limit lies between the two.
    run(5);
    EXPECT_FALSE(tab->uiButton->isEnabled());
    run(7);
    EXPECT_TRUE(tab->uiButton->isEnabled());
    press();
    result();
    EXPECT_GT(owned(worn).nLevel, 1);
}

// The level changes after the connection has been dropped, so the panel has to take it from the
// data received on return. The coal chosen for the old level must be gone from the selection.
TEST_F(SmithyTest, ShowsCurrentLevelAfterReconnect)
{
    openFor(worn);
    const auto& tab = smithy->uiItemUpgradeLevelUp;
    choose(serialOf(coal));
    service.dropConnections();
    player.item(worn).nLevel = 7;
    // Level and experience have to agree. The table is indexed from 0, so entry 6 belongs to level
    // 7.
    player.item(worn).nExp = static_cast<int32_t>(TableHelper::GetItemGradeExpSet(player.item(worn).nItemID)[6]);
    // Waits for the loss first. Otherwise the second wait could succeed at once, while isInZone is
    // still set from before the drop.
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([this] { return player.isInZone; }));
    run(2);
    EXPECT_EQ(tab->labelLevel->text(), "Lv. 7/30");
    EXPECT_TRUE(tab->listSacrifices.empty());
    EXPECT_FALSE(tab->uiButton->isEnabled());
}

// Closes the window in the middle of the effect, which must not cost the upgrade, as the server
// has already applied it. The reopened window must show no leftover effect. A second unit of coal
// then raises the experience from 200 to 400 and leaves 198 of 200 pieces.
TEST_F(SmithyTest, LeavingDuringEffectKeepsResult)
{
    const int32_t material = serialOf(coal);
    openFor(worn);
    const auto& effect = smithy->fxItemLevelUp->object();
    choose(material);
    tap(smithy->curItemUpgrade->uiButton);
    ASSERT_TRUE(waitFor([&] { return effect->isActive(); }));
    EXPECT_EQ(owned(worn).nExp, 200) << "before the effect ends";
    EXPECT_TRUE(InterItemPower::bPin);
    smithy->OnClose(false); // as when the character is sent elsewhere
    run(1);
    EXPECT_FALSE(smithy->IsOpened());
    EXPECT_FALSE(InterItemPower::bPin);

    openFor(worn);
    EXPECT_FALSE(effect->isActive());
    EXPECT_TRUE(smithy->uiItemUpgradeLevelUp->targetItem->object()->isActive());
    choose(material);
    tap(smithy->curItemUpgrade->uiButton);
    ASSERT_TRUE(waitFor([&] { return effect->isActive(); }));
    EXPECT_EQ(owned(worn).nExp, 400);
    EXPECT_EQ(smithy->uiItemUpgradeLevelUp->target()->nExp, 200) << "the panel updates after the effect";
    ASSERT_TRUE(waitFor([&] { return smithy->uiItemUpgradeResult->object()->isActive(); }));
    run(1);
    EXPECT_EQ(smithy->uiItemUpgradeLevelUp->target()->nExp, 400);
    EXPECT_EQ(owned(material).nCount, 198);
}

// Opened for socket 0, the window starts in the stone tab with the stone as target, while the
// property tab has the sword. The new experience is stored in the sword's StoneData, and the
// target has to match it once the result is closed.
TEST_F(SmithyTest, RaisesStoneInItsSocket)
{
    const int32_t sword = serialOf(moonSword);
    openFor(sword, 0);
    const auto& tab = smithy->uiItemUpgradeStonLevelUp;
    EXPECT_EQ(smithy->CurrentTab(), InterItemUpgrade::StoneLevelUp);
    EXPECT_EQ(tab->target()->nItemID, tigerStone);
    EXPECT_EQ(smithy->uiItemUpgradeProperty->targetItemData->nSerial, sword) << "other tabs have the sword as target";
    const int32_t exp = tab->target()->nExp;
    tap(tab->uiButtonAutoSelect);
    tap(smithy->uiItemUpgradeSelector->toggleSelect[0]);
    ASSERT_FALSE(tab->listSacrifices.empty());
    // Remembered before the upgrade, to prove afterwards that this material has been used up.
    const auto used = tab->Serials<1>()[0];
    press();
    result();
    EXPECT_GT(owned(sword).StoneData[0].nExp, exp);
    EXPECT_FALSE(GetItemData(user, used));
    closeResult();
    EXPECT_EQ(tab->target()->nExp, owned(sword).StoneData[0].nExp);
}

// One best sword is the material for another: the second is used up, and the highest level of the
// first goes from 30 to 32. The price appears as soon as the target is chosen, unlike in the
// combination tab, but the button waits for the material.
TEST_F(SmithyTest, TranscendenceRaisesMaximumLevel)
{
    const int32_t first = serialOf(bestSword);
    open();
    openTab(InterItemUpgrade::Transcendence);
    EXPECT_TRUE(slot(serialOf(moonSword))->IsBlock()) << "grade too low";
    choose(first);
    const auto& tab = smithy->uiItemUpgradeTranscendence;
    EXPECT_EQ(tab->labelPrice->text(), "20,000");
    EXPECT_FALSE(tab->uiButton->isEnabled());
    int32_t second = 0;
    // Finds the other sword by the same id and a different serial. If there were several, the last
    // one visited would be taken; with none, second would stay 0.
    GetItemData_ItemID(user, bestSword, [&](const Held<_ITEM_DATA>& item) {
        if (item->nSerial != first) second = item->nSerial;
    });
    EXPECT_TRUE(slot(serialOf(coal))->IsBlock());
    choose(second);
    EXPECT_EQ(line(tab->goComments[2], 0) + ", " + line(tab->goComments[2], 1), "Highest level 30, Highest level 32");
    press();
    EXPECT_EQ(line(result().goPropertySuccess, 1), "Highest level 32");
    EXPECT_EQ(owned(first).nTranscend, 1);
    EXPECT_FALSE(GetItemData(user, second));
}

// The robe and the ring each accept a material with a different item id, while coal is refused.
// This is tested in the window first and then by direct requests.
TEST_F(SmithyTest, TranscendenceAcceptsOnlyEquipment)
{
    constexpr int32_t phoenixRobe = 8507, lotusRobe = 8506, moonRing = 8511, moonTear = 8512;
    for (const auto& [item, other] : {std::pair(phoenixRobe, lotusRobe), {moonRing, moonTear}}) {
        const int32_t best = player.give(item).nSerial, second = player.give(other).nSerial;
        tellBag();
        open();
        openTab(InterItemUpgrade::Transcendence);
        choose(best);
        EXPECT_TRUE(slot(serialOf(coal))->IsBlock());
        choose(second);
        EXPECT_TRUE(smithy->uiItemUpgradeTranscendence->uiButton->isEnabled());
        smithy->OnClose(false);
        run(0.5);
        const auto transcend = [&](int32_t material) {
            // Stays 0 if no reply arrives in time, which fails both checks below: a refusal has to
            // be negative, and a success is 1.
            int32_t code = 0;
            packets().Send_ReqItemTranscend([&](const auto& reply) { return code = reply->nReturnCode; }, best,
                                            material);
            run(0.5);
            readMessage();
            return code;
        };
        // The refusal is tried first, while the second item is still there for the request that
        // succeeds.
        EXPECT_LT(transcend(serialOf(coal)), 0);
        EXPECT_EQ(transcend(second), 1);
    }
}

// A failure adds 5% to what is saved up, which starts at 0% beside the chance of 30%. Both rolls
// are forced, so the test covers the display and the stored property level, not the odds.
TEST_F(SmithyTest, FailuresRaiseChanceOfProperty)
{
    const int32_t sword = player.give(moonSword).nSerial;
    tellBag();
    openFor(sword);
    openTab(InterItemUpgrade::Property);
    const auto& tab = smithy->uiItemUpgradeProperty;
    EXPECT_EQ(line(tab->goComments[1], 0), "") << "no property yet";
    EXPECT_NE(line(tab->goComments[1], 1), "");
    EXPECT_TRUE(smithy->uiInventory->GetSlot(serialOf(dust))) << "visible without changing the tab";
    choose(serialOf(dust));
    EXPECT_EQ(tab->labelPrice->text(), "500");
    EXPECT_EQ(line(tab->goComments[2], 2), "Chance 30%\nSaved up 0%");

    service.forcedRoll = false;
    press();
    EXPECT_EQ(line(result().goPropertyFail, 1), "5%");
    closeResult();
    EXPECT_EQ(line(tab->goComments[1], 2), "\nSaved up 5%");
    service.forcedRoll = true;
    // The dust is chosen anew for the second attempt, whereas the materials of an enchantment stay
    // in their slots.
    choose(serialOf(dust));
    press();
    EXPECT_TRUE(result().goPropertySuccess->isActive());
    EXPECT_EQ(owned(sword).nPropertyLevel, 1);
}
