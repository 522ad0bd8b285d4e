#include "engine/App.h"
#include "engine/Files.h"
#include "engine/ui/Atlas.h"
#include "MadeTables.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/SqliteDatabase.h"

using ContentTables = MadeTables;

TEST_F(ContentTables, BecomeTheDatabaseAndItsTexts)
{
    makeAndOpen(R"(
# Swords
[tb_mobile_item]
dwItemType = ITEMTYPE_EQUIP
szItemComment = For beginners\nand others.

dwID | szItemName | szItemName zh-TW | dwGrade
1    | Iron Sword | 鐵劍              | 2
2    | Axe        |                  |

[tb_mobile_item_ability]
dwID | info
1    | HEALTH_POINT=120 HITRATE=0.5

[tb_mobile_zone]
dwID | dungeon_reward.dwIndex | dungeon_reward.dwValue
101  | 7 8                    | 1

[tb_mobile_pet]
dwID | petinfo.level
1    | 1 2 3

[tb_mobile_set_item_group]
dwID | dwSetID
1    | 5 6 7
2    | 5
)");
    const _TABLE_ITEM& sword = tables->mTableItem[1];
    EXPECT_EQ(sword.dwItemType, eITEMTYPE::ITEMTYPE_EQUIP);
    EXPECT_EQ(sword.dwGrade, 2u);
    EXPECT_EQ(sword.szItemName, "tb_mobile_item_szItemName1");
    EXPECT_EQ(sword.ItemName(), "Iron Sword");
    EXPECT_EQ(sword.ItemComment(), "For beginners\nand others.");
    Localization::setLanguage("zh-TW");
    EXPECT_EQ(sword.ItemName(), "鐵劍");
    EXPECT_EQ(tables->mTableItem[2].ItemName(), "Axe");

    EXPECT_EQ(tables->mTableItemAbility[1].info.value[+eABILITY::HEALTH_POINT], 120);
    EXPECT_EQ(tables->mTableItemAbility[1].info.value[+eABILITY::HITRATE], 0.5f);
    EXPECT_EQ(tables->mTableZone[101].dungeon_reward[1].dwIndex, 8);
    EXPECT_EQ(tables->mTableZone[101].dungeon_reward[1].dwValue, 0);
    EXPECT_EQ(tables->mTablePet[1].petinfo[3].level, 3) << "the first entry is that of level 0";
    EXPECT_EQ(tables->mTableSetItemGroup[2].dwSetID.size(), 3u) << "as long as the longest";
}

TEST_F(ContentTables, MistakesAreNamedWithTheirPlaces)
{
    try {
        make("a | b\n"
             "[tb_mobile_item]\n"
             "dwID | dwGrad | dwItemType\n"
             "1 | 2 |\n"
             "2 | | ITEMTYPE_SWORD\n"
             "3 | | | 4\n"
             "4\n"
             "4\n"
             "[tb_mobile_items]\ndwID\n1\n"
             "[tb_mobile_exp]\ndwExp_max | dwskillpoint\n5 | 6\n"
             "[tb_mobile_creature]\ndwID | dwSkill_index | fHeight\n1 | 1 2 3 4 5 6 | \n2 | | tall\n3 | 99999999999\n"
             "[tb_mobile_star_ability]\ndwID | info\n1 | LUCK=3\n");
        FAIL();
    } catch (const ContentError& error) {
        EXPECT_STREQ(error.what(), R"(rows.txt:1: A row belongs below the [name] of its table
rows.txt:6: There are more cells than columns
rows.txt:17: 'dwSkill_index' has 5 entries at most
rows.txt:18: 'tall' is no number
rows.txt:19: '99999999999' is too great
rows.txt:4: There is no column 'dwGrad' in tb_mobile_item
rows.txt:5: 'ITEMTYPE_SWORD' is no number and no name of a value
rows.txt:8: There is a row 4 in tb_mobile_item already
rows.txt:14: A row needs its dwID
rows.txt:22: 'LUCK=3' is no ability with its value
rows.txt:11: There is no table 'tb_mobile_items'
)");
    }
    EXPECT_FALSE(std::filesystem::exists(database));
}

TEST_F(ContentTables, TheSameRowsMakeTheSameFile)
{
    make("[tb_mobile_exp]\ndwID | dwExp_max\n1 | 100\n");
    const std::string first = readFile(database);
    make("[tb_mobile_exp]\ndwID | dwExp_max\n1 | 100\n");
    EXPECT_EQ(readFile(database), first) << "or every start would bring a new version to download";
}

/// The rows of content/tables name each other by number.
TEST_F(ContentTables, WhatTheGamesRowsReferToIsThere)
{
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    struct Reference
    {
        const char *table, *column, *target, *condition = "1";
    };
    const Reference references[] = {
        {"tb_mobile_startequip", "dwEquipSlot_1", "tb_mobile_item"},
        {"tb_mobile_startequip", "dwEquipSlot_2", "tb_mobile_item"},
        {"tb_mobile_makequip", "dwEquipSlot_1", "tb_mobile_item"},
        {"tb_mobile_makequip", "dwskill_1", "tb_mobile_skill"},
        {"tb_mobile_item", "dwIcon_index", "tb_mobile_icon"},
        {"tb_mobile_item", "dwItem_Ability_index", "tb_mobile_item_ability", "dwItemType NOT IN (2, 29, 30)"},
        {"tb_mobile_item", "dwItem_Ability_index", "tb_mobile_skill_book", "dwItemType = 30"},
        {"tb_mobile_creature", "dwAbility_index", "tb_mobile_creature_ability"},
        {"tb_mobile_creature", "dwBasicSkill_index", "tb_mobile_skill"},
        {"tb_mobile_skill", "dwIcon_index", "tb_mobile_icon"},
        {"tb_mobile_creature", "dwIcon_index", "tb_mobile_icon"},
        {"tb_mobile_pet", "dwIcon", "tb_mobile_icon"},
        {"tb_mobile_pet", "dwcreatureID1", "tb_mobile_creature"},
        {"tb_mobile_pet", "dwAbility1", "tb_mobile_pet_ability"},
        {"tb_mobile_skill_book", "dwSkillID", "tb_mobile_skill", "dwCategory % 100 <> 2"},
        {"tb_mobile_skill_book", "dwSkillID", "tb_mobile_passive", "dwCategory % 100 = 2"},
        {"tb_mobile_skill_book", "dwReqItem", "tb_mobile_item"},
        {"tb_mobile_passive", "dwIcon_index", "tb_mobile_icon"},
        {"tb_mobile_passive", "dwability_Id1", "tb_mobile_passive_ability"},
        {"tb_mobile_skill_book", "dwReqSkill", "tb_mobile_skill"},
        {"tb_mobile_position", "npcID1", "tb_mobile_creature"},
        {"tb_mobile_position", "nZone_Number", "tb_mobile_zone"},
        {"tb_mobile_regen", "dwZone_Number", "tb_mobile_zone"},
        {"tb_mobile_warp_zone", "dwWarpZoneNumber", "tb_mobile_zone"},
        {"tb_mobile_trigger_event", "dwTrgEventValue", "tb_mobile_warp_zone"},
        {"tb_mobile_enchant", "dwitem_id.1", "tb_mobile_item"},
    };
    SqliteDatabase db;
    db.Open(database);
    for (const auto& [table, column, target, condition] : references) {
        const std::string from = " FROM " + std::string(table) + " WHERE " + condition + " AND `" + column + "` <> 0";
        EXPECT_GT(db.ExecuteQuery("SELECT count(*) AS n" + from)[0]["n"].toInt(), 0) << table << "." << column;
        for (const Json& row : db.ExecuteQuery("SELECT *" + from + " AND `" + column + "` NOT IN (SELECT dwID FROM " +
                                               std::string(target) + ")"))
            ADD_FAILURE() << table << "." << column << " is in no row of " << target << ": " << row.toText();
    }
}

TEST_F(ContentTables, EveryIconIsDrawnInAllItsForms)
{
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    SqliteDatabase db;
    db.Open(database);
    for (const Json& row : db.ExecuteQuery("SELECT * FROM tb_mobile_icon"))
        for (const char* column : {"szAtlasPath", "szCircleAtlasPath"})
            for (const std::string form : {"", "_d"}) {
                const std::string path = row[column].toText(), name = row["szName"].toText() + form;
                const auto atlas = Assets::load<Atlas>(path.substr(0, path.rfind('.')) + form + ".asset");
                EXPECT_TRUE(atlas && atlas->find(name)) << path << " " << name;
            }
}
