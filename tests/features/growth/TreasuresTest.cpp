/*
 * Plays through the treasure window by pressing its buttons, then compares what the labels show
 * with the player data behind them. The tests cover switching treasures on, levelling, enchanting,
 * awakening and the stones in the sockets. Items are put into the server's record of the player,
 * and tellBag passes them to the client, so a stone given in a test needs tellBag before the
 * window can offer it. A test calls open first, as the other helpers use the window that it finds,
 * then openPage for one page. After an upgrade, result waits for the result panel and closeResult
 * dismisses it.
 */
#include "player/Treasures.h"
#include "../../world/InZone.h"
#include "engine/ui/UIRoot.h"
#include "features/growth/InterTreasure.h"
#include "features/items/InterInventory.h"
#include "features/items/UIInventorySort.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Items.h"
#include "player/UserItems.h"
#include "server/features/growth/Treasures.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

/// The treasure window. The player owns some of the treasures, and is in a zone.
class TreasuresTest : public InZone
{
protected:
    // wildBoar is compared with the row ID of creatures, the others are item IDs.
    static constexpr int32_t wildBoar = 3001, greyStone = 8701, goldenStone = 8703, cinnabar = 8711, tigerStone = 6101;
    // The client's copy of the data, while player.record is the server's. The reference stays
    // bound to the object that was current when the fixture was built.
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    // Empty until open() has found the window.
    Ref<InterTreasure> treasures;

    TreasuresTest()
    {
        MessageBox::Inst();
        // The record is changed first. tellCurrencies and tellBag come after it, so that the
        // client gets the new gold and items.
        server::fillTreasures(player);
        player.point(ePOINT::GOLD) += 1'000'000;
        player.tellCurrencies();
        tellBag();
    }
    // Sends the whole item list, not just the changes, and runs long enough for the client to take
    // it in.
    void tellBag()
    {
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.3);
    }
    // Returns void because ASSERT_TRUE leaves its function with a plain return.
    void open()
    {
        Pilot::press("InterMainMenu.uiButtons0");
        Pilot::press("InterMainSubMenu_new.uiRows1.ui_icon_trade");
        // An active window is not enough: treasureType stays 0 until a treasure is selected, and
        // the pages work on the selected one.
        ASSERT_TRUE(waitFor([&] {
            treasures = window<InterTreasure>(NGType::Treasure);
            return treasures && treasures->object()->isActive() && treasures->uiTreasure->treasureType != 0;
        }));
        run(0.5);
        EXPECT_EQ(treasures->uiTitlebar->labelTitle->text(), "Treasures");
    }
    /// Opens a page of the selected treasure. `button`: levelUp, enchant, stones or awaken.
    const UITreasureUpgrade& openPage(const std::string& button)
    {
        Pilot::press("InterTreasure.uiTreasure.goInfo." + button);
        run(1);
        return *treasures->uiTreasureUpgrade;
    }
    // The hundreds of the ID carry the type. own(1) looks for 100 and still finds the treasure
    // after awakening, when its nID is 102. The record must exist, since the result is
    // dereferenced.
    const _GIBO_DATA& own(int32_t type) const { return *GetGiboData(user.GiboData, type * 100); }
    // Finds the first item that matches both the ID and the exact experience, so the default finds
    // an empty stone. Returns 0 if there is none.
    int32_t serialOf(int32_t id, int32_t exp = 0) const
    {
        for (const _ITEM_DATA& item : player.record.ItemData)
            if (item.nItemID == id && item.nExp == exp) return item.nSerial;
        return 0;
    }
    void choose(int32_t serial)
    {
        tap(treasures->uiTreasureUpgrade->uiInventory->GetSlot(serial));
        run(1); // progress bar animation
    }
    // Waits for the panel before the caller reads its labels. EXPECT_TRUE is used because
    // ASSERT_TRUE does not compile in a function that returns a value.
    const UITreasureUpgradeResult& result()
    {
        const auto& shown = treasures->uiTreasureUpgrade->uiTreasureUpgradeResult;
        EXPECT_TRUE(waitFor([&] { return shown->object()->isActive(); }));
        return *shown;
    }
    void closeResult()
    {
        run(0.5);
        Pilot::press("InterTreasure.uiTreasureUpgrade.uiTreasureUpgradeResult.OnClose");
        run(0.3);
    }
    // Tests compare this value only with an earlier one, so they do not depend on the exact bonus
    // of a treasure.
    float health() const { return user.fAbility[+eABILITY::HEALTH_POINT]; }
};

TEST_F(TreasuresTest, ShowsOwnedAndMissingTreasures)
{
    open();
    const auto& list = treasures->uiTreasure;
    EXPECT_EQ(list->toggleType[0]->label->text(), "Jade Gourd");
    EXPECT_TRUE(list->buttonEnable[0]->object()->isActive());
    EXPECT_TRUE(list->stoneSlots[1]->object()->isActive());
    EXPECT_FALSE(list->stoneSlots[2]->object()->isActive()) << "two sockets only";
    // Button 0 shows while the treasure is on and switches it off; button 1 then takes its place
    // and switches it on. The first treasure starts switched on.
    tap(list->buttonEnable[0]);
    const float withoutIt = health();
    EXPECT_TRUE(list->buttonEnable[1]->object()->isActive());
    tap(list->buttonEnable[1]);
    EXPECT_GT(health(), withoutIt);
    // Toggles count from 0 but types from 1, so toggle 1 selects the treasure that own(2) reads.
    tap(list->toggleType[1]);
    tap(list->buttonEnable[1]);
    EXPECT_EQ(own(2).nEnable, 1);
    EXPECT_EQ(own(1).nEnable, 0) << "one active treasure only";
    // The second treasure adds no health, so the value falls back to the one without the first.
    EXPECT_EQ(health(), withoutIt);

    for (const int lacking : {3, 7}) {
        tap(list->toggleType.at(static_cast<size_t>(lacking)));
        EXPECT_FALSE(list->goInfo->isActive()) << lacking;
    }
    tap(list->toggleType[4]);
    EXPECT_TRUE(list->goInfo->isActive());
    EXPECT_EQ(treasures->spriteBackground->spriteName(), "Treasure_bg_02");

    Pilot::press("InterTreasure.uiTreasure.OnMenuQuest");
    run(0.5);
    const auto stories = treasures->uiTreasureQuest;
    ASSERT_EQ(stories->uiTable->object()->childCount(), 2);
    // This changes the client's data directly, with no packet to refresh the list, hence the call
    // of UpdateData.
    QuestManager::instance()->_mainQeust->QuestID = 1005; // quest progress that unlocks the stories
    stories->UpdateData();
    run(0.3);
    const auto gourd = stories->uiTable->items().at(0)->get<UIMainQuestListItem>();
    tap(gourd->toggle);
    const auto story = [&](size_t i) { return gourd->subTable->items().at(i)->get<UIMainQuestListSubItem>(); };
    EXPECT_FALSE(story(2)->btnRead->isActive()) << "stories unlock in order";
    tap(story(1)->btnRead);
    run(10);
    EXPECT_TRUE(Pilot::text("InterNpcTalk.talkType0.labelTalk").starts_with("So we had a dry well"));
    // Stops early when the talk has no further line; the limit keeps a talk that never ends from
    // hanging the test.
    for (int lines = 0; lines < 4 && Pilot::find("InterNpcTalk.OnNext"); ++lines) {
        Pilot::press("InterNpcTalk.OnNext");
        run(0.3);
    }
    // The first Back key returns to the treasure list, the second closes the window.
    Finger::key(Key::Back);
    run(0.3);
    EXPECT_TRUE(list->object()->isActive());
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(treasures->IsOpened());
}

TEST_F(TreasuresTest, StoneCollectsExperienceForTreasure)
{
    // The order matters. The stone already in the bag is looked up before another with the same ID
    // and no experience is added, so the two serials are sure to differ.
    const int32_t stone = serialOf(greyStone), emptyStone = player.give(greyStone).nSerial;
    tellBag();
    Pilot::openWindow("Inventory");
    const auto bag = window<InterInventory>(NGType::Inventory);
    bag->uiInventory->SetTab(-1);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(bag->uiInventory->GetSlot(stone)); }));
    run(0.5);
    tap(bag->uiInventory->GetSlot(stone));
    tap(bag->uiInventory->uiItemInfo->buttons[0]);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(GetItemData(user, stone)->nPropertyRate, 2) << "first press switches the stone on";
    const auto gathered = [&] { return GetItemData(user, stone)->nExp; };
    bag->OnClose(false);
    run(0.5);
    int defeated = 0;
    for (auto& [sequence, creature] : player.zone().creatures) {
        if (creature.row->dwID != wildBoar) continue;
        // The damage is far above what a boar can survive, so each call counts as one kill.
        player.zone().hurt(creature, 1'000'000, player);
        run(0.5);
        // Experience adds up per kill until the stone is full. If a boar gave 30, the stone would
        // hold 30, 60, 90 and then 100.
        EXPECT_EQ(gathered(), std::min(100, ++defeated * creature.row->dwExp)) << "limited by its capacity";
    }

    open();
    const UITreasureUpgrade& host = openPage("levelUp");
    const auto& page = host.uiTreasure2UpgradeLevelUp;
    EXPECT_FALSE(page->uiButton->isEnabled());
    EXPECT_TRUE(host.uiInventory->GetSlot(emptyStone)->IsBlock()) << "empty stone would be wasted";
    // The page previews the sum of all chosen stones. The first brings level 7 for 50 gold; the
    // golden one adds 400, giving level 13 for 450.
    choose(stone);
    EXPECT_EQ(page->labelLevel->text(), "Lv. 7/30");
    EXPECT_EQ(page->labelPrice->text(), "50");
    choose(serialOf(goldenStone, 1500));
    EXPECT_EQ(page->labelLevel->text(), "Lv. 13/30");
    EXPECT_EQ(page->labelPrice->text(), "450");
    const float before = health();
    const int32_t gold = user.nPoint[+ePOINT::GOLD]; // includes gold from the defeated monsters
    tap(page->uiButton);
    EXPECT_EQ(result().labelAfter->text(), "13");
    EXPECT_EQ(own(1).nLevel, 13);
    EXPECT_EQ(user.nPoint[+ePOINT::GOLD], gold - 450);
    EXPECT_GT(health(), before);
    EXPECT_FALSE(GetItemData(user, stone));
    closeResult();
    EXPECT_TRUE(page->listSacrifices.empty()) << "used stones are not sent again";
    EXPECT_FALSE(page->uiButton->isEnabled());
}

TEST_F(TreasuresTest, EnchantsAndAwakensTreasure)
{
    open();
    const UITreasureUpgrade& host = openPage("enchant");
    const auto& page = host.uiTreasure3UpgradeEnchnat;
    const int64_t materials = GetItemData_ItemCount(user, cinnabar);
    // The failed try comes first and leaves the treasure at +2, so the second one still leads to
    // +3.
    for (const bool succeeds : {false, true}) {
        service.forcedRoll = succeeds;
        ASSERT_TRUE(page->uiButton->isEnabled());
        tap(page->uiButton);
        EXPECT_EQ(result().labelAfter->text(), succeeds ? "+3" : "+2");
        closeResult();
    }
    // Each try costs 3 cinnabar, the failed one too: 2 * 3 = 6.
    EXPECT_EQ(GetItemData_ItemCount(user, cinnabar), materials - 6);
    // Opens the sorting panel over the page, so that there are two layers for the Back key to
    // close one by one.
    Pilot::press("InterTreasure.uiTreasureUpgrade.uiInventory.goButton.OnSort");
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(host.uiInventory->uiInventorySort->object()->isActive()) << "Back key closes only the topmost panel";
    Finger::key(Key::Back);
    run(0.5);

    openPage("awaken");
    const auto& awaken = host.uiTreasure5Awaken;
    ASSERT_TRUE(awaken->button->isEnabled());
    tap(awaken->button);
    EXPECT_EQ(result().labelAfter->text(), "Gourd of a Hundred Dews");
    closeResult();
    // Awakening changes the ID from the first stage to 102 and starts over: the enchantment of +3
    // gained above is back to 0.
    EXPECT_EQ(std::tuple(own(1).nID, own(1).nLevel, own(1).nEnchant), std::tuple(102, 1, 0));
    EXPECT_FALSE(awaken->button->isEnabled()) << "highest stage";
    EXPECT_FALSE(awaken->awakenSlots[0]->object()->isActive());
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_TRUE(treasures->uiTreasure->stoneSlots[3]->object()->isActive()) << "more sockets after awakening";
    EXPECT_EQ(treasures->uiTreasure->skillSlot->nSkillID, 900102);
}

TEST_F(TreasuresTest, DelayedEnchantmentIsPaidOnce)
{
    service.forcedRoll = true;
    open();
    const UITreasureUpgrade& host = openPage("enchant");
    // Copied before the upgrade, to compare with the name on the result.
    const std::string title = host.title;
    // The reply comes 3 seconds late. The Back key is pressed within that time, and run(4) then
    // outlasts it.
    service.lag = 3;
    tap(host.uiTreasure3UpgradeEnchnat->uiButton);
    Finger::key(Key::Back);
    EXPECT_TRUE(host.uiTreasure3UpgradeEnchnat->object()->isActive()) << "input is blocked until the reply";
    run(4);
    // The roll is forced to succeed, so a second enchantment would show here as 4.
    EXPECT_EQ(own(1).nEnchant, 3);
    EXPECT_EQ(result().labelAfter->text(), "+3");
    EXPECT_EQ(result().labelUpgradeName->text(), title);
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(host.uiTreasureUpgradeResult->object()->isActive());
    EXPECT_TRUE(host.uiTreasure3UpgradeEnchnat->object()->isActive()) << "Back key closes only the result";
}

TEST_F(TreasuresTest, SocketsRaisesAndRemovesStones)
{
    for (int i = 0; i < 4; ++i) player.give(tigerStone);
    const int32_t turtle = player.give(6111).nSerial;
    tellBag();
    open();
    const UITreasureUpgrade& host = openPage("stones");
    const auto& page = host.uiTreasure4Stone;
    // Socket 1 is empty, while socket 0 already holds a tiger stone.
    tap(page->stoneSlots[1]);
    choose(turtle);
    tap(host.uiISocketStone->buttonStoneAdd);
    EXPECT_EQ(own(1).StoneData[1].nItemID, 6111);
    EXPECT_FALSE(GetItemData(user, turtle));

    tap(page->stoneSlots[0]);
    Finger::key(Key::Back); // closes the item info
    run(0.3);
    tap(page->buttonStoneLevelUp);
    const auto& raising = host.uiTreasure4StoneUpgradeLevelUp;
    ASSERT_TRUE(raising->targetItem->itemData);
    choose(serialOf(tigerStone));
    ASSERT_TRUE(raising->uiButton->isEnabled());
    // Adds up to three more stones. The list is fetched anew each time and chosen stones are
    // skipped, because a second tap on one could not add it again.
    for (int i = 0; i < 3; ++i) {
        const auto free = GetItemData_ItemTypes(user, eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE);
        const auto next = std::ranges::find_if(free, [&](const auto& item) { return !raising->IsChosen(*item); });
        if (next != free.end()) choose((*next)->nSerial);
    }
    tap(raising->uiButton);
    EXPECT_EQ(result().labelBrfore->text(), "1");
    // The level reached is not fixed here, so the label is compared with the data, and the next
    // line makes sure that it rose at all.
    EXPECT_EQ(result().labelAfter->text(), std::to_string(own(1).StoneData[0].nLevel)) << "level of the stone";
    EXPECT_GT(own(1).StoneData[0].nLevel, 1);
    closeResult();
    Finger::key(Key::Back);
    run(0.5);

    openPage("stones");
    tap(page->stoneSlots[0]);
    Finger::key(Key::Back);
    run(0.3);
    tap(page->buttonStoneRemove);
    EXPECT_EQ(own(1).StoneData[0].nItemID, 0);
    EXPECT_FALSE(page->stoneSlots[0]->tblItem);
    const auto stone = GetItemData_ItemID(user, tigerStone, 1);
    ASSERT_TRUE(stone);
    EXPECT_GT(stone->nLevel, 1) << "keeps its level";
}

TEST_F(TreasuresTest, ReplacesStonesAndSelectsThemByGrade)
{
    // The bag gets five tiger stones: one raised, one locked and three plain. The automatic
    // selection below must tell them apart.
    _ITEM_DATA& raised = player.give(tigerStone);
    raised.nLevel = 2;
    raised.nExp = 100;
    player.give(tigerStone).nLock = 1;
    for (int i = 0; i < 3; ++i) player.give(tigerStone);
    const int32_t turtle = player.give(6111).nSerial;
    tellBag();
    open();
    const UITreasureUpgrade& host = openPage("stones");
    const auto& page = host.uiTreasure4Stone;
    // Here the stone is chosen before the socket, the other way round than when filling an empty
    // one. The socket is taken, so the button offers a change.
    choose(turtle);
    tap(page->stoneSlots[0]);
    tap(host.uiISocketStone->buttonStoneChange);
    EXPECT_EQ(own(1).StoneData[0].nItemID, tigerStone) << "asks for confirmation";
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(own(1).StoneData[0].nItemID, 6111);
    EXPECT_EQ(page->stoneSlots[0]->stoneData->nItemID, 6111);

    tap(page->stoneSlots[0]);
    Finger::key(Key::Back); // closes the item info
    run(0.3);
    tap(page->buttonStoneLevelUp);
    const auto& raising = host.uiTreasure4StoneUpgradeLevelUp;
    tap(raising->buttonAutoSelect);
    const auto& grades = host.uiItemUpgradeSelector;
    tap(grades->toggleSelect[0]);
    EXPECT_EQ(raising->listSacrifices.size(), 3u) << "without locked and raised stones";
    // The grade is still selected, so the next tap clears the choice and the one after it selects
    // again, now with raised stones: 3 plain + 1 raised = 4. The locked one stays out.
    tap(grades->toggleUpgraded);
    tap(grades->toggleSelect[0]);
    EXPECT_TRUE(raising->listSacrifices.empty());
    tap(grades->toggleSelect[0]);
    EXPECT_EQ(raising->listSacrifices.size(), 4u);
    Pilot::press("InterTreasure.uiTreasureUpgrade.uiItemUpgradeSelector.OnClose");
    run(1);
    tap(raising->uiButton);
    EXPECT_EQ(result().labelAfter->text(), std::to_string(own(1).StoneData[0].nLevel));
}
