// Tests of items, the inventory and the presets.

#include "player/Items.h"
#include "../tables/MadeTables.h"
#include "engine/Log.h"
#include "net/protocol/records/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"

namespace
{
_ITEM_DATA makeItem(int32_t serial, int32_t id, int32_t count = 1)
{
    _ITEM_DATA item;
    item.nSerial = serial;
    item.nItemID = id;
    item.nCount = count;
    return item;
}

class Items : public MadeTables
{
protected:
    // The first number is the room for items: the bag tests below work with four slots.
    Items() { user->nBuySlot = {4, 2}; }

    // Reads the serials slot by slot, with 0 for an empty slot, so that a comparison also checks
    // the gaps.
    std::vector<int32_t> serials(const ItemSlots& items, size_t count)
    {
        std::vector<int32_t> list;
        for (size_t i = 0; i < count; ++i) list.push_back(items[i].nSerial);
        return list;
    }

    const Held<_USER_DATA> user = std::make_shared<_USER_DATA>();
};
using List = std::vector<int32_t>;
} // namespace

TEST_F(Items, ComparesAndFormatsItemsAndTheirStones)
{
    _ITEM_DATA item = makeItem(7, 100);
    item.StoneData[2] = {.nItemID = 55, .nLevel = 3, .nExp = 9, .dtExpireTime = {20240101, 5}};
    item.dtExpireTime = {20240101, 1};
    _ITEM_DATA other = item;
    EXPECT_TRUE(Equals2(item, other));
    // Only the expiry time of one stone differs, so the comparison has to go down into the stones.
    other.StoneData[2].dtExpireTime.nTime = 6;
    EXPECT_FALSE(Equals2(item, other));

    // A stone shown as an item has no serial of its own. It gets the negated serial of its owner,
    // -7, and its socket index 2 in p_rate, and keeps its own expiry time instead of the owner's.
    const _ITEM_DATA stone = GetStoneItem(item, 2);
    EXPECT_EQ(ToString2(stone), "serial: -7, id: 55, count: 1, exp: 9, level: 3(0)_0, p_level: 0, p_rate: 2, "
                                "random: 0 0 0 0 0 , stones: 0 0 0 0 , lock: 0, expire: 20240101 5");
    EXPECT_EQ(GetStoneItem(item, 1).nSerial, 0) << "an empty socket";
    EXPECT_FALSE(IsEmpty(item.StoneData));
    EXPECT_TRUE(IsEmpty(stone.StoneData));

    // Turns the used object into a plain display item. Whatever Set failed to reset, such as the
    // stone or the expiry time, would show in the text below.
    Set(item, 2, 500);
    EXPECT_EQ(ToString2(item), "serial: -1, id: 2, count: 500, exp: 0, level: 1(0)_0, p_level: 0, p_rate: 0, "
                               "random: 0 0 0 0 0 , stones: 0 0 0 0 , lock: 0, expire: 0 0")
        << "data of the previous item remains";
    // The serial -1 marks an item that isn't owned, so it isn't valid in spite of its ID and
    // count.
    EXPECT_FALSE(IsValid(item));
}

TEST_F(Items, ConvertsRewardsToItems)
{
    _REWARD_DATA reward;
    reward.nPoint[+ePOINT::GOLD] = 100;
    reward.nPoint[+ePOINT::EXP] = 7;
    reward.nPoint[+ePOINT::MUNPAGOLD] = 3;
    reward.ItemData[0] = makeItem(5, 1000);
    reward.ItemData[1] = makeItem(0, 1001);
    List ids;
    // The two overloads differ. The list takes items without a serial, like 1001, but leaves out
    // guild gold. The callback below gets guild gold as item 35, but not the item with serial 0.
    for (const _ITEM_DATA& item : GetItemData(reward)) ids.push_back(item.nItemID);
    EXPECT_EQ(ids, (List{1, 2, 1000, 1001}));
    ids.clear();
    GetItemData(reward, [&](const _ITEM_DATA& item) { ids.push_back(item.nItemID); });
    EXPECT_EQ(ids, (List{1, 2, 35, 1000}));
}

TEST_F(Items, ComputesLevelsExperienceAndStacks)
{
    makeAndOpen(
        "[tb_mobile_item]\ndwID | dwItemType | dwItemexp | dwMaxOverlapCount\n1 | ITEMTYPE_ATTRIBUTE_STONE | 40 "
        "|\n2 | ITEMTYPE_POTION_HP | | 99\n");
    _ITEM_DATA stone = makeItem(1, 1);
    stone.nTranscend = 3;
    EXPECT_EQ(GetMaxLevel(stone), 16);
    // An item without a row in the table has no levels at all.
    EXPECT_EQ(GetMaxLevel(makeItem(1, 99)), 0);
    stone.nExp = 101;
    // The stone's own value is 40. The collected 101 adds nothing until the level is raised below.
    EXPECT_EQ(GetExpSacrifice(stone), 40);
    stone.nLevel = 2;
    EXPECT_EQ(GetExpSacrifice(stone), 55);
    stone.nExp = 20;
    EXPECT_EQ(GetExpSacrifice(stone), 40) << "at least the value of a new stone";

    // The stack limit is 99: 94 and 5 just fit, one more needs a new slot. The optional last
    // argument raises the limit to 100.
    user->ItemData[0] = makeItem(1, 2, 94);
    EXPECT_FALSE(IsNeedEmptySlot(*user, 2, 5));
    EXPECT_TRUE(IsNeedEmptySlot(*user, 2, 6));
    EXPECT_FALSE(IsNeedEmptySlot(*user, 2, 6, 100));
    // Adding this to 94 would overflow 32 bits, and a negative sum would seem to fit.
    EXPECT_TRUE(IsNeedEmptySlot(*user, 2, INT32_MAX));
    EXPECT_EQ(GetItemData_ItemTypes(*user, eITEMTYPE::ITEMTYPE_POTION_HP), std::vector{user->ItemData.held(0)});
}

TEST_F(Items, BagFollowsTheServersUpdates)
{
    List told;
    const auto update = [&](const _ITEM_DATA& item) {
        // Cleared before each update, so an empty list means that the callback wasn't called.
        told.clear();
        UpdateItemData(*user, item, [&](int32_t slot, const _ITEM_DATA& stored, const _ITEM_DATA& newItem) {
            // The stored item still has its old count here, which lets the caller work out the
            // difference: 10 and 15 mean five more.
            told = {slot, stored.nCount, newItem.nCount};
        });
        return told;
    };
    for (int32_t serial = 1; serial <= 3; ++serial) update(makeItem(serial, 100, 10));
    EXPECT_EQ(update(makeItem(2, 100, 10)), List()) << "unchanged";
    EXPECT_EQ(update(makeItem(2, 100, 15)), (List{1, 10, 15}));
    // An item that isn't owned must not take a slot.
    EXPECT_EQ(update(makeItem(-1, 100)), List());
    EXPECT_EQ(EmptyInvenSlotCount(*user), 1);
    EXPECT_EQ(update(makeItem(4, 101)), (List{3, 0, 1}));
    EXPECT_EQ(update(makeItem(5, 101)), List()) << "the bag is full";
    // Sums the stacks 10, 15 and 10.
    EXPECT_EQ(GetItemData_ItemCount(*user, 100), 35);

    // Slot 1 is emptied and then filled again by serial 6. The holder of the old item must see it
    // as used up, and never find a different item in its place.
    const auto held = GetItemData(*user, 2);
    EXPECT_EQ(update(makeItem(2, 100, 0)), (List{1, 15, 0}));
    EXPECT_FALSE(IsValid(*held)) << "the item is used up";
    EXPECT_EQ(update(makeItem(6, 102)), (List{1, 0, 1}));
    EXPECT_FALSE(IsValid(*held)) << "the held item now refers to another one";

    // Serials and amounts belong together by position. Serial 1 keeps 6 of 10, serial 3 drops to 0
    // and is removed, and the unknown 99 is skipped.
    SubtractItemDatas(*user, std::array{1, 3, 99}, std::array{4, 10, 1});
    EXPECT_EQ(GetItemData(*user, 1)->nCount, 6);
    EXPECT_EQ(GetItemData(*user, 3), nullptr);

    user->nBuySlot[0] = 9999;
    // The room is limited to 250 slots, of which three are in use. A negative room counts as none,
    // so no empty slot is found.
    EXPECT_EQ(EmptyInvenSlotCount(*user), 247);
    user->nBuySlot[0] = -1;
    EXPECT_EQ(EmptyInvenSlot(*user), -1);
}

TEST_F(Items, SortingAndReloadingTheBagKeepsHeldItems)
{
    ItemSlots& bag = user->ItemData;
    // Uses the even slots and gives the IDs 100, 101, 102, 100 and 101 to the serials 10 to 14.
    for (int i = 0; i < 5; ++i) bag[i * 2] = makeItem(10 + i, 100 + i % 3);
    bag[4].nLevel = 2;
    bag[6].nCount = 9;
    const auto held = GetItemData(*user, 11), sold = GetItemData(*user, 12);
    Sort(bag);
    // Higher IDs come first: 102, then 101, then 100. Serials 11 and 14 are alike and keep their
    // order, while 13 comes before 10 because of its larger stack.
    EXPECT_EQ(serials(bag, 6), (List{12, 11, 14, 13, 10, 0}));
    EXPECT_EQ(GetItemData(*user, 11), held);
    EXPECT_EQ(held->nSerial, 11);

    ItemSlots received;
    received[0] = makeItem(20, 200);
    received[1] = makeItem(11, 101, 44);
    received[2] = makeItem(10, 100);
    received[9] = makeItem(13, 100);
    // Items are matched by serial and not by place. 12 and 14 are missing in the new list, which
    // frees slots 0 and 2, and the new item 20 takes the first of them.
    CopyItemData(bag, received);
    EXPECT_EQ(serials(bag, 6), (List{20, 11, 0, 13, 10, 0})) << "remaining items keep their place";
    EXPECT_EQ(GetItemData(*user, 11), held);
    EXPECT_EQ(held->nCount, 44);
    // Slot 0 holds item 20 now, but the pointer to the removed item must not follow it there.
    EXPECT_EQ(sold->nSerial, 0);
}

TEST_F(Items, FindsItemsById)
{
    // Serials 10, 11 and 13 have ID 9 with stacks of 5, 10 and 20; serial 12 has ID 8.
    for (int i = 0; i < 4; ++i) user->ItemData[i] = makeItem(10 + i, i == 2 ? 8 : 9, 5 * (i + 1));
    const auto serialOf = [](const Held<_ITEM_DATA>& item) { return item ? item->nSerial : 0; };
    // The first stack that is large enough wins. With the extra argument, the stack of 20 is
    // preferred.
    EXPECT_EQ(serialOf(GetItemData_ItemID(*user, 9, 6)), 11);
    EXPECT_EQ(serialOf(GetItemData_ItemID(*user, 9, 6, true)), 13);
    // A single stack must hold the whole amount, so 21 fails although there are 35 in total.
    EXPECT_EQ(serialOf(GetItemData_ItemID(*user, 9, 21)), 0);
    // Empty slots have ID 0 too and must not be found by it.
    EXPECT_EQ(serialOf(GetItemData_ItemID(*user, 0, 0)), 0);

    std::vector<Held<_ITEM_DATA>> list;
    GetItemData(*user, [&](const Held<_ITEM_DATA>& item) { list.push_back(item); });
    ASSERT_EQ(list.size(), 4u);
    // The wanted serial is tried first. If its stack is too small, another one with the same ID is
    // taken.
    EXPECT_EQ(serialOf(GetItemData(list, 13, 9, 1)), 13);
    EXPECT_EQ(serialOf(GetItemData(list, 10, 9, 6)), 11) << "the requested item's stack is too small";
    EXPECT_EQ(serialOf(GetItemData(list, 10, 9, 6, true)), 13);
    EXPECT_EQ(serialOf(GetItemData(list, 0, 9, 1)), 0);
}

TEST_F(Items, AddsPointsWithoutOverflow)
{
    std::array<int32_t, 50> points{};
    // Without any points there is nothing to add, which the result tells.
    EXPECT_FALSE(AddPoint(*user, points));
    points[+ePOINT::EXP] = 100;
    points[+ePOINT::GOLD] = 2'000'000'000;
    EXPECT_TRUE(AddPoint(*user, points));
    // Gold would reach 4,000,000,000, which 32 bits can't hold, so it stops at the largest value.
    EXPECT_TRUE(AddPoint(*user, points));
    EXPECT_EQ(user->nPoint[+ePOINT::EXP], 200);
    // Experience is kept in a second field, which must follow the first.
    EXPECT_EQ(user->llExp, 200);
    EXPECT_EQ(GetPointByItemType(*user, eITEMTYPE::ITEMTYPE_GOLD), INT32_MAX);
    SetPointByItemType(*user, eITEMTYPE::ITEMTYPE_LUCKY_COIN, 5);
    // Equipment is no kind of point: setting it does nothing, and reading it gives 0.
    SetPointByItemType(*user, eITEMTYPE::ITEMTYPE_EQUIP, 6);
    EXPECT_EQ(user->nPoint[+ePOINT::LUCKYCOIN], 5);
    EXPECT_EQ(GetPointByItemType(*user, eITEMTYPE::ITEMTYPE_EQUIP), 0);
}

TEST_F(Items, FindsTheEquipmentSlotOfAnItem)
{
    // Item 10 is worn in presets 0 and 2, item 11 in preset 1, costume 12 in preset 1, and 13 by
    // pet 77. Preset 2 is the current one.
    user->DeckData[0].nEquipItem[4] = 10;
    user->DeckData[1].nEquipItem[5] = 11;
    user->DeckData[1].nEquipCostume[2] = 12;
    user->DeckData[2].nEquipItem[6] = 10;
    user->DeckData[2].nEquipPet[1] = 77;
    user->PetData[3].nPetID = 77;
    user->PetData[3].nEquipPetItem[2] = 13;
    user->nDeckPreset = 2;
    struct Case
    {
        int32_t serial, slot, inAll, costume, preset, order;
    };
    // For item 10, the current preset gives slot 6, while the search through all presets meets
    // slot 4 of preset 0 first. The order ranks the current preset as 3, another preset as 2, a
    // pet as 1 and an unused item as 0. Costumes count for the order, but not for the slot or the
    // preset.
    for (auto [serial, slot, inAll, costume, preset, order] : {Case{10, 6, 4, -1, 2, 3},
                                                               {11, -1, 5, -1, 1, 2},
                                                               {12, -1, -1, 2, -1, 2},
                                                               {13, -1, -1, -1, -1, 1},
                                                               {14, -1, -1, -1, -1, 0}})
    {
        EXPECT_EQ(GetEquipSlot(*user, serial), slot) << serial;
        EXPECT_EQ(GetEquipSlot(*user, serial, true), inAll) << serial;
        EXPECT_EQ(GetEquipCostumeSlot(*user, serial, true), costume) << serial;
        EXPECT_EQ(GetPreset_EquipItem(*user, serial), preset) << serial;
        EXPECT_EQ(PresetOrder(*user, makeItem(serial, 1)), order) << serial;
    }
    // Unused slots hold 0, so a search for it must fail instead of finding the first of them.
    EXPECT_EQ(GetEquipSlot(*user, 0), -1);
    EXPECT_FALSE(IsEquip(*user, 12, true));
    EXPECT_TRUE(IsEquip(*user, 12, true, true));
    EXPECT_EQ(GetDeckIndex(*user, 77), 2);
    EXPECT_EQ(GetPetOfItem(user->PetData, 13), GetPet(*user, 77));

    // A preset number may come in out of range; it must never be used as an index, and the first
    // preset serves instead.
    for (int32_t preset : {-1, 3, 1'000'000}) {
        user->nDeckPreset = preset;
        EXPECT_EQ(&CurrentDeck(*user), &user->DeckData[0]) << "invalid preset " << preset;
    }
}

TEST_F(Items, SelectsTheEmptyOrWeakerSlot)
{
    makeAndOpen("[tb_mobile_item]\ndwID | dwItem_Ability_index\n3 | 300\n5 | 500\n"
                "[tb_mobile_item_ability]\ndwID | info\n300 | BATTLE_POWER=300\n500 | BATTLE_POWER=500\n");
    // GetEquipSlot gets no record when it is asked about a pet, so the serials of the pet's items
    // can be resolved only through the shared game data.
    GameData::Inst()->SetUserData(user);
    user->ItemData[0] = makeItem(1, 3);
    user->ItemData[1] = makeItem(2, 5);
    user->ItemData[2] = makeItem(3, 5);
    _CREATURE_PC creature;
    _PET_DATA pet;

    struct Case
    {
        int32_t first, second, replaced;
    };
    // The numbers are serials: 1 has a power of 300, 2 and 3 have 500, and 0 is an empty slot.
    // Serial 99 belongs to no item and counts as empty. An empty slot is preferred over a filled
    // one, then the weaker item is replaced, and the first slot wins a tie.
    for (auto [first, second, replaced] :
         {Case{0, 0, 0}, {0, 1, 0}, {1, 0, 1}, {1, 2, 0}, {2, 1, 1}, {2, 3, 0}, {2, 99, 1}})
    {
        const auto text = std::to_string(first) + " and " + std::to_string(second);
        // Writes the pair into two neighbouring slots. It takes any kind of array, since presets
        // and pets have different ones.
        const auto put = [&](auto& slots, int32_t slot) {
            slots[slot] = first;
            slots[slot + 1] = second;
        };
        put(CurrentDeck(*user).nEquipItem, 6);
        put(CurrentDeck(*user).nEquipItem, 8);
        put(pet.nEquipPetItem, 1);
        // A creature carries whole items instead of serials. For 0 and 99 it gets an empty item.
        for (int i = 0; i < 2; ++i) {
            const auto item = GetItemData(*user, i == 0 ? first : second);
            creature.EquipItem[6 + i] = item ? *item : _ITEM_DATA();
        }
        EXPECT_EQ(GetEquipSlot(eEQUIPTYPE::EQUIPTYPE_RING, user.get()), 6 + replaced) << text;
        EXPECT_EQ(GetEquipSlot(eEQUIPTYPE::EQUIPTYPE_EARRING, user.get()), 8 + replaced) << text;
        EXPECT_EQ(GetEquipSlot(eEQUIPTYPE::EQUIPTYPE_RING, &creature), 6 + replaced) << text;
        EXPECT_EQ(GetEquipSlot(eEQUIPTYPE::EQUIPTYPE_PET_RING, &pet), 1 + replaced) << text;
    }
    // The pointer needs its type, because a bare nullptr would fit several overloads.
    const _USER_DATA* const nobody = nullptr;
    // Without a player each type gives its first slot. Rings take slots 6 and 7, which is why type
    // 8 starts at 8 and not at 7. In the same way, the pet's list below goes from slot 0 to 3,
    // since its rings take 1 and 2.
    const std::pair<int, int> slots[] = {{0, -1}, {1, 0}, {4, 3}, {6, 5}, {7, 6}, {8, 8}, {10, -1}, {14, 10}, {15, -1}};
    for (auto [type, slot] : slots) EXPECT_EQ(GetEquipSlot(eEQUIPTYPE(type), nobody), slot) << type;
    const std::pair<int, int> petSlots[] = {{7, -1}, {15, 0}, {17, 3}, {20, 6}, {21, -1}};
    for (auto [type, slot] : petSlots) EXPECT_EQ(GetEquipSlot(eEQUIPTYPE(type), &pet), slot) << type;
    EXPECT_EQ(GetCostumeSlot(eEQUIPTYPE::EQUIPTYPE_COSTUME_3), 2);
    EXPECT_EQ(GetCostumeSlot(eEQUIPTYPE::EQUIPTYPE_COSTUME_4), -1);
    EXPECT_EQ(GetPetType(eEQUIPTYPE::EQUIPTYPE_PET_RING), ePETTYPE::PETTYPE_SPAWN);
    EXPECT_EQ(GetPetType(eEQUIPTYPE::EQUIPTYPE_PET_BOOTS), ePETTYPE::PETTYPE_RIDE);
}

TEST_F(Items, EquipmentOfTheOwnCharacterUpdatesThePreset)
{
    user->dwPlayerID = 5;
    user->ItemData[0] = makeItem(1, 3);
    // A leftover that the creature doesn't wear. It must survive the foreign update and be cleared
    // by the own one.
    CurrentDeck(*user).nEquipItem[7] = 99;
    _CREATURE_PC creature;
    creature.EquipItem[0] = makeItem(1, 3);
    creature.EquipItem[0].nEnchant = 6;
    creature.EquipCostume[2] = makeItem(8, 9);
    UpdateEquip(*user, creature);
    EXPECT_EQ(CurrentDeck(*user).nEquipItem[7], 99) << "the equipment belongs to another player";
    creature.dwPlayerID = 5;
    UpdateEquip(*user, creature);
    EXPECT_EQ(CurrentDeck(*user).nEquipItem[0], 1);
    EXPECT_EQ(CurrentDeck(*user).nEquipItem[7], 0);
    EXPECT_EQ(CurrentDeck(*user).nEquipCostume[2], 8);
    // The bag item with the same serial takes over the new enchantment, so that bag and equipment
    // agree.
    EXPECT_EQ(user->ItemData[0].nEnchant, 6);
}

TEST_F(Items, DifferencesOfPresetsAreLogged)
{
    std::string logged;
    // Kept in a variable, because the same subscriber is needed to unsubscribe. It refers to the
    // local text and must be removed before that is gone.
    const Log::Subscriber subscriber = [&](const std::string& text, const std::string&, Log::Type) { logged += text; };
    Log::subscribe(subscriber);
    std::array<_DECK_DATA, 3> decks = user->DeckData;
    DiffLog(*user, decks);
    EXPECT_EQ(logged, "");
    decks[1].szName = "Hunt";
    decks[1].nEquipItem[3] = 8;
    DiffLog(*user, decks);
    Log::unsubscribe(subscriber);
    // One block for each preset that differs, opened by its index, with the old value before the
    // new one. Presets 0 and 2 are equal and leave no trace.
    EXPECT_EQ(logged, "1\nszName ,Hunt\nnEquipItem[3] 0->8\n");
}
