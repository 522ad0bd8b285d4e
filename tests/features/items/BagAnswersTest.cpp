/*
 * Sends a player's inventory requests to a game service within the test and compares the replies
 * with her record. Items are put straight into her bag, while equipping, using, storing and buying
 * go through packets, which name an item by its serial. Packets that arrive besides the direct
 * reply are read from the client's list, so some tests clear that list before they count. Time
 * passes only when a test moves it, either by setting the service's clock or by advancing the
 * frame time.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Items.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"

namespace server
{
namespace
{
/// Fixture with Gao, a female sabre fighter, for requests about her inventory.
class BagAnswersTest : public testing::Test
{
protected:
    // The order of these members matters. The service needs the folder's path, the client needs
    // the service, and Gao enters through the client. Destruction runs in reverse, so the folder
    // outlasts the service that works in it.
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient client{service};
    Player& gao = client.enter("Gao");
    const _USER_DATA& record = gao.record;

    int32_t give(int32_t item, int32_t count = 1) { return gao.give(item, count).nSerial; }
    // The cast drops any fraction, so the tests compare whole points.
    int32_t power() const { return static_cast<int32_t>(record.fAbility[+eABILITY::BATTLE_POWER]); }
    template <class Reply, class Request> Held<Reply> ask(const Request& request) { return client.ask<Reply>(request); }
    // Returns how many items the stack still holds: 0 if it was used up, -1 if the request was
    // refused. A pack that first asks for a choice succeeds with an unchanged count.
    int32_t use(int32_t serial, int32_t count = 1)
    {
        const auto reply =
            ask<_PACKET_RESPONSE_ITEM_USE>(_PACKET_REQUEST_ITEM_USE{.nItemSerial = serial, .nCount = count});
        return reply->nReturnCode > 0 ? reply->ItemData.nCount : -1;
    }
};
} // namespace

TEST_F(BagAnswersTest, EquipmentRaisesAbilities)
{
    const int32_t before = power();
    const int32_t robe = give(2901), sabre = give(1203);
    // The request names no slot, so the default one applies. The refusal must leave the robe in
    // the bag, because the next request equips it by the same serial.
    EXPECT_EQ(ask<_PACKET_RESPONSE_COSTUME_EQUIP>(_PACKET_REQUEST_COSTUME_EQUIP{.nSerial = robe})->nReturnCode,
              ErrorCode::ERROR_CONDITION)
        << "a robe does not fit the slot for hats";
    ask<_PACKET_RESPONSE_COSTUME_EQUIP>(
        _PACKET_REQUEST_COSTUME_EQUIP{.nSerial = robe, .eCostumeSlot = eCOSTUMESLOT::COSTUMESLOT_ARMOR});
    EXPECT_EQ(gao.creature().EquipCostume[1].nItemID, 2901);
    EXPECT_GT(power(), before);

    // Level, stones and set bonuses count, too.
    ask<_PACKET_RESPONSE_ITEM_EQUIP>(_PACKET_REQUEST_ITEM_EQUIP{.nSerial = sabre});
    // The power is read after equipping the sabre but before the stone exists, so the difference
    // below is due to the stone alone.
    const int32_t plain = power(), stone = give(6101);
    const auto in = ask<_PACKET_RESPONSE_STONE_SLOT_IN>(
        _PACKET_REQUEST_STONE_SLOT_IN{.nStoneSerial = stone, .nItemSerial = sabre, .nSlot = 1});
    EXPECT_EQ(in->ItemData.StoneData[1].nItemID, 6101);
    // The reply still names the serial of the stone, now with a count of 0.
    EXPECT_EQ(std::pair(in->StoneData.nSerial, in->StoneData.nCount), std::pair(stone, 0));
    EXPECT_EQ(power(), plain + 21) << "20 from the stone, 1 from its level";
    // Declarators are evaluated from left to right: the boots are already in the bag when the
    // power is read, but not worn yet.
    const int32_t boots = give(2103), alone = power();
    ask<_PACKET_RESPONSE_ITEM_EQUIP>(
        _PACKET_REQUEST_ITEM_EQUIP{.nSerial = boots, .eEquipSlot = eEQUIPSLOT::EQUIPSLOT_BOOTS});
    EXPECT_GT(power(), alone + 82 + 30) << "includes the bonus for two pieces of a set";

    // Removing the stone costs rubies.
    const _PACKET_REQUEST_STONE_SLOT_OUT takeOut{.nStoneSlot = 1, .nItemSerial = sabre};
    // One ruby less than the price. The refusal must leave the stone in its slot, since the same
    // request is repeated with 5 rubies and has to return it.
    gao.point(ePOINT::RUBY) = 4;
    EXPECT_EQ(ask<_PACKET_RESPONSE_STONE_SLOT_OUT>(takeOut)->nReturnCode, ErrorCode::ERROR_NEED_RUBY);
    gao.point(ePOINT::RUBY) = 5;
    EXPECT_EQ(ask<_PACKET_RESPONSE_STONE_SLOT_OUT>(takeOut)->StoneData.nItemID, 6101);
    EXPECT_EQ(gao.point(ePOINT::RUBY), 0);

    const auto other = client.web("loadotherplayer", {{"playerid", record.dwPlayerID}});
    EXPECT_EQ(other["nickname"].toText(), "Gao");
    // Robe, sabre and boots are worn by now.
    EXPECT_GE(other["items"].items().size(), 3);
}

TEST_F(BagAnswersTest, TemporaryItemsExpire)
{
    constexpr int32_t lantern = 6601;
    const int32_t before = power(), serial = give(lantern);
    const auto place = eEQUIPSLOT::EQUIPSLOT_PREMIUM;
    const _PACKET_REQUEST_ITEM_EQUIP putOn{.nSerial = serial, .eEquipSlot = place};
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_EQUIP>(putOn)->nReturnCode, 1);
    EXPECT_GT(power(), before);
    const int32_t withLantern = power();
    const int32_t costume = give(2901), tassel = give(6202);
    ask<_PACKET_RESPONSE_COSTUME_EQUIP>(
        _PACKET_REQUEST_COSTUME_EQUIP{.nSerial = costume, .eCostumeSlot = eCOSTUMESLOT::COSTUMESLOT_ARMOR});
    // Includes the lantern and the costume, but not yet the tassel.
    const int32_t bare = power();
    ask<_PACKET_RESPONSE_STONE_SLOT_IN>(
        _PACKET_REQUEST_STONE_SLOT_IN{.nStoneSerial = tassel, .nItemSerial = costume, .nSlot = 1});
    EXPECT_GT(power(), bare);
    // Both the lantern and the tassel have run out after this step. The list is cleared so that
    // the count below covers just the two updates.
    service.setNow(service.now() + TimeSpan::days(7));
    client.received.clear();
    service.update();
    // Only the costume's share may remain. If the power was 100, and lantern, costume and tassel
    // add 10, 20 and 5, then withLantern is 110 and bare is 130. After the expiry 120 is left, and
    // 120 - 100 equals 130 - 110.
    EXPECT_EQ(power() - before, bare - withLantern);
    service.update();
    EXPECT_EQ(client.all<_PACKET_SEND_ABILITY_UPDATE>().size(), 1) << "sent once";
    // The expired lantern still occupies its slot and can be taken off. The request that worked at
    // the start is then refused.
    ask<_PACKET_RESPONSE_ITEM_UNEQUIP>(_PACKET_REQUEST_ITEM_UNEQUIP{.nSerial = serial, .eEquipSlot = place});
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_EQUIP>(putOn)->nReturnCode, ErrorCode::ERROR_CONDITION);
}

TEST_F(BagAnswersTest, ChangingEquipmentKeepsTheDamageTaken)
{
    Time::setFrameStep(0.1);
    constexpr int32_t armor = 2003, tea = 10002, restores = 250;
    const int32_t serial = give(armor), teas = give(tea, 3);
    int32_t& health = gao.point(ePOINT::HP);
    const auto most = [&] { return static_cast<int32_t>(record.fAbility[+eABILITY::HEALTH_POINT]); };
    const auto place = eEQUIPSLOT::EQUIPSLOT_ARMOR;
    const auto putOn = [&] {
        ask<_PACKET_RESPONSE_ITEM_EQUIP>(_PACKET_REQUEST_ITEM_EQUIP{.nSerial = serial, .eEquipSlot = place});
    };
    const auto takeOff = [&] {
        ask<_PACKET_RESPONSE_ITEM_UNEQUIP>(_PACKET_REQUEST_ITEM_UNEQUIP{.nSerial = serial, .eEquipSlot = place});
    };
    const auto drink = [&] { ask<_PACKET_RESPONSE_DRINK_POTION>(_PACKET_REQUEST_DRINK_POTION{.nPotionSerial = teas}); };
    // Points into the live record. Armor worn from the start has to come off first, or the lowest
    // maximum would be measured with it.
    const auto* const worn = &record.DeckData[0].nEquipItem[+place];
    if (*worn) ask<_PACKET_RESPONSE_ITEM_UNEQUIP>(_PACKET_REQUEST_ITEM_UNEQUIP{.nSerial = *worn, .eEquipSlot = place});
    gao.heal();
    const int32_t least = most();
    putOn();
    // The health that the armor adds. Further down, half of it serves as current health, which is
    // less than the armor's share, so that taking the armor off hits the lower limit.
    const int32_t more = most() - least;
    ASSERT_GT(more, 200);
    EXPECT_EQ(health, most());

    // Changing equipment right after a potion.
    takeOff();
    // If the armor adds 300, health is 20 + 250 = 270 without it and 570 with it. Repeating the
    // change shows that no health is gained or lost per round.
    health = 20;
    drink();
    for (int i = 0; i < 3; ++i) {
        putOn();
        EXPECT_EQ(health, 20 + restores + more);
        takeOff();
        EXPECT_EQ(health, 20 + restores);
    }

    // Removing equipment leaves at least 1 health point, and equipping it again restores the previous health.
    putOn();
    // If the armor adds 300, health is 150 here. Taking the armor off would give -150, which is
    // raised to 1. The difference of 151 has to be remembered, or each round would heal the
    // player.
    health = more / 2;
    for (int i = 0; i < 3; ++i) {
        takeOff();
        EXPECT_EQ(health, 1);
        putOn();
        EXPECT_EQ(health, more / 2);
    }
    takeOff();
    Time::advance(15); // ends the potion's cooldown
    drink();
    // A recalculation without a change of equipment must not drop the remembered difference. With
    // the numbers above, health is 1 + 250 = 251 now, and 251 + 300 - 151 = 400 with the armor.
    gao.updateAbilities();
    EXPECT_EQ(health, 1 + restores);
    putOn();
    EXPECT_EQ(health, more / 2 + restores);

    // The minimum of 1 does not apply to a dead player, whom a change of equipment would otherwise
    // revive.
    health = 0;
    takeOff();
    EXPECT_EQ(health, 0);
}

TEST_F(BagAnswersTest, SplitsItemsIntoStacksAndRejectsOverflow)
{
    constexpr int32_t broth = 5202, most = 99;
    // Lists the counts in the order of the bag, so the comparisons also check that full stacks
    // come before the partial one.
    const auto stacks = [&] {
        std::vector<int32_t> counts;
        for (const _ITEM_DATA& item : record.ItemData)
            if (item.nItemID == broth) counts.push_back(item.nCount);
        return counts;
    };
    give(broth, 2 * most + 5);
    EXPECT_EQ(stacks(), (std::vector{most, most, 5}));
    // Tops up the stack of 5 instead of taking another slot.
    give(broth, 10);
    EXPECT_EQ(stacks(), (std::vector{most, most, 15}));
    const int32_t room = EmptyInvenSlotCount(record);
    // One item more than the empty slots can hold. The 84 free places in the stack of 15 do not
    // prevent the refusal, and nothing may be added in part.
    EXPECT_THROW(give(broth, room * most + 1), Refusal);
    EXPECT_EQ(EmptyInvenSlotCount(record), room);
}

TEST_F(BagAnswersTest, OpensPacksAndChecksChoices)
{
    const int32_t bundles = give(6301, 2), chest = give(6302), gift = give(6303);
    const int32_t gold = gao.point(ePOINT::GOLD);
    EXPECT_EQ(use(bundles, 2), 0);
    // Two packs opened with one request are reported in one packet, which holds the sum of their
    // contents.
    const auto found = client.all<_PACKET_BROADCAST_ITEM_PACK_RESULT>();
    ASSERT_EQ(found.size(), 1);
    EXPECT_EQ(found[0]->nPoint[+ePOINT::GOLD], 200);
    EXPECT_EQ(gao.point(ePOINT::GOLD), gold + 200);
    EXPECT_EQ(GetItemData_ItemCount(record, 4005), 2);
    EXPECT_EQ(use(gift), 0);

    // The chest is used up only by a valid choice of two of its five items.
    EXPECT_EQ(use(chest), 1);
    // Using the chest just sends the list of choices. Its class ID has to be returned with the
    // request.
    const auto choice = client.all<_PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST>();
    ASSERT_EQ(choice.size(), 1);
    _PACKET_REQUEST_ITEM_PACK_CHOICE chosen{.nPackSerial = chest, .nPackClass2ID = choice[0]->nPackClass2ID};
    // The number of items is right, but the same item twice is not a valid choice.
    chosen.nChoiceList = {5202, 5202};
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_PACK_CHOICE>(chosen)->nReturnCode, ErrorCode::ERROR_CONDITION);
    chosen.nChoiceList = {5202, 2302};
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_PACK_CHOICE>(chosen)->PackItemData.nCount, 0);
    // A total of 3 also shows that the rejected choice handed out nothing.
    EXPECT_EQ(GetItemData_ItemCount(record, 5202), 3);
    EXPECT_FALSE(GetItemData(record, chest));
}

TEST_F(BagAnswersTest, StoresItemsAndSellsBagSlots)
{
    const int32_t tea = give(5202, 10);
    const auto in =
        ask<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN>(_PACKET_REQUEST_ITEM_STORAGE_SLOT_IN{.nSerial = tea, .nCount = 4});
    EXPECT_EQ(GetItemData(in->ItemData, tea)->nCount, 6);
    EXPECT_EQ(in->StorageData[0].nCount, 4);
    // The 6 items left in the bag keep the serial, so the stored part needs one of its own. Taken
    // out again, it merges into the old stack.
    EXPECT_NE(in->StorageData[0].nSerial, tea);
    const auto out = ask<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT>(
        _PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT{.nSerial = in->StorageData[0].nSerial, .nCount = 4});
    EXPECT_EQ(GetItemData(out->ItemData, tea)->nCount, 10);
    EXPECT_EQ(out->StorageData[0].nSerial, 0);

    const int32_t stone = give(8701);
    gao.item(stone).nPropertyRate = EchoStone::on;
    // A whole item keeps its serial in the storage, unlike part of a stack, so the same serial
    // takes it out again.
    ask<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN>(_PACKET_REQUEST_ITEM_STORAGE_SLOT_IN{.nSerial = stone, .nCount = 1});
    ask<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT>(_PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT{.nSerial = stone, .nCount = 1});
    EXPECT_FALSE(EchoStone::gathers(gao.item(stone))) << "another one may gather now";

    gao.point(ePOINT::GOLD) = 600;
    const auto bought = ask<_PACKET_RESPONSE_BUY_ITEM>(_PACKET_REQUEST_BUY_ITEM{.nShopID = 11001, .nCount = 1});
    // The purchase costs 500 of the 600 gold. The remaining 100 are too few for the next one.
    EXPECT_EQ(std::pair(bought->nBuySlot[0], bought->nGold), std::pair(85, 100));
    EXPECT_EQ(ask<_PACKET_RESPONSE_BUY_ITEM>(_PACKET_REQUEST_BUY_ITEM{.nShopID = 11002, .nCount = 1})->nReturnCode,
              ErrorCode::ERROR_NEED_GOLD);
}

TEST_F(BagAnswersTest, RewardWithEmptySlotsReportsLuckyCoins)
{
    constexpr int32_t luckyCoin = 82;
    // Must exist before the coins are added, because it reports what was gained since then.
    const Gains gains(gao);
    gao.point(ePOINT::LUCKYCOIN) += 3;
    gains.tell(_REWARD_DATA().ItemData);
    const _ITEM_DATA& coins = client.all<_PACKET_BROADCAST_PLAYER_REWARD>().at(0)->RewardData.ItemData[0];
    EXPECT_EQ(std::pair(coins.nItemID, coins.nCount), std::pair(luckyCoin, 3));
}

TEST_F(BagAnswersTest, InvulnerabilityHasACooldown)
{
    constexpr int32_t bellPowder = 5201, broth = 5202, invulnerable = 11, strong = 12;
    // The aura must be running when this is called.
    const auto secondsLeft = [&](int32_t aura) {
        const auto running = std::ranges::find(record.AuraData, aura, &_AURA_DATA::nAuraID);
        return (GetDateTime(running->DateTime) - service.now()).totalSeconds();
    };
    Time::setFrameStep(0.1);
    const int32_t powders = give(bellPowder, 8);
    EXPECT_EQ(use(powders), 7);
    EXPECT_NEAR(secondsLeft(invulnerable), 15, 2);
    // The steps add up: 1 second is within the effect, 17 seconds is after its end, and 57 seconds
    // is just before the end of the cooldown. The 5 seconds after the loop lead to 62.
    for (const double seconds : {1, 16, 40}) { // the cooldown is one minute
        Time::advance(seconds);
        use(powders);
        EXPECT_EQ(GetItemData(record, powders)->nCount, 7) << seconds;
    }
    Time::advance(5);
    EXPECT_EQ(use(powders), 6);

    // Other effects add up to their limit. Items beyond it are not used up.
    const int32_t broths = give(broth, 9);
    for (int i = 0; i < 9; ++i) use(broths);
    EXPECT_GT(secondsLeft(strong), 5000);
    EXPECT_LE(secondsLeft(strong), 7200);
    // At most 4 of the 9 were used up, and together they last more than 5000 seconds.
    EXPECT_GE(GetItemData(record, broths)->nCount, 5);
}

TEST_F(BagAnswersTest, UsedItemsChangePowerAndGender)
{
    const int32_t before = power(), broth = give(5202, 2);
    EXPECT_EQ(use(broth), 1);
    EXPECT_EQ(power(), before + 40);
    EXPECT_EQ(use(give(6502)), 0);
    EXPECT_EQ(record.eGender, eGENDER::GENDER_MALE);
}

TEST_F(BagAnswersTest, SendsTheWholeBagForLargeRewards)
{
    const std::vector<Reward> sabres(12, {.item = 1203, .count = 1});
    for (const bool asReply : {false, true}) {
        client.received.clear();
        // The cast to void gives both branches the same type.
        asReply ? void(handOver(gao, sabres)) : payOut(gao, sabres);
        const auto bags = client.all<_PACKET_SEND_INVENTORY_INFO>();
        ASSERT_EQ(bags.size(), 1);
        // The sabres of the first round are still in the bag during the second.
        EXPECT_EQ(std::ranges::count(bags[0]->ItemData, 1203, &_ITEM_DATA::nItemID), asReply ? 24 : 12);
    }
}
} // namespace server
