/*
 * Sends smithy requests to a real game service through a plain client and checks the replies
 * against the server's record. The fixture enters a character and fills the bag with materials.
 * Tests read the record through a constant reference and prepare special cases by changing the
 * player directly. Wherever chance decides, forcedRoll fixes the outcome before the request. An
 * item that was used up is reported under its old serial with count 0.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "local/SampleGame.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/Items.h"
#include "player/UserItems.h"

namespace server
{
namespace
{
/// Fixture with a character who has a sabre and materials for the smithy.
class SmithyAnswersTest : public testing::Test
{
protected:
    // The order of these members matters: the service uses the folder, the client uses the
    // service, and the player comes from the client. They are destroyed in reverse.
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient client{service};
    Player& han = client.enter("Han");
    const _USER_DATA& record = han.record;
    const int32_t sabre = record.DeckData[0].nEquipItem[0];

    SmithyAnswersTest() { SampleGame::fillSmithy(han); }
    // Needs an item with this ID in the record, because the result is dereferenced unchecked.
    int32_t serialOf(int32_t id) const { return GetItemData_ItemID(record, id, 1)->nSerial; }
    int32_t countOf(int32_t id) const { return static_cast<int32_t>(GetItemData_ItemCount(record, id)); }
    // Returns one serial per separate item, in contrast to countOf(), which adds up the pieces.
    std::vector<int32_t> all(int32_t id) const
    {
        std::vector<int32_t> serials;
        GetItemData_ItemID(record, id, [&](const Held<_ITEM_DATA>& item) { serials.push_back(item->nSerial); });
        return serials;
    }
    int32_t power() const { return static_cast<int32_t>(record.fAbility[+eABILITY::BATTLE_POWER]); }
    template <class Reply, class Request> Held<Reply> ask(const Request& request) { return client.ask<Reply>(request); }
    /// Returns the gold in the notification about gold, or -1 unless there is exactly one notification.
    int32_t toldGold() const
    {
        const auto told = client.all<_PACKET_SEND_GOLD_INFO>();
        return told.size() == 1 ? told[0]->nGold : -1;
    }
};
} // namespace

TEST_F(SmithyAnswersTest, LevelEnchantmentAndGradeRaiseBattlePower)
{
    const int32_t coal = serialOf(7004), gold = han.point(ePOINT::GOLD), before = power();
    _PACKET_REQUEST_ITEM_LEVEL_UP levelUp{.nItemSerial = sabre};
    // Naming the same stack five times uses five pieces of it and leaves 195.
    std::fill_n(levelUp.nNeedItemSerial.begin(), 5, coal);
    const auto raised = ask<_PACKET_RESPONSE_ITEM_LEVEL_UP>(levelUp);
    EXPECT_EQ(raised->nReturnCode, 1);
    EXPECT_EQ(std::pair(raised->ItemData.nExp, raised->ItemData.nLevel), std::pair(1000, 11));
    EXPECT_EQ(std::pair(raised->NeedItemData[0].nSerial, raised->NeedItemData[0].nCount), std::pair(coal, 195));
    // Each piece of coal costs 20 gold, 100 in all.
    EXPECT_EQ(toldGold(), gold - 5 * 20);
    EXPECT_GT(power(), before);
    // The first five entries still name coal. One wrong material refuses the whole request, so the
    // coal stays at 195.
    levelUp.nNeedItemSerial[5] = serialOf(7005);
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_LEVEL_UP>(levelUp)->nReturnCode, ErrorCode::ERROR_CONDITION)
        << "silk is no material for levels";
    EXPECT_EQ(countOf(7004), 195);

    // Failed enchantments cost nothing at low levels. At high levels a talisman prevents the loss of a level.
    const _PACKET_REQUEST_ITEM_ENCHNAT enchant{
        .nItemSerial = sabre, .nNeedItemSerial = serialOf(4005), .nLuckyItemSerial = serialOf(7009)};
    const auto enchantTo = [&](bool succeeds, const _PACKET_REQUEST_ITEM_ENCHNAT& request) {
        // Decides the outcome of the next attempt: true succeeds, false fails.
        service.forcedRoll = succeeds;
        return ask<_PACKET_RESPONSE_ITEM_ENCHNAT>(request)->ItemData.nEnchant;
    };
    // A failure at level 0 stays at 0.
    EXPECT_EQ(enchantTo(false, enchant), 0);
    for (int32_t step = 1; step <= 6; ++step) EXPECT_EQ(enchantTo(true, enchant), step);
    auto safely = enchant;
    // The copy differs from the plain request only in the talisman.
    safely.nDefenseItemSerial = serialOf(7008);
    EXPECT_EQ(enchantTo(false, safely), 6);
    // The same failure without the talisman drops the level from 6 to 5.
    EXPECT_EQ(enchantTo(false, enchant), 5);
    // The talisman was named in one request and the lucky item in all nine, which uses up the last
    // of it.
    EXPECT_EQ(std::pair(countOf(7008), countOf(7009)), std::pair(8, 0));

    // The evolved item replaces the old one in its equipment slots, also those of pets.
    han.record.PetData[0].nEquipPetItem[1] = sabre;
    const auto evolved = ask<_PACKET_RESPONSE_ITEM_EVOLUTION>(
        _PACKET_REQUEST_ITEM_EVOLUTION{.nItemSerial = sabre, .nNeedItemSerial = {serialOf(7001)}});
    // The old item is reported as gone, while its successor has its own serial and starts at level
    // 1.
    EXPECT_EQ(std::pair(evolved->ItemData.nSerial, evolved->ItemData.nCount), std::pair(sabre, 0));
    EXPECT_EQ(std::pair(evolved->EvolutionItemData.nItemID, evolved->EvolutionItemData.nLevel), std::pair(1202, 1));
    // The sabre constant still holds the old serial, so the slots are compared with the new one.
    EXPECT_EQ(record.DeckData[0].nEquipItem[0], evolved->EvolutionItemData.nSerial);
    EXPECT_EQ(han.creature().EquipItem[0].nItemID, 1202);
    EXPECT_EQ(record.PetData[0].nEquipPetItem[1], evolved->EvolutionItemData.nSerial);
}

TEST_F(SmithyAnswersTest, StonesEvolveInTheBagAndLevelUpInSockets)
{
    // Each of the four stones has its own role: the first evolves, the second goes into a socket,
    // and the last two are spent on raising it.
    const auto gems = all(6101);
    ASSERT_EQ(gems.size(), 4);
    const int32_t grown = gems[0];
    han.item(grown).nLock = 1; // the evolved stone stays locked
    const auto better = ask<_PACKET_RESPONSE_STONE_EVOLUTION>(_PACKET_REQUEST_STONE_EVOLUTION{.nItemSerial = grown});
    EXPECT_EQ(better->EvolutionItemData.nItemID, 6102);
    EXPECT_EQ(better->EvolutionItemData.nLock, 1);
    // The evolved stone is a new item; the old serial no longer exists.
    EXPECT_EQ(GetItemData(record, grown), nullptr);

    const int32_t sword = han.give(1202).nSerial;
    ask<_PACKET_RESPONSE_STONE_SLOT_IN>(_PACKET_REQUEST_STONE_SLOT_IN{.nStoneSerial = gems[1], .nItemSerial = sword});
    // A stone in a socket is addressed by its item and socket number, and the reply carries the
    // item that holds it.
    const auto raised = ask<_PACKET_RESPONSE_STONE_LEVEL_UP>(
        _PACKET_REQUEST_STONE_LEVEL_UP{.nItemSerial = sword, .nStoneSlot = 0, .nNeedItemSerial = {gems[2], gems[3]}});
    EXPECT_EQ(raised->ItemData.nSerial, sword);
    EXPECT_EQ(std::pair(raised->ItemData.StoneData[0].nLevel, raised->ItemData.StoneData[0].nExp), std::pair(2, 80));
}

TEST_F(SmithyAnswersTest, CombiningTwoItemsKeepsTheirImprovements)
{
    const auto old = all(1102);
    // Refers to the server's own item, so the improvements below take effect without requests.
    _ITEM_DATA& first = han.item(old.at(0));
    first.nEnchant = 5;
    first.nPropertyRate = 450;
    first.nRandomAbility = {21, 23};
    first.StoneData[1] = {.nItemID = 6101, .nLevel = 4, .nExp = 321};
    first.nTranscend = 2;
    // The expected result is a copy of the first item with the new ID. Level, experience and
    // enchantment start over, while property rate, options, stones and transcendence are kept.
    _ITEM_DATA wanted = first;
    wanted.nItemID = 1103;
    wanted.nLevel = 1;
    wanted.nExp = wanted.nEnchant = 0;
    const auto made = ask<_PACKET_RESPONSE_ITEM_COMBINE>(
        _PACKET_REQUEST_ITEM_COMBINE{.nItemSerial = old.at(0), .nMaterialSerial = old.at(1)});
    // The server chooses the serial, so it is taken from the reply to keep it out of the
    // comparison.
    wanted.nSerial = made->ComposeItemData.nSerial;
    EXPECT_TRUE(Equals2(made->ComposeItemData, wanted)) << "improvements are kept";
    // Both source items are used up.
    EXPECT_TRUE(all(1102).empty());

    const auto best = all(1106);
    // The second item of the same kind serves as the material.
    const auto transcended = ask<_PACKET_RESPONSE_ITEM_TRANSCEND>(
        _PACKET_REQUEST_ITEM_TRANSCEND{.nItemSerial = best.at(0), .nNeedItemSerial = best.at(1)});
    EXPECT_EQ(transcended->ItemData.nTranscend, 1);

    // A failed attempt raises the chance of the next one.
    const _PACKET_REQUEST_ITEM_PROPERTY property{.nItemSerial = best[0], .nNeedItemSerial = serialOf(7007)};
    service.forcedRoll = false;
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_PROPERTY>(property)->nReturnCode, ErrorCode::ERROR_CONDITION)
        << "the item's grade is too low";
    const _PACKET_REQUEST_ITEM_PROPERTY other{.nItemSerial = all(1103).at(0), .nNeedItemSerial = serialOf(7007)};
    // The combined item kept its rate of 450, and one failure raises it to 950.
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_PROPERTY>(other)->ItemData.nPropertyRate, 950);
    service.forcedRoll = true;
    const auto risen = ask<_PACKET_RESPONSE_ITEM_PROPERTY>(other)->ItemData;
    // Success raises the property level and sets the rate back to 0.
    EXPECT_EQ(std::pair(risen.nPropertyLevel, risen.nPropertyRate), std::pair(1, 0));

    const auto options =
        ask<_PACKET_RESPONSE_ITEM_RANDOM_CHANGE>(_PACKET_REQUEST_ITEM_RANDOM_CHANGE{.nSerial = best[0]})
            ->ItemData.nRandomAbility;
    // A set drops duplicates, so a repeated option would make it smaller than 5.
    EXPECT_EQ(std::set(options.begin(), options.end()).size(), 5) << "all options differ";
}

TEST_F(SmithyAnswersTest, CraftsAndDismantlesItems)
{
    const _PACKET_REQUEST_ITEM_COMBINE_MAKING strongTea{.nCombineIndex = 21, .nCount = 1};
    const int32_t tea = countOf(10001);
    const auto made = ask<_PACKET_RESPONSE_ITEM_COMBINE_MAKING>(strongTea);
    // The recipe turns three teas into one strong tea.
    EXPECT_EQ(std::tuple(made->nResult, made->ResultItemData[0].nItemID, countOf(10001)),
              std::tuple(1, 10002, tea - 3));
    service.forcedRoll = false;
    // Failed crafting still uses its three teas, 6 in total, and the strong tea stays at 1.
    EXPECT_EQ(ask<_PACKET_RESPONSE_ITEM_COMBINE_MAKING>(strongTea)->nResult, 0);
    EXPECT_EQ(std::pair(countOf(10001), countOf(10002)), std::pair(tea - 6, 1));

    // Two robes of this kind may exist, so the test makes sure that it dismantles one that is not
    // worn.
    const int32_t robe = GetItemData_ItemID(record, 2001, 1, true)->nSerial, worn = record.DeckData[0].nEquipItem[1];
    ASSERT_NE(robe, worn);
    service.forcedRoll = true;
    const auto broken = ask<_PACKET_RESPONSE_ITEM_DESTRUCTION>(_PACKET_REQUEST_ITEM_DESTRUCTION{.nItemSerial = {robe}});
    EXPECT_EQ(std::pair(broken->ItemData[0].nSerial, broken->ItemData[0].nCount), std::pair(robe, 0));
    // Dismantling the robe yields two kinds of material.
    EXPECT_EQ(std::pair(broken->ResultItemData[0].nItemID, broken->ResultItemData[1].nItemID), std::pair(7002, 7005));
    EXPECT_EQ(broken->ResultInvenItemData[0].nCount, 21);
    // Worn equipment cannot be dismantled; the request is refused with an error code.
    EXPECT_EQ(
        ask<_PACKET_RESPONSE_ITEM_DESTRUCTION>(_PACKET_REQUEST_ITEM_DESTRUCTION{.nItemSerial = {worn}})->nReturnCode,
        ErrorCode::ERROR_CONDITION);
}
} // namespace server
