/*
 * Checks the static lookups of TableHelper against small tables written out as text in the tests.
 * Where tables are needed, makeAndOpen takes sections made of a table name, a header line and
 * rows, and the lookups then run on the opened tables, so an expected value can be traced to a row
 * a few lines above it. Later tests follow chains of rows from an item through ability, enchant
 * and level tables, and pin the rounding and the results for ids without a row. The last one works
 * on the tables object itself and swaps shop texts for those of a server cache.
 */
#include "tables/TableHelper.h"
#include "MadeTables.h"
#include "net/protocol/records/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"

using Lookups = MadeTables;

TEST_F(Lookups, FindsTextsAndIcons)
{
    // Item 1 leads through dwIcon_index 5 to the icon name sword_01. Item 2 points to icon 6,
    // which has no row, so its lookup must end in an empty string.
    makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n167 | SR\n215 | Pet\n302 | A spear fighter\n"
                "10241 | Weapon\n10242 | Armour\n"
                "[tb_mobile_item]\ndwID | dwIcon_index | szItemName\n1 | 5 | Sword\n2 | 6 |\n"
                "[tb_mobile_icon]\ndwID | szName\n5 | sword_01\n");
    EXPECT_EQ(TableHelper::GetString(302), "A spear fighter");
    EXPECT_EQ(TableHelper::GetString(303), "");
    // Grade 6 gives the text of row 167. Grade 7 must give "UR" although no row here holds that
    // text, and grade 8 is past the last named grade.
    EXPECT_EQ(TableHelper::GetGradeName(6), "SR");
    EXPECT_EQ(TableHelper::GetGradeName(7), "UR");
    EXPECT_EQ(TableHelper::GetGradeName(8), "");
    EXPECT_EQ(TableHelper::GetClassDescription(eCLASS::CLASS_3), "A spear fighter");
    EXPECT_EQ(TableHelper::GetIconName(1), "sword_01");
    EXPECT_EQ(TableHelper::GetIconName(2), "");
    EXPECT_EQ(TableHelper::GetZoneType(5), eZONETYPE::ZONETYPE_FIELD);

    _TABLE_ITEM item;
    item.dwItemType = eITEMTYPE::ITEMTYPE_EQUIP;
    item.dwEquipItemType = eEQUIPTYPE::EQUIPTYPE_PET_HELMET;
    // The name is put together from two texts, 10242 for the tab and 215 for the pet suffix. A
    // null item falls back to the name of the first tab.
    EXPECT_EQ(TableHelper::GetInventoryTabName(&item), "Armour (Pet)");
    EXPECT_EQ(TableHelper::GetInventoryTabName(nullptr), "Weapon");

    // GetEmotionIndex changes its argument: it cuts out both bracketed words but leaves the spaces
    // around them, hence the double space. One index is returned for the two words, and a second
    // call on the stripped line finds nothing and gives 0.
    std::string line = "Hello (인사) all (박수)!";
    EXPECT_EQ(TableHelper::GetEmotionIndex(line), 807);
    EXPECT_EQ(line, "Hello  all !");
    EXPECT_EQ(TableHelper::GetEmotionIndex(line), 0);
}

TEST_F(Lookups, FindsTabsAndEffectsOfItems)
{
    using enum eITEMTYPE;
    using enum eEQUIPTYPE;
    // The equip type decides the tab for ITEMTYPE_EQUIP, but not for a costume: EQUIPTYPE_WEAPON
    // gives tab 0 with the first and tab 5 with the second. Values outside the expected range,
    // such as type -1 or equip type 30, must also end in tab 5.
    const std::tuple<eITEMTYPE, eEQUIPTYPE, int> tabs[] = {
        {ITEMTYPE_EQUIP, EQUIPTYPE_WEAPON, 0},
        {ITEMTYPE_EQUIP, EQUIPTYPE_BOOTS, 1},
        {ITEMTYPE_EQUIP, EQUIPTYPE_NECKRACE, 2},
        {ITEMTYPE_EQUIP, EQUIPTYPE_NONE, 5},
        {ITEMTYPE_ATTRIBUTE_STONE, EQUIPTYPE_NONE, 3},
        {ITEMTYPE_POTION_HP, EQUIPTYPE_NONE, 4},
        {ITEMTYPE_COSTUME, EQUIPTYPE_WEAPON, 5},
        {ITEMTYPE_GIBO_STONE, EQUIPTYPE_NONE, 4},
        {eITEMTYPE(26), EQUIPTYPE_NONE, 2},
        {eITEMTYPE(100), EQUIPTYPE_NONE, 5},
        {eITEMTYPE(-1), EQUIPTYPE_NONE, 5},
        {ITEMTYPE_EQUIP, eEQUIPTYPE(30), 5},
    };
    for (auto [type, equip, tab] : tabs) {
        _TABLE_ITEM item;
        item.dwItemType = type;
        item.dwEquipItemType = equip;
        EXPECT_EQ(TableHelper::GetInventoryTab(&item), tab) << +type << " " << +equip;
    }
    // This overload takes an item id. No item with this id was made, so the result is the same
    // fallback tab as for unknown types.
    EXPECT_EQ(TableHelper::GetInventoryTab(12345), 5);
    // The pairs 3 and 4, 13 and 14, and 39 and 40 sit on both sides of a step, so moving one of
    // these limits by one breaks the test. Below 4 there is no effect, given as -1, and from 40 on
    // the step stays at 7.
    for (auto [enchant, step] :
         {std::pair(0, -1), {3, -1}, {4, 0}, {7, 1}, {13, 2}, {14, 3}, {19, 4}, {25, 5}, {39, 6}, {40, 7}, {100, 7}})
        EXPECT_EQ(TableHelper::GetWeaponFXStep(enchant), step) << enchant;
}

TEST_F(Lookups, FindsCreaturesSkillsAndLevels)
{
    // Lines with an equals sign before the header give one value to the rows of that table, so the
    // four creatures share type, class, force and sex and differ in their level limit. A list of
    // numbers in one cell fills an array, as for the ten pet abilities.
    makeAndOpen(
        "[tb_mobile_creature]\ndwType = CHARACTER\ndwClass = 1\ndwClassifyForce = 2\ndwSexType = 1\n"
        "dwID | dwLevel_Max\n1 | 30\n2 | 10\n3 | 40\n4 | 60\n"
        "[tb_mobile_skill_book]\ndwID | dwCategory\n1100101 | 1001\n1200101 | 1002\n"
        "[tb_mobile_skill]\ndwID | szSkillName\n1100101 | Slash\n9 | Bite\n"
        "[tb_mobile_passive]\ndwID | szPassiveName\n1200101 | Thick skin\n8 | Calm\n"
        "[tb_mobile_monster_book]\ndwID | dwBook_value1 | dwBook_value2 | dwBook_value10 | dwAbility1 | dwAbility10\n"
        "5 | 10 | 20 | 100 | 1 | 10\n"
        "[tb_mobile_monster_book_ability]\ndwID\n1\n10\n"
        "[tb_mobile_pet]\ndwID | petinfo.ability\n3 | 31 32 33 34 35 36 37 38 39 40\n"
        "[tb_mobile_pet_ability]\ndwID\n31\n40\n");
    // Of the limits 30, 10, 40 and 60, the greatest that does not exceed 50 is 40, which belongs
    // to row 3.
    EXPECT_EQ(TableHelper::FindCreatureTable(1, 2, 1, 50)->dwID, 3);
    EXPECT_EQ(TableHelper::FindCreatureTable(1, 2, 1, 5)->dwID, 1) << "the first, if none is low enough";
    EXPECT_EQ(TableHelper::FindCreatureTable(2, 2, 1, 50), nullptr);

    // These pointers start without a value, so GetSkillTable has to set the three of them even
    // when it returns false, as for ids 7 and 0.
    const _TABLE_SKILL_BOOK* book;
    const _TABLE_SKILL* skill;
    const _TABLE_PASSIVE* passive;
    const std::tuple<int, bool, bool, bool> skills[] = {{1100101, true, true, false}, {1200101, true, false, true},
                                                        {9, false, true, false},      {8, false, false, true},
                                                        {7, false, false, false},     {0, false, false, false}};
    for (auto [id, hasBook, isSkill, isPassive] : skills) {
        // The result depends on a skill or passive being found. The book is reported separately:
        // id 9 has none and still succeeds.
        EXPECT_EQ(TableHelper::GetSkillTable(id, book, skill, passive), isSkill || isPassive) << id;
        EXPECT_EQ(std::tuple(book != nullptr, skill != nullptr, passive != nullptr),
                  std::tuple(hasBook, isSkill, isPassive))
            << id;
    }

    uint32_t needed;
    const _ABILITY_INFO *before, *after;
    // The level selects the value needed for the next step and the abilities on either side. At
    // level 0 that is dwBook_value1 = 10, with ability 1 still ahead; at level 1 it is
    // dwBook_value2 = 20, with ability 1 behind. Only abilities 1 and 10 have rows, which explains
    // the null pointers in between. Level 99 is treated like level 10, the last one.
    const std::tuple<int, uint32_t, bool, bool> levels[] = {{0, 10, false, true},
                                                            {1, 20, true, false},
                                                            {9, 100, false, true},
                                                            {10, 100, true, false},
                                                            {99, 100, true, false}};
    for (auto [level, value, hasBefore, hasAfter] : levels) {
        EXPECT_TRUE(TableHelper::GetMonsterBookLevelInfo(5, level, needed, before, after));
        EXPECT_EQ(std::tuple(needed, before != nullptr, after != nullptr), std::tuple(value, hasBefore, hasAfter))
            << level;
    }

    const _TABLE_Pet::_PetInfo *current, *next;
    const _TABLE_PetAbility *ability, *nextAbility;
    const _TABLE_CREATURE_ABILITY* creature;
    auto pet = [&](int level) {
        return TableHelper::GetPetLevelInfo(3, level, current, next, ability, nextAbility, creature);
    };
    // The pointers are dereferenced right below, so a failure has to end the test here.
    ASSERT_TRUE(pet(0));
    // Level 0 still has a record, one whose ability is 0, while the next ability is already the
    // first of the ten.
    EXPECT_EQ(current->ability, 0);
    EXPECT_EQ(nextAbility->dwID, 31);
    pet(10);
    EXPECT_EQ(ability->dwID, 40);
    EXPECT_EQ(next, nullptr);
    // A level beyond the tenth still returns true because the pet exists, so callers must check
    // current for null as well.
    EXPECT_TRUE(pet(11));
    EXPECT_EQ(current, nullptr);
}

TEST_F(Lookups, ComputesItemAbilities)
{
    // The ids are chosen to be reached by calculation: armour with enchant 3 uses enchant row
    // 2003, and property level 2 uses row 501, which is 500 + 2 - 1. Enchant and level values
    // count in ten-thousandths, so 500 means 5 percent.
    makeAndOpen(R"(
[tb_mobile_item]
dwID | dwItemType               | dwmaterialType       | dwGrade | dwItem_Ability_index | dwitem_Property_Ab_Id
1    | ITEMTYPE_EQUIP           | MATERIALTYPE_ARMOR   | 3       | 10                   | 500
2    | ITEMTYPE_ATTRIBUTE_STONE | MATERIALTYPE_STONE   | 2       | 20                   |
3    | ITEMTYPE_ATTRIBUTE_STONE | MATERIALTYPE_STONE   | 2       | 99                   |
[tb_mobile_item_ability]
dwID | info
10   | HEALTH_POINT=20 PHYSICAL_DEFENCE=105 OFFENCE_RANGE=50 BATTLE_POWER=1000
20   | PHYSICAL_DEFENCE=10.7 OFFENCE_RANGE=3
[tb_mobile_enchant]
dwID | dwenchant_value
2003 | 500
[tb_mobile_item_level]
dwID | dwenchant_value | dwgrade3
1    | 100             | 40
2    | 200             | 90
[tb_mobile_stone_level]
dwID | dwenchant_value | dwgrade2
1    | 1000            | 7
[tb_mobile_property_ability]
dwID | info
501  | HITRATE=4
700  | HITRATE=30
)");
    _ITEM_DATA item;
    item.nItemID = 1;
    _ABILITY_INFO base, added;
    // Runs the whole calculation again on the current state of item, so the steps below build on
    // each other and their order matters.
    auto addedTo = [&](eABILITY ability) {
        EXPECT_TRUE(TableHelper::GetItemAbility(item, base, added));
        return added.value[+ability];
    };
    using enum eABILITY;
    EXPECT_EQ(addedTo(HEALTH_POINT), 0);
    EXPECT_EQ(base.value[+HEALTH_POINT], 20);
    item.nEnchant = 3;
    EXPECT_EQ(addedTo(HEALTH_POINT), 1);
    // 105 * 500 / 10000 = 5.25, of which the fraction is dropped.
    EXPECT_EQ(addedTo(PHYSICAL_DEFENCE), 5) << "5.25";
    item.nLevel = 2;
    // Level 2 adds 105 * 200 / 10000 = 2.1, and 5.25 + 2.1 = 7.35 gives 7.
    EXPECT_EQ(addedTo(PHYSICAL_DEFENCE), 7) << "plus 2.1";
    // The second slot is filled while the first is not set, so a gap must not stop the search for
    // stones.
    item.StoneData[1] = {};
    item.StoneData[1].nItemID = 2;
    // Added up first, 7.35 + 10.7 = 18.05 would give 18. The expected 17 shows that fractions are
    // dropped before the parts are summed.
    EXPECT_EQ(addedTo(PHYSICAL_DEFENCE), 17) << "plus 10.7, rounded down";
    item.StoneData[1].nLevel = 1;
    // Stone level 1 raises the stone's own value by 10 percent, and 10.7 + 1.07 = 11.77 counts as
    // 11 on top of 7.
    EXPECT_EQ(addedTo(PHYSICAL_DEFENCE), 18) << "plus 1.07";
    // The range stays as it is: neither the 7 percent of the item's 50 nor the stone's 3 is added.
    EXPECT_EQ(addedTo(OFFENCE_RANGE), 0);
    item.nRandomAbility[4] = 700;
    item.nRandomAbility[0] = 701;
    item.nPropertyLevel = 2;
    // Row 700 gives 30 and property row 501 gives 4. Random ability 701 has no row and is passed
    // over without failing the call.
    EXPECT_EQ(addedTo(HITRATE), 34);

    std::map<int, float> told;
    TableHelper::GetItemAbility(item, [&](int ability, float own, float more) { told[ability] = own + more; });
    // Comparing the whole map also proves that abilities without a value are not reported. Battle
    // power is 1000 plus 5 and 2 percent, which makes 1070.
    EXPECT_EQ(told, (std::map<int, float>{{+HEALTH_POINT, 21},
                                          {+PHYSICAL_DEFENCE, 123},
                                          {+OFFENCE_RANGE, 50},
                                          {+HITRATE, 34},
                                          {+BATTLE_POWER, 1070}}));

    item.StoneData[0].nItemID = 3;
    EXPECT_FALSE(TableHelper::GetItemAbility(item, base, added)) << "a stone without abilities";
    item = {};
    item.nItemID = 1;
    item.nEnchant = 4;
    int wrong = 0;
    // Enchant 4 would need row 2004, which does not exist. The ability callback must then stay
    // silent and the error callback must receive the id of the item.
    TableHelper::GetItemAbility(
        item, [](int, float, float) { FAIL(); }, [&](int id, int) { wrong = id; });
    EXPECT_EQ(wrong, 1) << "no such enchant";
    item.nItemID = 2;
    item.nEnchant = 1;
    EXPECT_FALSE(TableHelper::GetItemAbility(item, base, added)) << "stones have no enchantments";

    // The column follows the grade of the item: grade 3 reads dwgrade3 and the grade 2 stone reads
    // dwgrade2 of the stone table. Each list starts with 0 for the first level, and an unknown
    // item gets 0 and 1.
    EXPECT_EQ(TableHelper::GetItemGradeExpSet(1), (std::vector<uint64_t>{0, 40, 90}));
    EXPECT_EQ(TableHelper::GetItemGradeExpSet(2), (std::vector<uint64_t>{0, 7}));
    EXPECT_EQ(TableHelper::GetItemGradeExpSet(9), (std::vector<uint64_t>{0, 1}));
}

TEST_F(Lookups, ComputesTreasureAbilities)
{
    // Treasures have level and enchant tables of their own. Enchant 4 uses row 1004, and the
    // values again count in ten-thousandths.
    makeAndOpen(R"(
[tb_mobile_gibo_ability]
dwID | info
5    | HEALTH_POINT=1000 OFFENCE_RANGE=10
[tb_mobile_gibo_level]
dwID | dwEnchant_value | dwGibo
2    | 255             | 100 200.5
[tb_mobile_gibo_enchant]
dwID | dwEnchant_value
1004 | 1000
[tb_mobile_gibo]
dwID | dwGroup_no
102  | 2
)");
    _GIBO_DATA treasure;
    treasure.nLevel = 2;
    treasure.nLevelAbility = 5;
    treasure.nEnchant = 4;
    treasure.nEnchantAbility = 5;
    std::vector<float> told;
    auto tell = [&](const _ABILITY_INFO& base, const _ABILITY_INFO& added) {
        told.insert(told.end(), {base.value[0], added.value[0], added.value[16]});
    };
    TableHelper::GetItemAbility(treasure, tell, tell, tell);
    // The level is told first, then the enchant. The level adds 1000 * 255 / 10000 = 25.5, told as
    // 26, so treasures round where items drop the fraction. The enchant adds 1000 * 1000 / 10000 =
    // 100.
    EXPECT_EQ(told, (std::vector<float>{1000, 26, 0, 1000, 100, 0})) << "without stones";
    treasure.nLevelAbility = 6;
    // Ability 6 has no row, so tell is not called. The empty callbacks for enchant and stones must
    // be accepted although the enchant ability is still set.
    TableHelper::GetItemAbility(treasure, tell, {}, {});
    EXPECT_EQ(told.size(), 6u) << "a missing row is not reported";
    // Group 2 of treasure 102 selects the second number of dwGibo, 200.5, which is cut to 200.
    EXPECT_EQ(TableHelper::GetTreasureExpSet(102), (std::vector<uint64_t>{0, 200}));
    EXPECT_EQ(TableHelper::GetTreasureExpSet(103), (std::vector<uint64_t>{0}));
}

TEST_F(Lookups, FindsPackClassesAndPrices)
{
    // Pack 1 leads to class row 7. Its count type comes straight from row 7 of the 02 table, but
    // its count takes a detour through the groups of the 01 table: the first group is 9, whose
    // count is 5.
    makeAndOpen(R"(
[tb_mobile_item_pack_class]
dwID | dwRSwordMan
1    | 7
2    | 8
[tb_mobile_item_pack_class_01]
dwID | dwItemGroupIndex
7    | 9 10
[tb_mobile_item_pack_class_02]
dwID | dwCountType | dwCount
7    | 3           | 1
9    | 1           | 5
[tb_mobile_property_enchant]
dwID | dwPropertyRate | dwAddRate | dwReqGold
4    | 1000 2000      | 50        | 100 200
)");
    EXPECT_EQ(TableHelper::GetItemPackClassCountType(1), 3);
    // Pack 2 leads to row 8, which neither of the two further tables has, so the type falls back
    // to 0 and the count below to 1.
    EXPECT_EQ(TableHelper::GetItemPackClassCountType(2), 0);
    EXPECT_EQ(TableHelper::GetItemPackClassCount(1), 5);
    EXPECT_EQ(TableHelper::GetItemPackClassCount(2), 1);
    EXPECT_EQ(TableHelper::GetItemPackLevelCount(1, 10), 1);

    float rate, more;
    int32_t gold;
    // Steps count from one, so 2 picks the second entries: a rate of 2000 becomes 20 percent and
    // the gold is 200.
    TableHelper::GetItemPropertEnchant(4, 2, 2, rate, more, gold);
    EXPECT_EQ(std::tuple(rate, more, gold), std::tuple(20.f, 0.f, 200));
    // Step 0 and the unknown id below must overwrite the three outputs with zeros, or the values
    // of the previous call would remain.
    TableHelper::GetItemPropertEnchant(4, 0, 0, rate, more, gold);
    EXPECT_EQ(std::tuple(rate, more, gold), std::tuple(0.f, 0.f, 0));
    TableHelper::GetItemPropertEnchant(5, 1, 1, rate, more, gold);
    EXPECT_EQ(std::tuple(rate, more, gold), std::tuple(0.f, 0.f, 0));
}

TEST_F(Lookups, ServerTextsReplaceShopTexts)
{
    makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n1 | Yes\n"
                "[tb_mobile_shop]\ndwShopID | szShopName | szDescription\n1 | Old | Old text\n2 | Kept | \n");
    auto texts = std::make_unique<TableCache<_TABLE_SHOP_STRING>>("tb_shop_string");
    _TABLE_SHOP_STRING row;
    row.szShopNameEnglish = "New";
    row.szShopNameTaiwan = "新";
    texts->Add(1, row);
    // There is no shop 3, so a server row without a counterpart must do no harm.
    texts->Add(3, row);
    tables->mTableShopString = std::move(texts);
    tables->UpdateLanguage();
    EXPECT_EQ(tables->mTableShop[1].ShopName(), "New");
    // The server row replaces the whole entry: its description was not set, which shows as "null"
    // instead of the old text.
    EXPECT_EQ(tables->mTableShop[1].Description(), "null");
    EXPECT_EQ(tables->mTableShop[2].ShopName(), "Kept");
    Localization::setLanguage("zh-TW");
    tables->UpdateLanguage();
    EXPECT_EQ(tables->mTableShop[1].ShopName(), "新");

    // After a restart, the game's texts are loaded again, without another request to the server.
    Localization::load(folder.path / "texts.txt");
    Localization::setLanguage("en");
    // Proves that loading the texts undid the replacement, so the "New" below can come only from
    // RequestTable.
    ASSERT_EQ(tables->mTableShop[1].ShopName(), "Old");
    tables->mTableEventString = std::make_unique<TableCache<_TABLE_EVENT_STRING>>("tb_event_string");
    tables->RequestTable();
    EXPECT_EQ(tables->mTableShop[1].ShopName(), "New");
}
