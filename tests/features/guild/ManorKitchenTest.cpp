/*
 * Tests what a guild manor gives its members: dinners, potions, the bell, the fireplace and hired
 * keepers. The player acts through the manor's windows, and Mei through packets, so each effect
 * can be checked for the one who caused it and for another member. Many steps write straight into
 * the service's records, after which know() or showManor must bring the client up to date before a
 * window is used. Items, points and health are then compared on both sides, since the client keeps
 * its own copy.
 */
#include "core/TagManager.h"
#include "engine/Navigation.h"
#include "features/guild/InterGuildStorage.h"
#include "features/guild/UIManorFire.h"
#include "features/guild/UIManorFoodMake.h"
#include "features/guild/UIManorFoodStorage.h"
#include "features/guild/UIManorPotion.h"
#include "features/guild/UIManorSymbol.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GuildRows.h"
#include "WithGuild.h"

/// Benefits of the guild manor, such as dinners and potions. The player is master of the guild. Mei is a member, and has her
/// own client.
class ManorKitchenTest : public WithManor
{
protected:
    // The guild gets its gold and points before the manor is built, and know() comes last, so the
    // client's copy includes the new manor.
    ManorKitchenTest()
    {
        player.addExperience(20000);
        for (server::Player* each : {&player, &mei}) each->point(ePOINT::MUNPAGOLD) = 1000;
        found({.level = 4, .points = 1000, .gold = 50000});
        server::Manors::of(service).build(service, guild());
        run(1.5);
        know();
    }

    /// Copies the player's guild, manor, points and items from the service to the player's client.
    void know()
    {
        // Call this after giving items in the service. Otherwise the windows would go on working
        // with the client's old bag.
        WithManor::know();
        user().nPoint = player.record.nPoint;
        user().ItemData = player.record.ItemData;
    }
    /// Returns the last packet of type `Packet` in the list `received` of Mei's client, or an empty packet if there is none.
    template <class Packet> Packet heard() const
    {
        // Returns a copy, so the result stays valid when the list is cleared. The empty packet
        // lets a test fail on a compared value instead of reading from an empty list.
        const auto all = client.all<Packet>();
        return all.empty() ? Packet() : *all.back();
    }
    static Ref<GameObject> inScene(std::string_view name)
    {
        // Gives an empty reference if no object of the scene has the name, so look things up after
        // arriving in the zone.
        for (const auto& object : TagManager::Find(TagManager::EventObject))
            if (object->name == name) return object;
        return {};
    }
    // Works for both sides: pass user() for the client's copy, or a player's record for the
    // service's.
    static float health(const _USER_DATA& record) { return record.fAbility[+eABILITY::HEALTH_POINT]; }
    // Counts in the service's record. The tests count in user() as well, to see that the client
    // has followed.
    int32_t countOf(int32_t item) const { return static_cast<int32_t>(GetItemData_ItemCount(player.record, item)); }
};

TEST_F(ManorKitchenTest, BetterCookUnlocksBetterDinner)
{
    constexpr int32_t riceCake = 22, ginseng = 11001;
    player.give(riceCake, 8);
    player.give(ginseng, 9);
    // Read after giving, so that roots the player already had don't disturb the later difference.
    const int32_t roots = countOf(ginseng);
    know();
    auto kitchen = openManor(3)->_foodmake;
    EXPECT_EQ(kitchen->labelFoodInfo[0]->text(), "Serves 4");
    EXPECT_EQ(kitchen->labelFoodInfo[1]->text(), "180 min");
    EXPECT_EQ(kitchen->labelFoodInfo[2]->text(), "30 min");
    EXPECT_EQ(kitchen->labelFoodAuraValue[0]->text(), "+120");
    EXPECT_FALSE(kitchen->labelKeeper->object()->isActive());
    // The second grade needs a better cook, and the window says so instead of offering the button.
    tap(kitchen->toggleGrade[1]);
    EXPECT_FALSE(kitchen->btnMake->isEnabled());
    EXPECT_TRUE(kitchen->labelKeeper->object()->isActive());

    manor().keepers[1] = 2002;
    server::showManor(service, manor()); // another leader hires the cook, and the window is notified
    run(1);
    ASSERT_TRUE(kitchen->btnMake->isEnabled());
    service.lag = 1;
    tap(kitchen->btnMake);
    // The choice changes while the request is on its way. The dinner of the request must be
    // cooked, and the new choice must stay selected.
    kitchen->toggleDinner[2]->setValue(true); // the reply belongs to the earlier choice
    run(1.5);
    service.lag = 0;
    EXPECT_EQ(service.last<_PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE>()->nFoodID, 2);
    EXPECT_EQ(said(), "Dinner is ready.");
    // Dinner 2 is stored at index 1, that is, nFoodID - 1, with its 4 servings.
    EXPECT_EQ(manor().dishes, (std::array{0, 4, 0, 0, 0, 0, 0, 0, 0}));
    // The recipe takes 3 rice cakes, 8 - 3 = 5, and 3 ginseng roots.
    EXPECT_EQ(GetItemData_ItemCount(user(), riceCake), 5);
    EXPECT_EQ(countOf(ginseng), roots - 3);
    // The dinner costs 60 points: 1000 - 60 = 940.
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 940);
    EXPECT_EQ(kitchen->selectedDinner, 2);

    auto pantry = openManor(4)->_foodstorage;
    EXPECT_FALSE(pantry->btnDinner->isEnabled()) << "no porridge of the lowest grade";
    tap(pantry->toggle[1]);
    EXPECT_EQ(pantry->labelFoodCount[1]->text(), "4");
    // Some time has passed since cooking, so the 180 minutes already show as 179.
    EXPECT_EQ(pantry->labelFoodInfo[1]->text(), "179 min");
    // Taken from the client for the player and from the service for Mei, before either has eaten.
    const float before = health(user()), ofMei = health(mei.record);
    tap(pantry->btnDinner);
    run(1);
    EXPECT_NEAR(health(user()), before + 300, 1) << "small bonus for the character level";
    EXPECT_EQ(pantry->labelFoodCount[1]->text(), "3");
    EXPECT_FALSE(pantry->btnDinner->isEnabled()) << "effect is still active";
    const _PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT eat{.nFoodID = 2};
    // Mei may eat although the player's effect is active, since effects belong to each player. Her
    // second request fails because she now has the effect herself.
    EXPECT_GT(client.ask<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT>(eat)->nReturnCode, 0);
    EXPECT_EQ(health(mei.record), ofMei + 300);
    EXPECT_LT(client.ask<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT>(eat)->nReturnCode, 0);

    // While a dinner has its effect, only a better one can be eaten.
    manor().dishes = {1, 3, 1};
    // The dinners written above were not cooked, so they have no useful end of their own. They
    // take that of dinner 2, or they could count as expired.
    manor().dishesEnd.fill(manor().dishesEnd[1]);
    pantry = openManor(4)->_foodstorage;
    tap(pantry->toggle[0]);
    EXPECT_EQ(pantry->labelFoodCount[0]->text(), "1");
    EXPECT_FALSE(pantry->btnDinner->isEnabled());
    // The button is disabled, so this request goes past the window to show that the service
    // refuses too, and that a refusal uses up no serving.
    EXPECT_LT(client.ask<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT>(_PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT{.nFoodID = 1})
                  ->nReturnCode,
              0);
    EXPECT_EQ(manor().dishes[0], 1);
    tap(pantry->toggle[2]);
    EXPECT_TRUE(pantry->btnDinner->isEnabled());
    // Back to dinner 2, so that the same choice that was refused under its effect can be checked
    // once the effect ends.
    tap(pantry->toggle[1]);

    // The effect ends, and leftover food expires.
    service.setNow(service.now() + TimeSpan::minutes(46));
    run(2);
    EXPECT_EQ(health(player.record), before);
    EXPECT_TRUE(pantry->btnDinner->isEnabled()) << "effect has ended";
    // Exactly the end time, which shows that food is gone at that moment and not only after it.
    service.setNow(manor().dishesEnd[1]);
    run(2);
    EXPECT_EQ(manor().dishes[1], 0);
}

TEST_F(ManorKitchenTest, UsesIngredientsFromAllUnlockedStacks)
{
    constexpr int32_t riceCake = 22, bristles = 4001;
    // Puts each stack into an empty slot of its own, so that five single rice cakes stay five
    // stacks.
    const auto put = [&](int32_t count, bool isLocked) {
        auto& record = player.record;
        record.ItemData[EmptyInvenSlot(record)] = {
            .nSerial = ++record.nSerial, .nItemID = riceCake, .nCount = count, .nLock = isLocked};
    };
    put(9, true);
    for (int i = 0; i < 5; ++i) put(1, false);
    player.give(bristles, 5);
    know();
    const auto kitchen = openManor(3)->_foodmake;
    // The window counts the 5 loose cakes and leaves out the 9 locked ones; the recipe needs 2.
    EXPECT_EQ(kitchen->slotMake[1]->labelCount->text(), "[6BDF55]5[-]/2");
    tap(kitchen->btnMake);
    run(1);
    EXPECT_EQ(manor().dishes[0], 4);
    // Two loose cakes from different stacks were used: 9 locked and 5 - 2 = 3 loose ones are left.
    EXPECT_EQ(countOf(riceCake), 9 + 3);
    EXPECT_EQ(GetItemData_ItemCount(user(), riceCake), 9 + 3);

    const auto brewer = openManor(5)->_potion;
    tap(brewer->btnMax);
    // A potion takes one rice cake and one bristles. With 3 loose cakes and 5 bristles, 3 potions
    // are possible.
    EXPECT_EQ(brewer->labelCount->text(), "3");
    tap(brewer->btnMake);
    run(1);
    EXPECT_EQ(countOf(riceCake), 9);
    EXPECT_EQ(GetItemData_ItemCount(user(), riceCake), 9);
    EXPECT_EQ(GetItemData_ItemCount(user(), bristles), 2);
    // The 9 locked cakes remain, but they don't count as ingredients.
    EXPECT_FALSE(brewer->btnMake->isEnabled());
}

TEST_F(ManorKitchenTest, RecipeWithTwoEqualIngredientsNeedsBoth)
{
    constexpr int32_t riceCake = 22, needed = 3;
    auto& dish =
        const_cast<_TABLE_AGIT_FOOD&>(*service.tables.mTableAgitFood.Find(1)); // 2 of the first, 1 of the second
    // Both ingredients are now rice cakes, so a dinner needs 2 + 1 = 3 of them. Checking each
    // ingredient alone would wrongly accept 2.
    dish.dwConSumeItem02 = dish.dwConSumeItem01;
    // The third cake first joins the same stack, and in the second round lies in a stack of its
    // own.
    for (const bool isSpread : {false, true}) {
        int32_t serial = mei.give(riceCake, needed - 1).nSerial;
        const auto cook = [&] {
            // Both materials name the first stack. In the second round the service must therefore
            // find the remaining cake in another stack by itself.
            const _PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE request{
                .nFoodID = 1, .nMaterial01 = serial, .nMaterial02 = serial};
            return client.ask<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE>(request)->nReturnCode;
        };
        EXPECT_EQ(cook(), ErrorCode::ERROR_NEED_ITEM);
        // A refused request must not have taken part of the ingredients.
        EXPECT_EQ(GetItemData_ItemCount(mei.record, riceCake), needed - 1);
        if (isSpread)
            mei.record.ItemData[EmptyInvenSlot(mei.record)] = {
                .nSerial = ++mei.record.nSerial, .nItemID = riceCake, .nCount = 1};
        else
            mei.give(riceCake, 1);
        EXPECT_EQ(cook(), 1);
        // All 3 are used, which also lets the second round start with no cakes.
        EXPECT_EQ(GetItemData_ItemCount(mei.record, riceCake), 0);
    }
}

TEST_F(ManorKitchenTest, BrewsPotionsFromBagAndGuildStorage)
{
    constexpr int32_t riceCake = 22, bristles = 4001, tea = 10002, herbs = 5403, wine = 5401, strongWine = 5411;
    player.give(riceCake, 3);
    player.give(bristles, 5);
    server::GuildStorage& storage = server::GuildStorage::of(service, guild());
    storage.add(player, herbs, 10, {});
    storage.add(player, wine, 7, {});
    know();
    const int32_t teas = countOf(tea);
    auto brewer = openManor(5)->_potion;
    // Taps the button and returns the amount shown afterwards.
    const auto amounts = [&](const Ref<Button>& button) {
        tap(button);
        return brewer->labelCount->text();
    };
    EXPECT_EQ(brewer->labelCount->text(), "1");
    // The amount stays at 1, the least that can be brewed while there are ingredients.
    EXPECT_EQ(amounts(brewer->btnMinus), "1");
    EXPECT_EQ(amounts(brewer->btnPlus), "2");
    // The limit is the 3 rice cakes, although there are 5 bristles. The cost of 6 below is 2 for
    // each potion.
    EXPECT_EQ(amounts(brewer->btnMax), "3");
    EXPECT_EQ(brewer->labelCost->text(), "6");
    tap(brewer->btnMake);
    run(1);
    EXPECT_EQ(countOf(tea), teas + 3);
    EXPECT_EQ(GetItemData_ItemCount(user(), tea), teas + 3);
    EXPECT_EQ(GetItemData_ItemCount(user(), riceCake), 0);
    EXPECT_EQ(GetItemData_ItemCount(user(), bristles), 2);
    EXPECT_EQ(brewer->labelCount->text(), "0") << "no ingredients left";
    EXPECT_FALSE(brewer->btnMake->isEnabled());

    // The first time, the storage must be requested.
    service.lag = 1;
    tap(brewer->toggle[1]);
    run(2.5);
    EXPECT_EQ(brewer->slotMake[1]->labelCount->text(), "[6BDF55]10[-]/3");
    // A potion takes 3 herbs and 1 wine. Ten herbs allow 10 / 3 = 3 potions, and 7 wine would
    // allow more.
    EXPECT_EQ(amounts(brewer->btnMax), "3");
    tap(brewer->btnMake);
    brewer->toggle[0]->setValue(true); // the reply belongs to the earlier choice
    run(1.5);
    service.lag = 0;
    EXPECT_EQ(said(), "The potion is in the guild's storage.");
    ASSERT_TRUE(InterGuildStorage::Storage());
    std::map<int32_t, int32_t> left;
    // Skips empty places. A second stack of the same item would replace the first in the map, so
    // this relies on one stack for each item.
    for (const auto& stack : InterGuildStorage::Storage()->ItemData)
        if (stack.nItemID) left[stack.nItemID] = stack.nCount;
    // Three potions used 9 herbs and 3 wine, which leaves 10 - 9 = 1 and 7 - 3 = 4. The potions
    // themselves went into the storage, not the bag.
    EXPECT_EQ(left, (std::map<int32_t, int32_t>{{herbs, 1}, {wine, 4}, {strongWine, 3}}));
    EXPECT_EQ(storage.log.back().getstring, 969);
    EXPECT_EQ(brewer->selectedToggle, 0);

    // Another member has added items to the storage.
    storage.add(player, herbs, 5, {});
    // Going to another tab and back makes the window show the storage again, now with 1 + 5 = 6
    // herbs.
    openManor(0);
    brewer = openManor(5)->_potion;
    tap(brewer->toggle[1]);
    run(1);
    EXPECT_EQ(brewer->slotMake[1]->labelCount->text(), "[6BDF55]6[-]/3");
    storage.items.clear(); // another member takes everything
    // The client doesn't know yet that the storage is empty, so the button still works and the
    // service has to refuse. The client must then correct its counts, which disables the button.
    tap(brewer->btnMake);
    run(1);
    MessageBox::Clear();
    run(0.5);
    EXPECT_FALSE(brewer->btnMake->isEnabled());
    tap(brewer->toggle[0]);

    player.give(riceCake, 1);
    know();
    // Fills the client's bag so that a new potion finds neither an empty place nor a stack to
    // join. The service's bag stays as it was, so the refusal below comes from the client itself.
    for (int32_t serial = 1'000'000; _ITEM_DATA & place : user().ItemData)
        if (place.nSerial == 0 || place.nItemID == tea) // stacks that could take the new potion
            place = {.nSerial = ++serial, .nItemID = 1102, .nCount = 1};
    // The bag was changed without a packet, so the window must be told to count again.
    brewer->UpdatePotion();
    tap(brewer->btnMake);
    EXPECT_EQ(said(), "Your bag is full.");
}

TEST_F(ManorKitchenTest, KeepsSelectedRecipeAfterBrewing)
{
    constexpr int32_t ginsengRoot = 2;
    // Set in the service before know(), so the window already opens with this keeper.
    manor().keepers[2] = 3002;
    for (const int32_t ingredient : {22, 4001, 4003}) player.give(ingredient, 5);
    know();
    const auto brewer = openManor(5)->_potion;
    for (const auto& recipe : brewer->table->object()->getAllBelow<UIManorPotionItem>())
        if (recipe->potionId == ginsengRoot) tap(recipe->btnSelf);
    const int32_t before = countOf(11002);
    // Brews twice without choosing the recipe again. If the window fell back to another recipe
    // after the first reply, the second count would not rise.
    for (const int32_t brewed : {1, 2}) {
        tap(brewer->btnMake);
        run(1);
        EXPECT_EQ(countOf(11002), before + brewed);
    }
}

TEST_F(ManorKitchenTest, BellAndFireplaceStrengthenMembers)
{
    // Tells whether a record holds the aura, for the client's copy as well as the service's.
    const auto auraOf = [](const _USER_DATA& record, int32_t aura) {
        return std::ranges::find(record.AuraData, aura, &_AURA_DATA::nAuraID) != record.AuraData.end();
    };
    EXPECT_TRUE(auraOf(user(), 111)) << "a new manor has a bell";
    EXPECT_TRUE(auraOf(mei.record, 111));
    for (server::Player* each : {&player, &mei}) each->heal();

    Pilot::goTo(manorZone);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    // The player travels through the game, while Mei's client has to request the zone and then
    // join it by packets.
    client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = manorZone});
    client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = manorZone});
    const auto stove = inScene("agit_fire"), place = inScene("agit_symbol");
    // The bell is added to its place as a child after arrival, so the test waits for it.
    ASSERT_TRUE(waitFor([&] { return place->childCount() == 1; })) << "bell is missing in the scene";
    EXPECT_FALSE(stove->isActive());
    for (const auto& solid : {stove, place}) {
        const Vec3 middle = solid->position();
        // The nearest walkable point must be more than 0.5 away from the middle of the object,
        // measured on the ground. If it were closer, the object would not block the way.
        const auto beside = Navigation::nearest(middle, 5);
        ASSERT_TRUE(beside);
        EXPECT_GT(std::hypot(beside->x - middle.x, beside->z - middle.z), 0.5f)
            << "character can walk into " << solid->name;
    }
    // Forgets packets from before, so that heard() can't return one that an earlier step caused.
    client.received.clear();

    auto bell = openManor(6)->_symbol;
    EXPECT_EQ(bell->labelGuildPoint[1]->text(), "4,000");
    EXPECT_TRUE(bell->labelManor->object()->isActive());
    // The price is met, but the manor's level is too low. After the change to level 2 below, the
    // open window must allow the upgrade.
    EXPECT_FALSE(bell->btnLevelup->isEnabled());
    manor().level = 2;
    server::showManor(service, manor());
    run(1);
    const float before = health(user()), ofMei = health(mei.record);
    tap(bell->btnLevelup);
    run(2);
    EXPECT_EQ(bell->labelLevel[0]->text(), "Guardian bell, level 2");
    // The upgrade costs the guild 4000 gold, 50000 - 4000 = 46000, and 300 points, 1000 - 300 =
    // 700.
    EXPECT_EQ(user().MunpaData.nGold, 46000);
    EXPECT_EQ(guild().points, 700);
    EXPECT_NEAR(health(user()), before + 200, 1) << "small bonus for the character level";
    EXPECT_EQ(health(mei.record), ofMei + 200);
    EXPECT_EQ(heard<_PACKET_BROADCAST_MUNPA_AGIT_SYMBOL>().nLevel, 2);
    EXPECT_EQ(heard<_PACKET_SEND_ABILITY_UPDATE>().fAbility[+eABILITY::HEALTH_POINT], ofMei + 200);

    user().AgitData.nVisitor_Now = 1; // outdated: Mei arrived while the window was open
    // Opening the tab must fetch the number of visitors again, because the client's number is out
    // of date.
    tap(window<InterManor>(NGType::Manor)->uiManor->toggleTab[7]);
    run(1);
    const auto fire = window<InterManor>(NGType::Manor)->uiManor->_file;
    EXPECT_EQ(fire->labelMember->text(), "Visitors: 2");
    tap(fire->toggleTime[2]);
    EXPECT_EQ(fire->labelCost->text(), "120");
    tap(fire->btnFire);
    run(2);
    EXPECT_EQ(fire->labelRemainTime->text().substr(0, 7), "119 min") << "includes full hours";
    EXPECT_FALSE(fire->btnFire->isEnabled());
    EXPECT_TRUE(stove->isActive());
    EXPECT_EQ(heard<_PACKET_BROADCAST_MUNPA_AGIT_FIRE>().nOnOff, 1);
    EXPECT_TRUE(auraOf(user(), 122)) << "bonus for two visitors";
    // The fire adds to the bell: 200 + 120 = 320 for two visitors.
    EXPECT_EQ(health(mei.record), ofMei + 320);
    // A second fire is refused while the first one burns, also for a request that doesn't come
    // from the window.
    EXPECT_LT(client.ask<_PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE>(_PACKET_REQUEST_MUNPA_AGIT_FIREPLACE{.nFireID = 1})
                  ->nReturnCode,
              0);

    // Exactly the end time, when the fire must already be out. The bell's 200 stay.
    service.setNow(manor().fireEnds);
    run(3);
    EXPECT_FALSE(stove->isActive());
    EXPECT_EQ(heard<_PACKET_BROADCAST_MUNPA_AGIT_FIRE>().nOnOff, 0);
    EXPECT_EQ(health(mei.record), ofMei + 200);
    EXPECT_FALSE(auraOf(user(), 122));

    // Mei lights the fire, and the open window shows this.
    const float alone = health(user());
    client.ask<_PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE>(_PACKET_REQUEST_MUNPA_AGIT_FIREPLACE{.nFireID = 1});
    run(2);
    EXPECT_TRUE(stove->isActive());
    EXPECT_TRUE(fire->labelRemainTime->object()->isActive());
    EXPECT_EQ(health(user()), alone + 120);

    // The player lights the fire alone, and Mei comes later.
    service.setNow(manor().fireEnds);
    run(3);
    // Takes Mei out of the manor by her record alone, so that one visitor is left. The bonus is
    // then 60 instead of 120.
    mei.record.Pos.nZone = 101;
    tap(fire->btnFire);
    run(2);
    EXPECT_EQ(health(user()), alone + 60);
    mei.record.Pos.nZone = manorZone;
    run(2);
    EXPECT_EQ(health(user()), alone + 120) << "bonus grows with the visitors";

    // A player who leaves the guild loses the effects.
    server::leaveGuild(service, guild(), mei.record.dwPlayerID);
    run(2);
    EXPECT_FALSE(auraOf(mei.record, 112));
    // At level 3 the bell has no next level, so the window shows a price of 0, no next aura and no
    // usable button.
    manor().bell = 3;
    server::showManor(service, manor());
    bell = openManor(6)->_symbol;
    EXPECT_EQ(bell->labelGuildPoint[0]->text(), "0");
    EXPECT_FALSE(bell->labelAuraNext[0]->object()->isActive());
    EXPECT_FALSE(bell->btnLevelup->isEnabled());
}

TEST_F(ManorKitchenTest, ShowsHiredKeepersInManor)
{
    manor().keepers = {1001, 2003, 3001};
    Pilot::goTo(manorZone);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    // The zone shows keeper 2003 as NPC 2042, and after the change below keeper 2002 as NPC 2032.
    EXPECT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(2042)); }));
    // Changed without showManor, so the zone itself must notice it while the player is there.
    manor().keepers[1] = 2002;
    EXPECT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(2032)); }));
    // Checked after the new keeper has appeared, because the old one has to be replaced and not
    // joined.
    EXPECT_FALSE(entities->GetEntityFromNPC_ID(2042));
}
