/*
 * Tests the choice of the best equipment, first as a calculation and then as a function of the
 * running client. The first fixture writes its own small tables and fills a bare user record, so
 * `BestEquipment` can be compared with known powers and with an exhaustive search. The second has
 * a character in a zone who owns better items than those worn, and runs the inventory's task,
 * which equips them through requests to the service. Results there are read from the service's
 * creature, and the client is checked separately.
 */
#include "features/items/AutoEquip.h"
#include "../../tables/MadeTables.h"
#include "../../world/InZone.h"
#include "features/items/UIInventory.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "player/Items.h"
#include "player/PlayerAbilityTool.h"
#include "player/UserItems.h"
#include "ui/MessageBox.h"

#include <random>

/// Automatic equipment choice, with items of three sets and items without a set. An item id is type × 1000 + index.
class AutoEquipTest : public MadeTables
{
protected:
    static constexpr int pieces = 12; // of each type
    _USER_DATA user;

    // Writes the tables as text and opens them. Types 1 to 4 are spread over set ids 0 to 3, where
    // 0 means no set; the other types have no set.
    AutoEquipTest()
    {
        user.eClass = eCLASS::CLASS_1;
        const char* const types[] = {"WEAPON", "ARMOR", "GAUNTLET", "BOOTS", "ID", "NECKRACE", "RING", "EARRING"};
        std::string items, abilities;
        for (int type = 1; type <= 8; ++type)
            for (int i = 0; i < pieces; ++i) {
                const std::string id = std::to_string(type * 1000 + i);
                items += id + " | EQUIPTYPE_" + types[type - 1] + " | 0 | " + id + " | " +
                         std::to_string(type < 5 ? i % 4 : 0) + "\n";
                // Powers lie between 20 and 80. Item 2005, for example, has type 2 and i = 5: (106
                // + 185) % 61 = 47, which gives 67.
                abilities += id + " | BATTLE_POWER=" + std::to_string(20 + (type * 53 + i * 37) % 61) + "\n";
            }
        // Item 1200 is by far the strongest weapon but requires class 2, so choosing it would show
        // that the class is ignored. The set bonuses of 5 to 40 are large enough beside the item
        // powers that the strongest single items need not be the strongest combination.
        makeAndOpen(
            "[tb_mobile_item]\ndwItemType = ITEMTYPE_EQUIP\ndwmaterialType = MATERIALTYPE_WEAPON\n\n"
            "dwID | dwEquipItemType | dwReqClass | dwItem_Ability_index | dwitem_Set_item_Ab_Id\n" +
            items +
            "1200 | EQUIPTYPE_WEAPON | 2 | 1200 | 0\n\n"
            "[tb_mobile_item_ability]\n\ndwID | info\n" +
            abilities +
            "1200 | BATTLE_POWER=900\n\n"
            "[tb_mobile_item_level]\n\ndwID\n1\n\n[tb_mobile_enchant]\n\ndwID\n1006\n\n"
            "[tb_mobile_set_item_group]\n\ndwID | dwMaxSet | dwSetID | dwMaxEnchant | Enchant.dwStep | "
            "Enchant.dwValue\n"
            "1 | 4 | 1 2 3 | 3 | 3 5 8 | 500 5000 9000\n2 | 4 | 4 5 6 | 0 | 0 | 0\n3 | 4 | 1 4 4 | 0 | 0 | 0\n\n"
            "[tb_mobile_property_ability]\n\ndwID | info\n"
            "1 | BATTLE_POWER=25\n2 | BATTLE_POWER=10\n3 | BATTLE_POWER=30\n"
            "4 | BATTLE_POWER=40\n5 | BATTLE_POWER=5\n6 | BATTLE_POWER=5\n");
    }
    // Puts the item in the first empty place. The serial is the place + 1, so it is never 0, the
    // value that stands for an empty equipment slot.
    void give(int32_t item, int32_t enchant = 0)
    {
        const int32_t place = EmptySlot(user.ItemData, 250);
        Set(user.ItemData[place], item, 1);
        user.ItemData[place].nSerial = place + 1;
        user.ItemData[place].nLevel = 1;
        user.ItemData[place].nEnchant = enchant;
    }
    /// Returns the item ids of the best equipment, by slot.
    std::vector<int32_t> best() const
    {
        std::vector<int32_t> ids;
        for (const int32_t serial : BestEquipment(user)) {
            const auto item = GetItemData(user, serial);
            ids.push_back(item ? item->nItemID : 0);
        }
        return ids;
    }
    // Adds up the items together rather than one by one, so that set bonuses count. Empty entries
    // are skipped.
    int32_t powerOf(std::initializer_list<Held<_ITEM_DATA>> worn) const
    {
        std::vector<_ITEM_DATA> items;
        for (const auto& item : worn)
            if (item) items.push_back(*item);
        return PlayerAbilityTool::playerAbilityInfo.GetItemAbility(items).power();
    }
};

TEST_F(AutoEquipTest, ChoosesStrongestItemsForClass)
{
    // An empty inventory still gives ten slots, each with 0.
    EXPECT_EQ(best(), std::vector<int32_t>(10));
    for (const int32_t item : {1200, 1001, 7000, 7001, 7002, 8000, 5000, 5001}) give(item);
    // Battle power: 7000 has 25, 7001 has 62, 7002 has 38
    EXPECT_EQ(best(), (std::vector{1001, 0, 0, 0, 5001, 0, 7001, 7002, 8000, 0}));

    // Of equal items, the equipped one stays.
    give(7002);
    // The index of the first empty place equals the serial of the item just added: an item in
    // place 8 has serial 9, and the next empty place is 9.
    const int32_t last = EmptySlot(user.ItemData, 250);
    user.DeckData[user.nDeckPreset].nEquipItem[+eEQUIPSLOT::EQUIPSLOT_RING_2] = last;
    EXPECT_EQ(BestEquipment(user)[7], last);
}

/// Compares the power of the chosen items with that of the strongest combination.
TEST_F(AutoEquipTest, IncludesSetBonusesInChoice)
{
    // The fixed seed repeats the same sequence in each run, so a failing round can be found again
    // by its number.
    std::mt19937 random(1);
    for (int round = 0; round < 60; ++round) {
        user.ItemData = {};
        std::array<std::vector<Held<_ITEM_DATA>>, 4> lists;
        for (int type = 1; type <= 4; ++type)
            for (int i = 0; i < 5; ++i) give(type * 1000 + static_cast<int>(random() % pieces), random() % 2 ? 6 : 0);
        // Sorts the items into one list per type by their id: 3007 / 1000 − 1 = 2, the gauntlets.
        // The loops below then try 5 × 5 × 5 × 5 = 625 combinations.
        GetItemData(user, [&](const auto& item) { lists[item->nItemID / 1000 - 1].push_back(item); });
        int32_t highest = 0;
        for (const auto& weapon : lists[0])
            for (const auto& armour : lists[1])
                for (const auto& gauntlets : lists[2])
                    for (const auto& boots : lists[3])
                        highest = std::max(highest, powerOf({weapon, armour, gauntlets, boots}));
        const auto chosen = BestEquipment(user);
        const auto item = [&](size_t slot) { return GetItemData(user, chosen[slot]); };
        // Compares powers and not items, because different combinations can be equally strong.
        EXPECT_EQ(powerOf({item(0), item(1), item(2), item(3)}), highest) << "round " << round;
    }
}

/// A new character with better items in the inventory than on the body.
class WearTheBestTest : public InZone
{
protected:
    WearTheBestTest()
    {
        MessageBox::Inst();
        for (const int32_t item : {1101, 1103, 1203, 2003, 2103, 2301, 2301}) player.give(item);
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        // Takes the serial of an item near the end of the inventory. Once the client knows it, the
        // list sent above has arrived.
        const int32_t last = player.item(player.record.ItemData[8].nSerial).nSerial;
        EXPECT_TRUE(waitFor([&] { return GetItemData(*GameData::Inst()->_UserData, last) != nullptr; }));
    }
    /// Runs the auto-equip function of the inventory, and waits until it has finished.
    static void wearTheBest()
    {
        // The flag is shared with the callback, so it still exists if the task ends after a failed
        // wait has left this function.
        const auto done = std::make_shared<bool>();
        NGUIManager::instance()->startTask(UIInventory::UpdateEquip([done] { *done = true; }));
        ASSERT_TRUE(waitFor([&] { return *done; }));
        // Updates of creatures must not stay ignored after the task, or the client would miss
        // later changes of equipment.
        EXPECT_FALSE(NGUIManager::instance()->IsIgnorePacket(_PACKET_BROADCAST_CREATURE_UPDATE_ID));
    }
    // Reads what the service has equipped. Empty slots are left out, so the result shows the order
    // of the items but not their slots.
    std::vector<int32_t> worn() const
    {
        std::vector<int32_t> ids;
        for (const _ITEM_DATA& item : player.creature().EquipItem)
            if (item.nItemID != 0) ids.push_back(item.nItemID);
        return ids;
    }
    const std::vector<int32_t> best{1103, 2003, 2103, 2301, 2301};
};

TEST_F(WearTheBestTest, EquipsBestItemsOneByOne)
{
    wearTheBest();
    EXPECT_EQ(worn(), best);
    const auto own = entities->_MyChar;
    EXPECT_TRUE(waitFor([&] { return own->info->EquipItem[0].nItemID == 1103; })) << "equipment is not visible";

    // With the best items already worn, a second run must show a message and send no further
    // request.
    const int sent = service.count<_PACKET_REQUEST_ITEM_EQUIP>();
    wearTheBest();
    EXPECT_TRUE(MessageBox::top());
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_EQUIP>(), sent);
}

TEST_F(WearTheBestTest, AcceptsStrongerRingInEitherSlot)
{
    wearTheBest();
    _USER_DATA& user = *GameData::Inst()->_UserData;
    auto& rings = user.DeckData[0].nEquipItem;
    for (const eEQUIPSLOT place : {eEQUIPSLOT::EQUIPSLOT_RING_1, eEQUIPSLOT::EQUIPSLOT_RING_2}) {
        // The two rings are equal at first. Strengthening one and then the other shows that the
        // stronger ring may sit in either slot; the level is taken back afterwards, so that each
        // round starts from equal rings.
        player.item(rings[+place]).nLevel += 20;
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.5);
        EXPECT_TRUE(WearsBest(user)) << +place;
        player.item(rings[+place]).nLevel -= 20;
    }
    // Emptied in the client's copy alone. The ring is still in the inventory, so wearing nothing
    // there is no longer the best.
    rings[+eEQUIPSLOT::EQUIPSLOT_RING_2] = 0;
    EXPECT_FALSE(WearsBest(user));
}

// No lantern is worn here, so the comparison has to work without a worn item to compare with.
TEST_F(WearTheBestTest, LanternIsBetterThanNone)
{
    const int32_t lantern = player.give(6601).nSerial;
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
    ASSERT_TRUE(waitFor([&] { return GetItemData(*GameData::Inst()->_UserData, lantern) != nullptr; }));
    const auto item = GetItemData(*GameData::Inst()->_UserData, lantern);
    const PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
    EXPECT_TRUE(own.IsBetter(*item, *TableManager::instance()->mTableItem.Find(item->nItemID)));
}

TEST_F(WearTheBestTest, CanBeRepeatedAfterConnectionLoss)
{
    // The connection is lost at the first request to equip an item. The task must still finish, as
    // `wearTheBest` waits for its end, although not everything is worn.
    service.script<_PACKET_REQUEST_ITEM_EQUIP>(server::drop());
    wearTheBest();
    EXPECT_NE(worn(), best);
    // The player has to be back in the zone before the second attempt, which then completes the
    // equipment.
    ASSERT_TRUE(waitFor([&] { return hasArrived(); }));
    run(5);
    wearTheBest();
    EXPECT_EQ(worn(), best);
}
