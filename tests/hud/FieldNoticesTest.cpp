/*
 * Tests the notices, buffs, power gauge and zone names that appear over the field. Each test gets
 * its window from the UI manager and feeds it directly, by a packet or by an event in the server's
 * zone. It then advances time with run() and reads labels, positions and visibility. The durations
 * matter: they are chosen to fall before or after the moment at which an element changes or hides.
 */
#include "../world/InZone.h"
#include "features/items/InterInventory.h"
#include "features/social/InterChattingMini.h"
#include "hud/InterAreaName.h"
#include "hud/InterBuff.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterMainMenu.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/World.h"
#include "net/StartupServices.h"
#include "player/Dates.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "ui/InterItemPower.h"
#include "ui/InterMessage.h"
#include "ui/UITitlebar.h"
#include "ui/Windows.h"

/// Fixture for HUD elements over the field, such as notices and buffs.
class FieldNoticesTest : public InZone
{
};

TEST_F(FieldNoticesTest, ShowsAcquiredItemsAndFliesIconsToBag)
{
    const auto notices = NGUIManager::instance()->GetUI<InterItemAcquire>(NGType::ItemAcquire, true);
    const auto line = [&](size_t i) { return notices->itemAcquires[i]; };
    ASSERT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::MainMenu));
    ASSERT_TRUE(waitFor([] { return !NGUIManager::instance()->IsLoadedActive(NGType::AreaName); }));
    InterItemAcquire::AddTextAcquire(10001, 1);
    for (int i = 0; i < 7; ++i) InterItemAcquire::AddTextAcquire(10002, 5);
    run(0.2);
    const std::string first = line(0)->labelName->text();
    EXPECT_FALSE(first.empty());
    // A single item is shown without its count, while five items end with " 5".
    EXPECT_FALSE(first.ends_with(" 1"));
    EXPECT_TRUE(line(4)->labelName->text().ends_with(" 5"));
    // Remembered to see that the line moves, and that it is back in its place when it is used
    // again.
    const Vec3 start = line(0)->object()->position();
    run(2.1);
    EXPECT_NE(line(0)->object()->position(), start);
    run(1);
    for (const auto& each : notices->itemAcquires) EXPECT_FALSE(each->object()->isActive());
    InterItemAcquire::AddTextAcquire(10001, 1);
    EXPECT_EQ(line(0)->object()->position(), start);
    const size_t count = notices->object()->childCount();
    InterItemAcquire::AddIconAcquire({}, line(0)->spriteIcon, 1);
    // One call adds eight icon objects. All of them must be gone after the flight, or the window
    // would grow with each item.
    EXPECT_EQ(notices->object()->childCount(), count + 8);
    run(1.5);
    EXPECT_EQ(notices->object()->childCount(), count);

    tap(NGUIManager::instance()->GetUI<InterChattingMini>(NGType::ChattingMini, false)->uiReuseContainer);
    InterItemAcquire::AddTextAcquire(10001, 3);
    // Longer than a notice lasts over the open field, where all lines were gone after 3.3 seconds.
    // The notice must wait behind the chat instead of expiring there.
    run(5);
    EXPECT_FALSE(line(0)->object()->isActive()) << "chat covers the list";
    Finger::key(Key::Escape);
    run(0.2);
    EXPECT_TRUE(line(0)->object()->isActive());
}

TEST_F(FieldNoticesTest, AddsLootToBagAndListsIt)
{
    constexpr int32_t boss = 3004, whetstone = 4005;
    server::Zone& zone = player.zone();
    const auto& row = *service.tables.mTableCreature.Find(boss);
    // Picks a creature that gives experience, and turns it into the boss by exchanging its table
    // row.
    const auto victim = std::ranges::find_if(zone.creatures, [](const auto& it) { return it.second.row->dwExp > 0; });
    ASSERT_NE(victim, zone.creatures.end());
    victim->second.row = &row; // always drops loot
    const auto notices = NGUIManager::instance()->GetUI<InterItemAcquire>(NGType::ItemAcquire, true);
    // Reads the client's copy of the bag, so the loot must have come all the way from the zone.
    const auto bag = [] { return GetItemData_ItemCount(*GameData::Inst()->_UserData, whetstone); };
    EXPECT_EQ(bag(), 0);
    zone.hurt(victim->second, 1'000'000, player);
    run(0.3);
    EXPECT_EQ(bag(), 1);
    // Joins the visible lines in their order, so the check covers order, names and counts at once.
    std::string lines;
    for (const auto& line : notices->itemAcquires)
        if (line->object()->isActive()) lines += line->labelName->text() + "; ";
    EXPECT_EQ(lines, "Gold 500; Whetstone; Wolf Fang; Promotion Seal; ");
}

TEST_F(FieldNoticesTest, ShowsBuffMessageOncePerUse)
{
    constexpr int32_t broth = 5202;
    const auto message = [] { return shownWindow<InterMessage>(NGType::Message); };
    player.give(broth, 2);
    // The client has to know the broth first, because the request below takes the item's ID from
    // the client's bag.
    player.tellBag();
    run(4);
    UIInventory::Send_ReqUseItem(GetItemData_ItemID(*GameData::Inst()->_UserData, broth, 1), 1, {});
    run(1);
    ASSERT_TRUE(message());
    EXPECT_EQ(message()->labelMessage->text(), "You feel stronger.");
    ASSERT_TRUE(waitFor([&] { return !message(); }, 10));
    // Sets up the buffs again while the message is already gone; that must not announce the same
    // use twice.
    window<InterBuff>(NGType::Buff)->SetData(); // also called after learning a skill
    run(0.5);
    EXPECT_FALSE(message());
}

TEST_F(FieldNoticesTest, SumsUpPowerChangesBeforeShowing)
{
    const auto gauge = NGUIManager::instance()->GetUI<InterItemPower>(NGType::ItemPower, true);
    const auto isShown = [&] { return gauge->powerValue->object()->isActive(); };
    run(3); // the initial value of the character has been shown
    // Drops the previous value, so that 1000 has nothing to be compared with.
    gauge->ClearUI();
    gauge->SetPower(1000);
    run(1.5);
    EXPECT_FALSE(isShown()) << "first value is no change";
    // Up by 500 and down by 500 within the waiting time adds up to zero, so nothing is shown.
    gauge->SetPower(1500);
    run(0.5);
    gauge->SetPower(1000);
    run(1.5);
    EXPECT_FALSE(isShown()) << "value as before";

    gauge->SetPower(1200);
    run(0.5);
    gauge->SetPower(20'000'001);
    // While this is set, the gauge holds the change back, however long it takes. The change
    // appears after the release.
    InterItemPower::bPin = true;
    run(2);
    EXPECT_FALSE(isShown());
    InterItemPower::bPin = false;
    run(1.5);
    ASSERT_TRUE(isShown());
    const auto height = [&] { return gauge->powerValue->object()->worldPosition().y; };
    const float overField = height();
    open(NGType::Inventory);
    run(0.3);
    const auto bar = window<InterInventory>(NGType::Inventory)->uiTitlebar->object();
    EXPECT_NEAR(height(), bar->worldPosition().y, 5) << "gauge covers the title bar only";
    window<InterInventory>(NGType::Inventory)->OnClose(false);
    run(0.1);
    EXPECT_EQ(height(), overField);
    EXPECT_EQ(gauge->powerValue->labelValue->text(), "20,000,001");
    // Counts from 1000, the value before both changes: 20,000,001 - 1000 = 19,999,001. Counting
    // from 1200 would give 19,998,801. The last digit is left open.
    EXPECT_NE(gauge->powerValue->labelVariation->text().find("▲+19,999,00"), std::string::npos);
    // A real change keeps the gauge visible for longer. The repeated calls below bring the same
    // value and must not do so, or the gauge would never hide.
    gauge->SetPower(900); // just before the gauge hides
    run(1.5);
    EXPECT_TRUE(isShown());
    for (int i = 0; i < 4; ++i) {
        gauge->SetPower(900); // unchanged value again
        run(0.5);
    }
    EXPECT_FALSE(isShown());
}

TEST_F(FieldNoticesTest, AnnouncesSimultaneousBossesInOneMessage)
{
    // Both packets are sent before the next frame. The names may stand in any order in the
    // message.
    for (const int32_t boss : {3005, 3004}) player.send(_PACKET_BROADCAST_APPEAR_FIELD_BOSS{.nBossID = boss});
    run(0.5);
    const std::string news = window<InterMessage>(NGType::Message)->labelMessage->text();
    for (const uint32_t boss : {3005, 3004})
        EXPECT_NE(news.find(service.tables.mTableCreature[boss].Name()), news.npos) << news;
}

TEST_F(FieldNoticesTest, QueuesZoneNames)
{
    const auto banner = window<InterAreaName>(NGType::AreaName);
    const auto name = [&] { return banner->IsActive() ? banner->areaName->text() : ""; };
    ASSERT_TRUE(waitFor([&] { return !banner->IsActive(); }));
    // Three names at once: the first is shown and the others wait. With others waiting a name
    // gives way early, as "One" is gone after 1.4 seconds.
    banner->OnStart("One", 0);
    banner->OnStart("Two", 0);
    banner->OnStart("Three", 0);
    run(0.9);
    EXPECT_EQ(name(), "One");
    run(0.5);
    EXPECT_EQ(name(), "Two");
    run(1);
    EXPECT_TRUE(NGUIManager::instance()->CloseLastUI()) << "Back key closes only the current name";
    EXPECT_EQ(name(), "Three");
    run(3.3);
    EXPECT_EQ(name(), "");
    constexpr int32_t forest = 102; // zone with PvP, for characters above a minimum level
    GameData::Inst()->SetZoneID(forest);
    banner->OnStart("Four", 0);
    EXPECT_EQ(name(), "Four");
    EXPECT_FALSE(banner->isPkLabel->isActive());
    // The same zone shows the label only now, as the character's level is high enough.
    GameData::Inst()->_UserData->nPoint[+ePOINT::LEVEL] = 40;
    run(2);
    banner->OnStart("Five", 0);
    EXPECT_TRUE(banner->isPkLabel->isActive());
}

TEST_F(FieldNoticesTest, CountsBuffsDownInTheirLastMinute)
{
    const auto buffs = window<InterBuff>(NGType::Buff);
    ASSERT_TRUE(buffs && buffs->IsActive());
    // Makes a buff that ends `seconds` from now by the server's clock, since buffs carry an end
    // time and not a duration.
    const auto own = [&](int32_t id, int32_t seconds, int32_t value = 0) {
        _AURA_DATA aura{.nAuraID = id, .nAuraValue = value};
        SetDateTime(aura.DateTime, GameData::Inst()->GetServerDateTimeNow() + TimeSpan::seconds(seconds));
        return aura;
    };
    // Returns "none" if no visible slot has the buff, and "" if its slot has no number. The checks
    // below rely on this difference.
    const auto text = [&](int32_t id) {
        for (const auto& slot : buffs->uiTable->object()->getAllBelow<UIBuffSlot>(true))
            if (slot->object()->isOn() && slot->data && slot->data->id == id) return slot->labelCount->text();
        return std::string("none");
    };
    const std::string before = buffs->labelNumber->text();
    constexpr int32_t bell = 2, frost = 3, unknown = 99999;
    buffs->AddAuraData(own(bell, 70, 3));
    buffs->AddAuraData(own(frost, 70));
    buffs->AddAuraData(own(unknown, 70));
    EXPECT_NE(buffs->labelNumber->text(), before);
    buffs->DelAuraData(own(unknown, 0));
    EXPECT_EQ(text(unknown), "none") << "removes buffs without a table row, too";

    // The bell has 65 seconds left, more than a minute, so its slot still shows the value 3.
    run(5);
    EXPECT_EQ(text(bell), "3");
    EXPECT_FALSE(buffs->spriteSkill->object()->isActive());
    // Ten seconds pass, which leaves the bell about 55 seconds: its label now counts down.
    // Renewing the frost must not disturb that.
    for (int i = 0; i < 20; ++i) {
        buffs->AddAuraData(own(frost, 50)); // hits renew the buff
        run(0.5);
    }
    EXPECT_LT(std::stoi(text(bell)), 60);
    EXPECT_GT(std::stoi(text(bell)), 50);
    EXPECT_TRUE(buffs->spriteSkill->object()->isActive());
    // More than a minute again, and the frost has no value to show, so the old countdown must
    // disappear at once.
    buffs->AddAuraData(own(frost, 300));
    EXPECT_EQ(text(frost), "") << "countdown of the previous end time";

    tap(buffs->btnSkill);
    ASSERT_TRUE(buffs->objPopup->isActive());
    EXPECT_FALSE(buffs->labelTitle->text().empty());
    // The bell runs out, while the frost keeps about 240 seconds and stays without a number.
    run(60);
    EXPECT_EQ(text(bell), "none");
    EXPECT_EQ(text(frost), "");
    EXPECT_FALSE(buffs->spriteSkill->object()->isActive());
    buffs->DelAuraData(own(frost, 0));
    // All three buffs are gone, so the number is as it was at the start.
    EXPECT_EQ(buffs->labelNumber->text(), before);
}

TEST_F(FieldNoticesTest, ShowsCommunityButtonOnlyForWebAddress)
{
    const auto buffs = window<InterBuff>(NGType::Buff);
    for (const char* page : {"", "file:///etc/passwd", "http://127.0.0.1:1/players"}) {
        service.options.community = page;
        bool isKnown = false;
        StartupServices::instance()->RequestServices([&](bool) { isKnown = true; });
        ASSERT_TRUE(waitFor([&] { return isKnown; }));
        // Switches the window off and on, so that it takes up the address just received.
        buffs->object()->setActive(false);
        buffs->object()->setActive(true);
        // Only the http address begins with 'h'. The empty text yields the final zero character,
        // and the file address an 'f'.
        EXPECT_EQ(buffs->btnCafe->object()->isOn(), *page == 'h') << page;
    }
    tap(buffs->btnCafe);
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::WebView));
}
