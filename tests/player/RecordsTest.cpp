// Tests of dates, effects, purchases, dungeons, adventures and books in the player's record.

#include "../tables/MadeTables.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "net/protocol/records/Creatures.h"
#include "player/Creatures.h"
#include "player/Dates.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/MonsterBook.h"
#include "player/MunpaStorage.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "player/Purchases.h"
#include "player/RecordTables.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"

namespace
{
// Fixes the clock, so that tests can compare exact times. A frame lasts one second: the clock is
// set to 14:59:59 and the one frame brings it to 15:00:00, the value of now. The time is given as
// local time and converted, so results do not depend on the time zone of the machine.
class Records : public MadeTables
{
protected:
    Records()
    {
        Time::setFrameStep(1);
        Time::setUtcNow(DateTime(2024, 1, 10, 14, 59, 59).toUniversal());
        Frame::run();
    }

    // A date is written as year, month and day in one number, and a time as hours, minutes and
    // seconds: 145959 is 14:59:59. The value past is one second before now, soon is one minute
    // after it, and later is the next midnight.
    const _DATETIME past{20240110, 145959}, now{20240110, 150000}, soon{20240110, 150100}, later{20240111, 0};
    const Held<_USER_DATA> user = std::make_shared<_USER_DATA>();
};
} // namespace

TEST_F(Records, FindsActiveAuras)
{
    // Both auras share type 403 but differ in group, so searches by type and by group can be told
    // apart.
    makeAndOpen("[tb_mobile_aura]\ndwID | dwType | dwability_group\n5 | 403 | 7\n6 | 403 | 8\n");
    user->AuraData[3] = {5, 0, 0, past};
    user->AuraData[4] = {5, 0, 0, soon};
    user->AuraData[5] = {6, 0, 0, past};
    // Aura 99 has no row in the table, so searches that need its type or group must pass over it.
    user->AuraData[6] = {99, 0, 0, soon};

    TimeSpan remain;
    // Aura 5 is stored twice. The expired entry comes first and must not hide the active one,
    // which ends at 15:01:00 and so leaves one minute.
    EXPECT_TRUE(IsActiveAura(*user, 5, remain));
    EXPECT_EQ(remain, TimeSpan::minutes(1));
    EXPECT_FALSE(IsActiveAura(*user, 6, remain));
    // A failed search leaves remain as it was.
    EXPECT_EQ(remain, TimeSpan::minutes(1));
    // The last argument asks for active auras only. Without it the first match wins, even if
    // expired.
    EXPECT_EQ(FindActiveAuraByType(*user, eAURA_TYPE(403), false), &user->AuraData[3]);
    EXPECT_EQ(FindActiveAuraByType(*user, eAURA_TYPE(403), true), &user->AuraData[4]);
    EXPECT_EQ(FindActiveAuraByGroup(*user, 8, false), &user->AuraData[5]);
    EXPECT_EQ(FindActiveAuraByGroup(*user, 8, true), nullptr);
    // Unused entries do not count as members of group 0.
    EXPECT_EQ(FindActiveAuraByGroup(*user, 0, false), nullptr);
}

TEST_F(Records, UpdatesAndFindsEffects)
{
    UpdateEffect(*user, {10, 501, soon});
    UpdateEffect(*user, {11, 502, past});
    // Serial 10 is stored already, so its entry is overwritten and no third one is used.
    UpdateEffect(*user, {10, 501, later});
    EXPECT_EQ(GetEffect_ID(*user, 501), &user->Effect[0]);
    EXPECT_EQ(user->Effect[0].DateTime.nDate, later.nDate);
    // Serial 0 finds the first unused entry.
    EXPECT_EQ(GetEffect_Serial(*user, 0), &user->Effect[2]);
    EXPECT_EQ(GetEffect_Expire(*user), std::vector{&user->Effect[1]});
    // The effect has already expired, so the hour counts from now and not from its old end:
    // 15:00:00 + 3600 seconds is 16:00:00, not 15:59:59. This makes it active again.
    AddTime(user->Effect[1], 3600);
    EXPECT_EQ(GetDateTime(user->Effect[1].DateTime), DateTime(2024, 1, 10, 16));
    EXPECT_TRUE(IsActive(user->Effect[1]));

    // Preset 1 is the current one and preset 2 is not, which the last argument of the searches
    // below distinguishes.
    user->nDeckPreset = 1;
    user->DeckData[1].nEquipEffect[+eEFFECTSLOT::EFFECTSLOT_BODY] = 10;
    user->DeckData[2].nEquipEffect[+eEFFECTSLOT::EFFECTSLOT_STAMP] = 11;
    const auto shown = GetEffectCurrentDeck(*user);
    EXPECT_EQ(shown[0], &user->Effect[2]) << "an empty effect, not null";
    EXPECT_EQ(shown[1], &user->Effect[0]);
    // The result is the slot's index, or -1. Serial 11 is worn only in preset 2, so it is found
    // only when all presets are searched.
    EXPECT_EQ(GetEquipSlotEffect(*user, 10, false), 1);
    EXPECT_EQ(GetEquipSlotEffect(*user, 11, false), -1);
    EXPECT_EQ(GetEquipSlotEffect(*user, 11, true), 3);
    // Empty slots hold serial 0, which must not count as an equipped effect.
    EXPECT_FALSE(IsEquipEffect(*user, 0, true));

    // FindSerial also accepts elements that wrap the effect in a member named goodsData. It
    // compares the serial, here 1 and 3, and not the effect's id, so 4 finds nothing.
    struct Goods
    {
        _EFFECT_DATA goodsData;
    };
    std::vector<Goods> goods{{{1, 2, {}}}, {{3, 4, {}}}};
    EXPECT_EQ(FindSerial(goods, 3), &goods[1]);
    EXPECT_EQ(FindSerial(goods, 4), nullptr);
}

TEST_F(Records, CountsPurchasesAndFindsSales)
{
    GameData::Inst()->StartClientDateTime();
    Frame::run();
    // The frame above has moved the clock to 15:00:01. Setting it back and running another frame
    // makes it 15:00:00 again, the purchase time expected below.
    Time::setUtcNow(DateTime(2024, 1, 10, 14, 59, 59).toUniversal());
    Frame::run();
    UpdateShopData(*user, 7, 2);
    UpdateShopData(*user, 8, 1);
    // A repeated purchase adds to the stored count, 2 + 3 = 5, and does not take a second entry.
    // The visitor below therefore sees shop id 7 once.
    UpdateShopData(*user, 7, 3);
    EXPECT_EQ(GetShopData(*user, 7)->nCount, 5);
    EXPECT_EQ(GetDateTime(GetShopData(*user, 7)->dtBuyTime), DateTime(2024, 1, 10, 15));
    EXPECT_EQ(GetShopData(*user, 9), nullptr);
    std::vector<int> bought;
    GetShopData(*user, [&](const _SHOP_DATA& data) { bought.push_back(data.nShopID); });
    EXPECT_EQ(bought, (std::vector{7, 8}));

    using enum eFACTION;
    // Gender and faction choose the hundreds, from 4 for a female of chaos down to 1 for a male of
    // order, and CLASS_3 gives the final 3.
    for (auto [gender, faction, expected] : {std::tuple(eGENDER::GENDER_FEMALE, FACTION_CHAOS, 403),
                                             {eGENDER::GENDER_FEMALE, FACTION_ORDER, 303},
                                             {eGENDER::GENDER_MALE, FACTION_CHAOS, 203},
                                             {eGENDER::GENDER_MALE, FACTION_ORDER, 103}})
    {
        user->eGender = gender;
        user->eFaction = faction;
        user->eClass = eCLASS::CLASS_3;
        EXPECT_EQ(+GetShopClass(*user), expected);
    }

    _SALE_SHOP_INFO sale{1, 1, past, soon, {}, 0};
    sale.m_SaleShop[2] = {1601, 10};
    sale.m_SaleShop[3] = {1602, 0};
    EXPECT_TRUE(IsSaleTime(sale));
    EXPECT_EQ(GetSaleData(sale, 1601)->nSaleValue, 10);
    EXPECT_EQ(GetSaleData(sale, 1603), nullptr);
    // Only 1601 counts, because the entry of 1602 has a sale value of 0.
    EXPECT_EQ(GetSaleDataCount(sale), 1);
    // Both limits are exclusive: a sale runs only if its start is before now and its end after
    // now.
    sale.dtStartTime = now;
    EXPECT_FALSE(IsSaleTime(sale)) << "starts after this instant";
    sale.dtStartTime = past;
    sale.dtExpireTime = now;
    EXPECT_FALSE(IsSaleTime(sale)) << "ended at this instant";
    // Init clears the sale's entries but keeps its id.
    Init(sale);
    EXPECT_EQ(sale.nSaleID, 1);
    EXPECT_EQ(GetSaleDataCount(sale), 0);

    GameData::Inst()->TestSaleShopInfo(-5, 60);
    EXPECT_TRUE(IsSaleTime(GameData::Inst()->SaleShopInfo));
    GameData::Inst()->TestSaleShopInfo(0, 0);
    EXPECT_FALSE(IsSaleTime(GameData::Inst()->SaleShopInfo));
}

TEST_F(Records, UpdatesAchievementsAndDungeons)
{
    user->AchieveData[1] = {.nAchieveID = 5, .nCount = 1};
    // An update replaces the count, so it is 2 and not 1 + 2. An achievement without an entry,
    // such as 6, is not added.
    UpdateAchieveData(*user, {.nAchieveID = 5, .nCount = 2});
    UpdateAchieveData(*user, {.nAchieveID = 6, .nCount = 2});
    EXPECT_EQ(user->AchieveData[1].nCount, 2);
    EXPECT_TRUE(std::ranges::none_of(user->AchieveData, [](const auto& data) { return data.nAchieveID == 6; }));

    makeAndOpen("[tb_mobile_zone]\ndwID | dw_Group\n201 | 4\n202 | 4\n203 | 5\n");
    // Stores dungeons 202, 203 and 204 with clear counts of 0, 1 and 2. Dungeon 204 has no row in
    // the zone table.
    for (int i = 0; i < 3; ++i) user->DungeonData[i] = {.nDungeonID = 202 + i, .nClearCount = i};
    EXPECT_EQ(GetDungeonData(*user, 203), user->DungeonData.held(1));
    // Id 0 is no dungeon, although unused entries hold it.
    EXPECT_EQ(GetDungeonData(*user, 0), nullptr);
    // Group 4 has zones 201 and 202. Only 202 has a record, so that one is returned.
    EXPECT_EQ(GetDungeonGroupData(*user, 4), user->DungeonData.held(0));
    EXPECT_EQ(GetDungeonGroupData(*user, 6), nullptr);

    auto received = user->DungeonData;
    // Compares the stored list with a received one, entry by entry, and returns the dungeon whose
    // clear count has changed, or 0 if none has.
    EXPECT_EQ(GetDungeonClearStart(*user, received), 0);
    received[2].nClearCount = 9;
    EXPECT_EQ(GetDungeonClearStart(*user, received), 204);
    // Entry 1 now names another dungeon. The comparison stops there and never reaches the new
    // count of 204.
    received[1].nDungeonID = 77;
    EXPECT_EQ(GetDungeonClearStart(*user, received), 0) << "the lists differ before this entry";
}

TEST_F(Records, StoresPetAdventuresAndTheirResults)
{
    using enum eADVENTURE_TYPE;
    using enum eADVENTURE_RESULT;
    const _PET_ADVENTURE_DATA sent{3, eADVENTURE_TYPE_6, eADVENTURE_RESULT_NONE, {41, 42, 0, 0}, later};
    // A remaining time of 0 keeps the date that was sent. With 3600 the end is computed from the
    // clock instead, which gives 16:00:00 on the same day in the text below.
    UpdatePetAdventureData(*user, sent, 0);
    EXPECT_EQ(GetPetAdventureDataOfZonID(*user, 3)->DateTime.nDate, later.nDate);
    UpdatePetAdventureData(*user, sent, 3600);
    // This overload only sets the result of an adventure that is stored. Number 4 is not, and must
    // not take the next entry.
    UpdatePetAdventureData(*user, 3, eADVENTURE_RESULT_SUCCESS_2);
    UpdatePetAdventureData(*user, 4, eADVENTURE_RESULT_FAIL);
    EXPECT_TRUE(IsPetAdventure(*user, 42));
    EXPECT_FALSE(IsPetAdventure(*user, 43));
    EXPECT_EQ(ToString2(user->PetAdventureData[0]),
              "nID:3, eType:eADVENTURE_TYPE_6, eResult:eADVENTURE_RESULT_SUCCESS_2, nPetID:[41,42,0,0], "
              "DateTime:20240110 160000");
    EXPECT_EQ(user->PetAdventureData[1].nID, 0);

    // Only fields that differ are listed, with the old value before the new one. The remaining
    // times, 60 and 50, are passed separately because the record holds only the end.
    EXPECT_EQ(ToStringCompare({sent, 60}, user->PetAdventureData[0], 50),
              "eResult eADVENTURE_RESULT_NONE-> eADVENTURE_RESULT_SUCCESS_2\nDateTime.nDate 20240111-> 20240110\n"
              "DateTime.nTime 0-> 160000\nnRemainTime 60-> 50\n");
    EXPECT_EQ(ToStringCompare({sent, 60}, sent, 60), "");
    // Pet 42 is still listed in the entry, but an entry without a type does not count as an
    // adventure.
    user->PetAdventureData[0].eType = eADVENTURE_TYPE_NONE;
    EXPECT_FALSE(IsPetAdventure(*user, 42));
}

TEST_F(Records, UpdatesTheMonsterBook)
{
    using enum eMONSTERBOOK_REWARD;
    // The area is placed at index 2 on purpose: books are matched by area number, not by position.
    user->MonsterBook[2].nAreaCategory = 9;
    user->MonsterBook[2].MonsterBookData[0] = {101, 1, 5};
    user->MonsterBook[2].eReward[4] = eMONSTERBOOK_REWARD_COMPLETE;

    _MONSTER_BOOK received = user->MonsterBook[2];
    received.MonsterBookData[0].nCount = 6;
    // The new monster is received at index 7 but stored in the first free entry, index 1.
    received.MonsterBookData[7] = {102, 0, 1};
    received.eReward[4] = eMONSTERBOOK_REWARD_RECIEVE;
    std::vector<std::string> heard;
    // Called before the stored entry is overwritten, so it sees the old count of 5 next to the new
    // 6. For a new monster the stored side is still empty.
    auto change = [&](const auto& stored, const auto& data) {
        heard.push_back(ToString2(stored) + " " + ToString2(data));
    };
    // Writes area, index, old state and new state. "9 412" is area 9, reward 4, changed from state
    // 1 to 2.
    auto reward = [&](int32_t area, int32_t index, auto stored, auto state) {
        heard.push_back(std::to_string(area) + " " + std::to_string(index) + std::to_string(+stored) +
                        std::to_string(+state));
    };
    UpdateMonsterBook(*user, std::span(&received, 1), change, reward);
    EXPECT_EQ(heard,
              (std::vector<std::string>{"nMonsterID:101,nLevel:1,nCount:5 nMonsterID:101,nLevel:1,nCount:6",
                                        "nMonsterID:0,nLevel:0,nCount:0 nMonsterID:102,nLevel:0,nCount:1", "9 412"}));
    EXPECT_EQ(FindBookData(user->MonsterBook, 102), &user->MonsterBook[2].MonsterBookData[1]);
    // The same data again changes nothing, so neither callback is called and the count stays at 3.
    UpdateMonsterBook(*user, received, change, reward);
    EXPECT_EQ(heard.size(), 3u);

    std::vector<int> monsters;
    ValidBookData(user->MonsterBook,
                  [&](int32_t book, auto&, auto& data) { monsters.push_back(book + data.nMonsterID); });
    // The callback gets the index of the book, not its area: 2 + 101 = 103 and 2 + 102 = 104.
    // Unused entries are skipped.
    EXPECT_EQ(monsters, (std::vector{103, 104}));

    // Other monsters take every entry of the area, so 101 and 102 find no place and are dropped.
    for (int i = 0; i < 20; ++i) user->MonsterBook[2].MonsterBookData[i].nMonsterID = 200 + i;
    UpdateMonsterBook(*user, received);
    EXPECT_EQ(FindBookData(user->MonsterBook, 101), nullptr) << "the area is full";
    received.nAreaCategory = 10;
    UpdateMonsterBook(*user, received); // an unknown area is logged
}

TEST_F(Records, UpdatesTheGuildStorage)
{
    _MUNPA_STORAGE storage;
    for (auto& item : storage.ItemData) item = {.nItemID = 8, .nCount = 2'000'000'000, .nSerial = 1};
    // Leaves two free slots. Serials 40 and 41 take slots 3 and 5, and serial 42 finds no room and
    // is dropped.
    storage.ItemData[3] = storage.ItemData[5] = {};
    UpdateItemData(storage, {.nItemID = 7, .nCount = 5, .nSerial = 40});
    UpdateItemData(storage, {.nItemID = 7, .nCount = 6, .nSerial = 41});
    UpdateItemData(storage, {.nItemID = 7, .nCount = 9, .nSerial = 42}); // full
    // A known serial has its count replaced, so slot 3 goes from 5 to 1. Serial 0 is ignored.
    UpdateItemData(storage, {.nItemID = 7, .nCount = 1, .nSerial = 40});
    UpdateItemData(storage, {.nItemID = 7, .nCount = 1, .nSerial = 0});
    EXPECT_EQ(GetItemData(storage, 40), 3);
    EXPECT_EQ(GetItemData(storage, 42), -1);
    EXPECT_EQ(EmptyInvenSlot(storage), -1);
    // The last argument is the least count that a single slot must have. Slot 3 has 1 and slot 5
    // has 6, so 2 finds slot 5, and 7 finds nothing although both slots together hold 7.
    EXPECT_EQ(GetItemData_ItemID(storage, 7, 2), &storage.ItemData[5]);
    EXPECT_EQ(GetItemData_ItemID(storage, 7, 7), nullptr);
    EXPECT_EQ(GetItemData_ItemCount(storage, 7), 7);
    // The sum is 156 billion, which does not fit in 32 bits, so the total has to be 64 bits wide.
    EXPECT_EQ(GetItemData_ItemCount(storage, 8), 78 * 2'000'000'000ll);
}

TEST_F(Records, CleansNamesAndFindsEquipment)
{
    _CREATURE_PC creature;
    creature.szName = "  Hero Älf ";
    // Copies five characters, including the null in the middle. Cleaning drops the null and keeps
    // what follows it.
    std::copy_n("AB\0CD", 5, creature.szMark.data());
    ClearEmptySpace(creature);
    // Spaces are removed only at the ends, and letters beyond ASCII become lower case too.
    EXPECT_EQ(creature.szName, "hero älf");
    EXPECT_EQ(creature.szMark, "abcd");

    for (auto& item : creature.EquipItem) item.nSerial = 1;
    for (auto& item : creature.EquipCostume) item.nSerial = 2;
    creature.EquipItem[4].nSerial = 50;
    creature.EquipCostume[1].nSerial = 51;
    creature.SummonPet[1].nPetID = 3;
    creature.SummonPet[1].nEquipPetItem[2] = 52;
    // An item of a pet entry without a pet id does not count as equipped, as serial 53 shows
    // below.
    creature.SummonPet[0].nEquipPetItem[2] = 53; // without a pet
    EXPECT_EQ(GetEquipSlot(creature, 50), 4);
    EXPECT_EQ(GetEquipCostumeSlot(creature, 51), 1);
    EXPECT_TRUE(IsEquip(creature, 50) && IsEquip(creature, 51) && IsEquip(creature, 52));
    EXPECT_FALSE(IsEquip(creature, 53));
}

TEST_F(Records, FindsTheTableRowsOfRecords)
{
    makeAndOpen("[tb_mobile_item]\ndwID | dwUseSkillID | dwItem_Ability_index | dwItem_Random_Ability_index\n"
                "1 | 5 | 21 | 22\n2 | 6 | 99 | 0\n"
                "[tb_mobile_skill]\ndwID\n5\n"
                "[tb_mobile_item_ability]\ndwID\n21\n22\n"
                "[tb_mobile_monster_book]\ndwID | dwAbility1 | dwAbility2 | dwAbility5\n300 | 31 | 32 | 35\n"
                "[tb_mobile_monster_book_ability]\ndwID\n31\n32\n35\n"
                "[tb_mobile_passive]\ndwID | dwability_Id1 | dw_teacher\n400 | 41 | 42\n401 | 41 | 0\n"
                "[tb_mobile_passive_ability]\ndwID\n41\n42\n"
                "[tb_mobile_creature]\ndwID | dwType | dwClass | dwClassifyForce | dwSexType | dwAbility_index\n"
                "1 | 1 | 2 | 1 | 1 | 1001\n"
                "[tb_mobile_creature_ability]\ndwID\n1010\n"
                "[tb_mobile_pet]\ndwID | dwAbility2\n500 | 51\n[tb_mobile_pet_ability]\ndwID\n51\n");
    const _TABLE_ITEM* row;
    const _TABLE_SKILL* skill;
    const _TABLE_ITEM_ABILITY* ability;
    _ITEM_DATA item;
    item.nItemID = 1;
    EXPECT_TRUE(TryGetTableSkill(item, row, skill));
    EXPECT_TRUE(TryGetTableRandomAbility(item, ability));
    EXPECT_EQ(ability->dwID, 22);
    item.nItemID = 2;
    // Item 2 has a row, but its skill 6 does not, so the search for the skill fails.
    EXPECT_FALSE(TryGetTableSkill(item, row, skill));
    // Here the result only tells that the item's row was found. Ability 99 has no row and comes
    // back as null, so callers must test the pointer as well.
    EXPECT_TRUE(TryGetTableAbility(item, row, ability));
    EXPECT_EQ(ability, nullptr);
    item.nItemID = 3;
    EXPECT_FALSE(TryGetTable(item, row));

    // Holds a level and the ids expected for the current and the next ability, with 0 for null.
    // Level 0 has only a next one. Level 5 is the last, so its next is itself, and 7 is treated
    // like 5. A negative level has neither, but the row is still found.
    const std::tuple<int, int, int> levels[] = {{0, 0, 31}, {1, 31, 32}, {5, 35, 35}, {7, 35, 35}, {-1, 0, 0}};
    for (auto [level, current, next] : levels) {
        const _TABLE_MonsterBook_Ability *now, *then;
        EXPECT_TRUE(TryGetTable(_MONSTER_BOOK_DATA{.nMonsterID = 300, .nLevel = level}, now, then));
        EXPECT_EQ(now ? now->dwID : 0, current) << level;
        EXPECT_EQ(then ? then->dwID : 0, next) << level;
    }

    _CREATURE_PC creature;
    creature.eClass = eCLASS::CLASS_2;
    creature.eFaction = eFACTION::FACTION_ORDER;
    creature.eGender = eGENDER::GENDER_MALE;
    creature.nLevel = 10;
    const _TABLE_CREATURE_ABILITY* creatureAbility;
    // Class, faction and gender select the creature's row, and the level counts from its first
    // ability: 1001 + 10 - 1 = 1010. Level 11 would need 1011, which has no row, so the ability is
    // null while the result stays true.
    EXPECT_TRUE(TryGetTableAbility(creature, creatureAbility));
    EXPECT_EQ(creatureAbility->dwID, 1010);
    creature.nLevel = 11;
    EXPECT_TRUE(TryGetTableAbility(creature, creatureAbility));
    EXPECT_EQ(creatureAbility, nullptr);
    // No creature row has this class, so here the search itself fails.
    creature.eClass = eCLASS::CLASS_3;
    EXPECT_FALSE(TryGetTableAbility(creature, creatureAbility));

    const _TABLE_PASSIVE* passive;
    const _TABLE_PASSIVE_ABILITY* passiveAbility;
    EXPECT_TRUE(TryGetTableTeacherAbility({400}, passive, passiveAbility));
    EXPECT_EQ(passiveAbility->dwID, 42);
    // Passive 401 has no teacher ability, which makes this search fail, while its ordinary ability
    // 41 is still found.
    EXPECT_FALSE(TryGetTableTeacherAbility({401}, passive, passiveAbility));
    EXPECT_TRUE(TryGetTableAbility(_PASSIVE_DATA{401}, passive, passiveAbility));

    const _TABLE_Pet* pet;
    const _TABLE_PetAbility* petAbility;
    // Only the second ability is set, so only level 2 yields one. The levels 0, 50 and -1 lie
    // outside the row's abilities and must give null, while the pet's row is found in each case.
    for (int level : {0, 1, 2, 3, 50, -1}) {
        _PET_DATA data;
        data.nPetID = 500;
        data.nLevel = level;
        EXPECT_TRUE(TryGetTableAbility(data, pet, petAbility));
        EXPECT_EQ(petAbility != nullptr, level == 2) << level;
    }
}
