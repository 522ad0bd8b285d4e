/*
 * Checks that windows show current data after being covered, after a reconnect and after a lost
 * reply, and that windows stack in the right order. The data tests open a page, disturb it, change
 * the player's data on the service or drop a reply, and let time pass. The page's texts are then
 * compared with those it shows after being closed and opened again, so the tests need no expected
 * texts of their own.
 */
#include "../SampleIds.h"
#include "../world/InZone.h"
#include "engine/ui/Label.h"
#include "features/items/InterInventory.h"
#include "features/quests/InterDungeonSkull.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "ui/UITitlebar.h"

#include <set>

namespace
{
class CoveredWindowsTest : public InZone
{
protected:
    static Ref<NGUIBehaviour> open(NGType type)
    {
        Pilot::openWindow(enumName(type));
        run(1);
        return NGUIManager::instance()->GetUI(type, false);
    }
    // A multiset ignores the order of the labels but still notices when a text appears more or
    // fewer times than before.
    static std::multiset<std::string> texts(const Ref<NGUIBehaviour>& page)
    {
        std::multiset<std::string> texts;
        for (const auto& label : page->object()->getAllBelow<Label>()) texts.insert(label->text());
        return texts;
    }
    /// Changes the player's data on the service, such as items and experience.
    void hunt()
    {
        for (int i = 0; i < 10; ++i) server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
        for (const int32_t item : {fox, horse}) server::Gains(player).tell(std::array{player.give(item)});
        // Adds experience in steps of 500 until the level differs from the one at the start, so
        // one call brings at least one new level. The loop would not end for a player whose level
        // can no longer rise.
        for (const int32_t level = player.point(ePOINT::LEVEL); player.point(ePOINT::LEVEL) == level;)
            player.addExperience(500);
        // Gives the client time to receive and show the changes.
        run(3);
    }
    /// Expects that the open window shows the same texts as after opening it again.
    static void expectWhatIsTrue(const Ref<NGUIBehaviour>& page)
    {
        // A failed ASSERT leaves only this helper, so the calling test goes on with its next page.
        ASSERT_TRUE(page->IsActive()) << enumName(page->ngType);
        // The texts must be collected before the page closes, because opening it again may load
        // fresh data and hide a stale display.
        const auto shown = texts(page);
        page->OnClose(false);
        EXPECT_EQ(shown, texts(open(page->ngType))) << enumName(page->ngType);
        page->OnClose(false);
        run(0.5);
    }
};
} // namespace

TEST_F(CoveredWindowsTest, CoveredPagesShowCurrentDataWhenUncovered)
{
    MessageBox::Inst();
    while (player.point(ePOINT::LEVEL) < 10) player.addExperience(1000);
    run(3);
    for (const NGType type : {NGType::Achievement, NGType::Activity, NGType::CharacterInfoMine, NGType::Inventory,
                              NGType::MonsterBook, NGType::PetBook, NGType::Quest, NGType::SkillList, NGType::Title})
    {
        const auto page = open(type);
        const auto cover = open(NGType::Rank);
        // If the page stayed active under the cover, it could follow the changes while visible,
        // and the test would prove nothing about uncovering.
        ASSERT_FALSE(page->IsActive()) << enumName(type);
        hunt();
        cover->OnClose(true);
        run(1);
        expectWhatIsTrue(page);
    }
}

TEST_F(CoveredWindowsTest, OpenPagesShowCurrentDataAfterAReconnect)
{
    MessageBox::Inst();
    while (player.point(ePOINT::LEVEL) < 10) player.addExperience(1000);
    run(3);
    for (const NGType type :
         {NGType::CharacterInfoMine, NGType::Exchange, NGType::Inventory, NGType::PetBook, NGType::Storage})
    {
        const auto page = open(type);
        // The data changes directly after the drop, with no time run in between, so the client has
        // to catch up with changes made while it was cut off.
        service.dropConnections();
        hunt();
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(3);
        expectWhatIsTrue(page);
    }
}

TEST_F(CoveredWindowsTest, ReloadsDataAfterALostReply)
{
    MessageBox::Inst();
    while (player.point(ePOINT::LEVEL) < 20) player.addExperience(100'000);
    run(3);
    // The drops have to be scripted before the windows open, as open() already runs a second in
    // which the requests can go out.
    service.script<_PACKET_REQUEST_MONSTER_BOOK_OPEN>(server::drop());
    service.script<_PACKET_REQUEST_TABLE_SCHEDULE>(server::drop());
    service.script<_PACKET_REQUEST_FIELD_BOSS>(server::drop());
    for (const NGType type : {NGType::MonsterBook, NGType::ArenaTeam, NGType::FieldBoss}) {
        const auto page = open(type);
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(3);
        expectWhatIsTrue(page);
    }
    service.script<_PACKET_REQUEST_SKULL_DUNGEION_INFO>(server::drop());
    open(NGType::SkullDungeon);
    ASSERT_TRUE(waitFor([&] { return hasArrived(); }));
    run(3);
    EXPECT_EQ(window<InterDungeonSkull>(NGType::SkullDungeon)->uiDungeonSkullInfo->labelCreatureHP->text(), "100%");
}

TEST_F(CoveredWindowsTest, ReopenedWindowComesToTheTop)
{
    const auto windows = NGUIManager::instance();
    const auto top = [&] {
        std::vector<NGType> shown;
        for (const NGType type : {NGType::Inventory, NGType::PetBook, NGType::Shop, NGType::MainMenu})
            if (windows->IsLoadedActive(type)) shown.push_back(type);
        return shown;
    };
    // Calls the global open(), not the fixture's, so no second passes between the windows. Opening
    // the inventory again moves it up: from bottom to top the order is then PetBook, Shop,
    // Inventory.
    for (const NGType type : {NGType::Inventory, NGType::PetBook, NGType::Shop, NGType::Inventory}) ::open(type);
    run(0.5);
    tap(window<InterInventory>(NGType::Inventory)->uiTitlebar->GetCounter("Ruby")->buttonAdd); // leads to the shop
    // The tap has raised the shop, giving PetBook, Inventory, Shop. Closing from the top therefore
    // uncovers the inventory, the pet book and finally the main menu, with exactly one of the four
    // active at a time.
    for (const NGType type : {NGType::Shop, NGType::Inventory, NGType::PetBook, NGType::MainMenu}) {
        run(0.5);
        EXPECT_EQ(top(), std::vector{type});
        windows->CloseLastUI();
    }
}
