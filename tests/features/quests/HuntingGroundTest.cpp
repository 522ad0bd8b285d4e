/*
 * Follows a player into the hunting ground through the dungeon list, whose entry leads to the shop
 * or to the monster book depending on whether a permit is running. Both tests go in through
 * chooseFromList and then look at which window has come up. The first buys the permit and uses it,
 * and the second starts the permit's aura directly on the zone. From there the second test picks a
 * monster, hunts with auto play and waits to be brought back to the village.
 */
#include "../../world/InZone.h"
#include "features/growth/InterMonsterBook.h"
#include "features/items/UIInventory.h"
#include "features/quests/InterDungeonList.h"
#include "features/shop/InterShop.h"
#include "hud/InterMainJoystick.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ShopRows.h"
#include "ui/MessagePopup.h"

class HuntingGroundTest : public InZone
{
protected:
    // Experience comes in portions until the level reaches 15, so a large portion may carry the
    // character past that level.
    HuntingGroundTest()
    {
        MessageBox::Inst();
        while (player.point(ePOINT::LEVEL) < 15) player.addExperience(100'000);
    }
    static void chooseFromList()
    {
        Pilot::openWindow("DungeonList");
        run(0.5);
        for (const auto& row :
             window<InterDungeonList>(NGType::DungeonList)->object()->getAllBelow<UIDungeonListInfo>())
            if (row->dungeonType == eZONETYPE::ZONETYPE_VIP_DUNGEON) Finger().tap(row->object()->find("OnClick"));
    }
    static bool bookIsOpen()
    {
        const auto book = window<InterMonsterBook>(NGType::MonsterBook);
        // An active window is not enough: the book's own panel must be showing as well.
        return book && book->IsActive() && book->uiMonsterBook->object()->isActive();
    }
};

TEST_F(HuntingGroundTest, LeadsToShopWithoutPermit)
{
    constexpr int32_t permit = 8902;
    chooseFromList();
    run(0.5);
    ASSERT_TRUE(MessageBox::top());
    tap(MessageBox::top()->buttonDatas[1].button);
    run(1);
    const auto shop = window<InterShop>(NGType::Shop);
    ASSERT_TRUE(shop && shop->IsActive());
    // The row is found by what it sells: dwBuyValue is compared with the item ID of the permit.
    for (const auto& row : shop->uiShop->uiTableShopItem->items())
        if (row->get<ShopItem>()->tbl->dwBuyValue == permit) tap(row->get<ShopItem>()->button);
    ASSERT_TRUE(MessageBox::top());
    tap(MessageBox::top()->buttonDatas[1].button);
    // The item must have reached the bag before it is used, because the request below takes the
    // item itself and not its ID.
    ASSERT_TRUE(waitFor([] { return GetItemData_ItemID(user(), permit, 1) != nullptr; }, 5));
    shop->OnClose(false);
    UIInventory::Send_ReqUseItem(GetItemData_ItemID(user(), permit, 1), 1, {});
    run(1);
    chooseFromList();
    EXPECT_TRUE(waitFor(bookIsOpen, 5));
}

/// Lets the permit end twice: while the character is alive, and after its death.
TEST_F(HuntingGroundTest, SpawnsChosenMonsterUntilPermitEnds)
{
    constexpr int32_t permit = 42, ground = 4001, boar = 3001, village = 101;
    const auto book = [] { return window<InterMonsterBook>(NGType::MonsterBook); };
    const auto isIn = [this](int32_t zone) { return player.record.Pos.nZone == zone && hasArrived(); };
    for (const bool dies : {false, true}) {
        player.zone().restartAura(player.sequence, permit, 40, 0);
        run(0.5);
        chooseFromList();
        ASSERT_TRUE(waitFor(bookIsOpen, 5));
        run(0.5);
        for (const auto& row : book()->uiMonsterBook->uiTableMonster->items())
            if (const auto info = row->get<MonsterInfo>(); info->MonsterID() == boar) tap(info->buttonDungeon);
        ASSERT_TRUE(waitFor([&] { return isIn(ground); }, 20));
        EXPECT_FALSE(book()->IsActive());
        // Taken after the arrival, because player.zone() gives the zone in which the character is
        // at that moment.
        auto& creatures = player.zone().creatures;
        ASSERT_FALSE(creatures.empty());
        for (const auto& [sequence, creature] : creatures) EXPECT_EQ(creature.row->dwID, boar);

        const auto hunted = [&] {
            return std::ranges::any_of(creatures, [](const auto& entry) { return !entry.second.isAlive(); });
        };
        window<InterMainJoystick>(NGType::MainJoystick)->SetAuto(true);
        EXPECT_TRUE(waitFor(hunted, 20));
        if (dies) player.point(ePOINT::HP) = 0;
        ASSERT_TRUE(waitFor([&] { return isIn(village); }, 60));
        // The extra seconds show that the character stays in the village and is not moved again.
        run(3);
        EXPECT_TRUE(isIn(village));
        EXPECT_TRUE(player.isAlive());
        EXPECT_FALSE(window<InterMainJoystick>(NGType::MainJoystick)->GetAuto());
        ASSERT_TRUE(bookIsOpen()) << "returns to the window used for entering";
        // The next round has to begin with a closed book, or its wait for bookIsOpen would succeed
        // at once.
        Pilot::press("InterMonsterBook.uiTitlebar.buttonClose");
        run(0.5);
    }
}
