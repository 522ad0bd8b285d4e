/*
 * Checks how text files with table rows become an SQLite database, and which mistakes stop that.
 * make() and makeTables() read the rows and either write the database or throw one ContentError
 * that lists the mistakes with file and line; open() and makeAndOpen() fill the tables that the
 * tests then query. The first tests use a few rows of their own, the later ones mostly the content
 * of the game, partly copied and extended by a mine.txt. An edit of the game content can therefore
 * fail tests here without any change of code.
 */
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/ui/Atlas.h"
#include "MadeTables.h"
#include "net/protocol/records/Items.h"
#include "player/Currencies.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/TextRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableHelper.h"

#include <regex>
#include <set>

using ContentTables = MadeTables;

TEST_F(ContentTables, CreatesTheDatabaseAndTexts)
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
    // The table has no such column: the line 'dwItemType = ITEMTYPE_EQUIP' above the header gives
    // the value to the rows.
    EXPECT_EQ(sword.dwItemType, eITEMTYPE::ITEMTYPE_EQUIP);
    EXPECT_EQ(sword.dwGrade, 2u);
    // The field holds a key made of table, column and dwID, not the text. ItemName() looks the key
    // up in the current language, which is why the same row gives another name after
    // setLanguage().
    EXPECT_EQ(sword.szItemName, "tb_mobile_item_szItemName1");
    EXPECT_EQ(sword.ItemName(), "Iron Sword");
    // Inside the raw string the \n is a backslash and a letter, while here it is a real line
    // break, so this also checks the conversion.
    EXPECT_EQ(sword.ItemComment(), "For beginners\nand others.");
    Localization::setLanguage("zh-TW");
    EXPECT_EQ(sword.ItemName(), "鐵劍");
    // Row 2 has an empty zh-TW cell, so the text of the plain column has to step in.
    EXPECT_EQ(tables->mTableItem[2].ItemName(), "Axe");

    EXPECT_EQ(tables->mTableItemAbility[1].info.value[+eABILITY::HEALTH_POINT], 120);
    EXPECT_EQ(tables->mTableItemAbility[1].info.value[+eABILITY::HITRATE], 0.5f);
    EXPECT_EQ(tables->mTableZone[101].dungeon_reward[1].dwIndex, 8);
    // The lists of a row may differ in length: dwIndex has the two entries 7 and 8, dwValue only
    // one, and the missing second value is read as 0.
    EXPECT_EQ(tables->mTableZone[101].dungeon_reward[1].dwValue, 0);
    EXPECT_EQ(tables->mTablePet[1].petinfo[3].level, 3) << "the first entry is for level 0";
    EXPECT_EQ(tables->mTableSetItemGroup[2].dwSetID.size(), 3u) << "all lists have the length of the longest";
}

TEST_F(ContentTables, ReportsErrorsWithFileAndLine)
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
        // The whole text is compared, including the order, which is not that of the lines: 1, 6,
        // 17, 18 and 19 come before 4. Moving a check to another stage changes this list even if
        // the same mistakes are found. It also shows that one mistake does not hide the later
        // ones.
        EXPECT_STREQ(error.what(), R"(rows.txt:1: A row belongs below the [name] of its table
rows.txt:6: There are more cells than columns
rows.txt:17: 'dwSkill_index' has 5 entries at most
rows.txt:18: 'tall' in 'fHeight' is not a number
rows.txt:19: '99999999999' is too large for 'dwSkill_index'
rows.txt:4: There is no column 'dwGrad' in tb_mobile_item
rows.txt:5: 'ITEMTYPE_SWORD' in 'dwItemType' is not a number or the name of a value
rows.txt:8: There is a row 4 in tb_mobile_item already: rows.txt:7
rows.txt:14: A row needs its dwID
rows.txt:22: 'LUCK=3' is not an ability with a value
rows.txt:11: There is no table 'tb_mobile_items'
)");
    }
    EXPECT_FALSE(std::filesystem::exists(database));
}

TEST_F(ContentTables, AcceptsOnlyUtf8WithOptionalByteOrderMark)
{
    const std::string rows = "[tb_mobile_exp]\ndwID | dwExp_max\n1 | 100\n";
    makeAndOpen("\uFEFF" + rows);
    EXPECT_EQ(tables->mTableExp[1].dwExp_max, 100);
    std::string utf16;
    // Adding a zero byte after each ASCII letter gives the text in UTF-16 with the low byte first.
    for (const char letter : rows) utf16 += {letter, '\0'};
    // UTF-16 without a mark consists of ASCII and zero bytes here, which are valid UTF-8 by
    // themselves, so the zeros must be noticed too. In the last case the only wrong byte is in a
    // comment: E9 would begin a longer sequence, but the text ends there.
    for (const std::string& other : {"\xFF\xFE" + utf16, utf16, rows + "# Caf\xE9"}) {
        try {
            make(other);
            // Unlike FAIL(), this does not leave the test, so the remaining encodings are still
            // tried.
            ADD_FAILURE() << other;
        } catch (const ContentError& error) {
            EXPECT_STREQ(error.what(), "rows.txt: The file is not encoded in UTF-8\n");
        }
    }
}

TEST_F(ContentTables, RejectsOversizedTables)
{
    // Neither text reaches largestTables alone. Only both together with the rest of the rows
    // exceed it, so the limit has to apply to the sum and not to a single cell.
    const std::string scene(largestTables / 2, 's');
    EXPECT_THROW(make("[tb_mobile_zone]\ndwID | szScene\n1 | " + scene + "\n2 | " + scene + "\n"), ContentError);
}

TEST_F(ContentTables, EqualRowsCreateIdenticalFiles)
{
    make("[tb_mobile_exp]\ndwID | dwExp_max\n1 | 100\n");
    // The bytes must be kept before the second make() writes to the same path. Anything that
    // varies between runs, such as a time or the order of a hash table, would make the two files
    // differ.
    const std::string first = readFile(database);
    make("[tb_mobile_exp]\ndwID | dwExp_max\n1 | 100\n");
    EXPECT_EQ(readFile(database), first) << "each start would create a new version to download";
}

TEST_F(ContentTables, ReportsColumnsOfUndeclaredLanguages)
{
    const auto content = folder.path / "content";
    create_directories(content / "texts");
    // The stream is a temporary that closes at the end of the statement, so the file is complete
    // when makeTables() reads it.
    std::ofstream(content / "texts" / "german.txt") << "\ufefflanguage de = German\n"; // as some editors save it
    // make() accepts the unknown language; it is makeTables() with the content folder that rejects
    // it. Of the three languages only 'dd' is reported: 'de' is declared by german.txt, and
    // 'zh-TW' needs no file.
    make("[tb_mobile_string]\ndwIndex | szText | szText de | szText zh-TW | szText dd\n1 | Sea | Meer | 海 | Meer\n");
    try {
        makeTables(content, database, folder.path / "texts.txt", content);
        FAIL();
    } catch (const ContentError& error) {
        EXPECT_STREQ(error.what(), "rows.txt:2: No file in texts/ declares the language 'dd' of 'szText'\n");
    }
}

/// Tests the check of references that runs when content is packed.
TEST_F(ContentTables, ReportsReferencesToMissingRowsAndFiles)
{
    const auto content = folder.path / "content";
    for (const char* const file :
         {"scenes/Vale.json", "Images/Vale.png", "monster/Boar.json", "Character/PC_K/Parts_M/Robe.json"})
    {
        create_directories((content / file).parent_path());
        std::ofstream(content / file) << "{}";
    }
    // An .asset path in tb_mobile_icon is looked up as a .json file. 'boar' is in Icons.json but
    // not in Round.json, so row 1 is reported for its second atlas only.
    std::ofstream(content / "Icons.json") << R"({"boar": {}})";
    std::ofstream(content / "Round.json") << "{}";
    // Valid references stand beside broken ones. The 0 in '0 7' and in weaponmesh names nothing
    // and is not reported, and monster/boar finds Boar.json despite the capital letter. The clear
    // type decides what a quest value refers to: 9 is reported as a missing creature with type 12,
    // but not with type 110.
    const char* const rows = R"([tb_mobile_zone]
dwID | szScene | szBGM1
1    | Vale    |
2    | Hill    | Hill.ogg
[tb_mobile_icon]
dwID | szAtlasPath | szCircleAtlasPath | szName
1    | Icons.asset | Round.asset       | boar
[tb_mobile_creature]
dwID | szMonsterLook | dwIcon_index | dwdrop_index2 | dwSkill_index
1    | monster/boar  | 1            | 5             |
2    | monster/wolf  | 3            |               | 0 7
[tb_mobile_item]
dwID | body_mesh | weaponmesh | dwItemType
5    | Robe      | 0          | ITEMTYPE_MATERIAL
6    | Gown      |            | ITEMTYPE_MATERIAL
[tb_mobile_position]
dwID | npcID1 | nZone_Number | dwReqQuest
1    | 1      | 1            | 98
2    | 4      | 1            |
[tb_mobile_quest]
dwID | QuestMission._dwClearType | QuestMission._dwValue | dwQuestNextID | dwTalkStart_3
1    | 110 12                    | 9 1                   | 99            |
2    | 12                        | 9                     | 1             | 7
)";
    make(rows);
    App::setContentPath(content); // the client has no content of its own
    try {
        makeTables(content, database, folder.path / "texts.txt", content);
        FAIL();
    } catch (const ContentError& error) {
        EXPECT_STREQ(error.what(), R"(rows.txt:11: 'dwIcon_index' names row 3 of tb_mobile_icon, which does not exist
rows.txt:11: 'szMonsterLook' names monster/wolf.json, which does not exist
rows.txt:11: 'dwSkill_index' names row 7 of tb_mobile_skill, which does not exist
rows.txt:15: 'body_mesh' names Character/*/Gown.json, which does not exist
rows.txt:19: 'npcID1' names row 4 of tb_mobile_creature, which does not exist
rows.txt:18: 'dwReqQuest' names row 98 of tb_mobile_quest, which does not exist
rows.txt:23: 'QuestMission._dwValue' names row 9 of tb_mobile_creature, which does not exist
rows.txt:23: 'dwTalkStart_3' names row 7 of tb_mobile_questtalk, which does not exist
rows.txt:22: 'dwQuestNextID' names row 99 of tb_mobile_quest, which does not exist
rows.txt:4: 'szScene' names scenes/Hill.json, which does not exist
rows.txt:4: 'szScene' names Images/Hill.png, which does not exist
rows.txt:4: 'szBGM1' names Hill.ogg, which does not exist
rows.txt:7: 'szName' names boar, which is not in Round.json
rows.txt:3: This zone has no entry: no row of tb_mobile_regen names it
rows.txt:4: This zone has no entry: no row of tb_mobile_regen names it
)");
    }
}

TEST_F(ContentTables, GameContentHasNoBrokenReferences)
{
    std::string told;
    // Collects what is only logged. Such messages do not stop makeTables(), so EXPECT_NO_THROW
    // alone would miss them.
    Log::subscribe(Log::Subscriber([&](const std::string& text, const std::string&, Log::Type) { told += text; }));
    const auto game = App::contentPath(), own = folder.path / "tables";
    EXPECT_NO_THROW(makeTables(game / "tables", database, folder.path / "texts.txt", game));
    EXPECT_EQ(told, "");

    // Additional villagers in the hills around the valley.
    std::filesystem::copy(game / "tables", own);
    std::ofstream(own / "mine.txt") << "[tb_mobile_position]\n"
                                       "dwID | nZone_Number | npcID1 | fCoordinate01X | fCoordinate01Z\n"
                                       "90001 | 101 | 2001 | 100 | 199\n90002 | 101 | 2001 | 201 | 100\n";
    EXPECT_NO_THROW(makeTables(own, database, folder.path / "texts.txt", game)) << "valid rows were rejected";
    EXPECT_EQ(told, "mine.txt:4: This is outside of its zone, where nobody gets to it");
}

/// Examples of harmful values are circular quest chains and negative prices.
TEST_F(ContentTables, RejectsHarmfulValues)
{
    const auto game = App::contentPath(), own = folder.path / "tables";
    // The rows are added to a copy of the game's tables, so that they can refer to existing rows
    // and the content itself stays unchanged.
    std::filesystem::copy(game / "tables", own);
    std::ofstream(own / "mine.txt") << R"([tb_mobile_quest]
dwID | dwQuestType | dwQuestNextID
2091 | 20          | 2092
2092 | 20          | 2091
2093 | 1           | 2093
[tb_mobile_item]
dwID | dwItemType           | dwItemTypevalue | dwSellPriceGold
3491 | ITEMTYPE_QUESTSCROLL | 2001            | 0
3492 | ITEMTYPE_QUESTSCROLL | 1003            | -1
[tb_mobile_position]
dwID  | nZone_Number | npcID1 | npc_count | fCoordinate01X | fCoordinate01Z
90001 | 101          | 3001   | 1000      | 100            | 100
90002 | 101          | 3001   | 100000    | 100            | 100
[tb_mobile_shop]
dwShopID | dwPriceType | fPriceValue | fPriceValue2
2191     | 1           | 0           | -1
2192     | 9           | -0.5        | 0
2193     | 1           | 3000000000  | 0
[tb_mobile_item_combine]
dwID | materialID | materialValue
991  | 4001 4002  | 1 -3
[tb_mobile_cloth_book]
dwID | dwmax_level
2999 | 3000
[tb_mobile_event_roulette2]
dwID | dwSpinItemValue | dwResetValue
991  | -1              | -500
[tb_mobile_achieve]
dwID  | dwAchieveNextID
90011 | 90012
90012 | 90013
90013 | 90012
[tb_mobile_event_control]
dwID | dwEventSeasonpass | dwEvent_roulette
2    | 0                 | 30
3    | 11                | 0
[tb_mobile_event_roulette_reward]
dwID | dwItemRate
21   | 5
22   | -5
[tb_mobile_agit_food]
dwID | dwConSumeItem01 | dwConSumeItem02
99   | 22              | 22
[tb_mobile_agit_potion]
dwID | dwPotionGroup | dwConSumeItem01 | dwConSumeItem02
9999 | 1             | 22              | 22
[tb_mobile_grade_up]
dwID | dwitem_id1 | dwitem_id2 | dwitem_id3
9999 | 4001       | 4003       | 4003
)";
    try {
        makeTables(own, database, folder.path / "texts.txt", game);
        FAIL();
    } catch (const ContentError& error) {
        EXPECT_STREQ(error.what(), R"(mine.txt:24: 'dwmax_level' is 3000, above 100
mine.txt:27: 'dwResetValue' is -500, below 0
mine.txt:27: 'dwSpinItemValue' is -1, below 0
mine.txt:9: 'dwSellPriceGold' is -1, below 0
mine.txt:21: 'materialValue' is -3, below 0
mine.txt:13: 'npc_count' is 100000, above 1000
mine.txt:17: 'fPriceValue' is -0.5, below 0
mine.txt:18: 'fPriceValue' is 3000000000.0, above 2147483647
mine.txt:16: 'fPriceValue2' is -1.0, below 0
mine.txt:5: The story never reaches this quest: no earlier 'dwQuestNextID' names it
mine.txt:32: 'dwAchieveNextID' leads back to this row
mine.txt:4: 'dwQuestNextID' leads back to this row
mine.txt:5: 'dwQuestNextID' leads back to this row
mine.txt:27: All 'dwItemRate' together come to 0 or less
mine.txt:9: The quest of a scroll needs the 'dwQuestType' 2 or 19; others would replace a quest of the player
mine.txt:36: No row of tb_mobile_seasonpass has this 'dwEventSeasonpass': all players would lose their season points
mine.txt:35: The 'dwItemRate' of all prizes on this 'dwEvent_roulette' come to 0 or less
mine.txt:43: 'dwConSumeItem01' and 'dwConSumeItem02' are the same item: name it once, with the sum
mine.txt:46: 'dwConSumeItem01' and 'dwConSumeItem02' are the same item: name it once, with the sum
mine.txt:49: Two of the 'dwitem_id' are the same item: name it once, with the sum
)");
    }
}

TEST_F(ContentTables, FirstEnchantmentImprovesAllEquipment)
{
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    open();
    int enchanted = 0;
    for (const _TABLE_ITEM* const row : tables->mTableItem.Values()) {
        const eEQUIPTYPE type = row->dwEquipItemType;
        // This relies on the order of the enum: EQUIPTYPE_PET_NECKRACE and whatever follows it are
        // left out. A new type of equipment is tested only if it is placed before that value.
        if (type == eEQUIPTYPE::EQUIPTYPE_NONE || type >= eEQUIPTYPE::EQUIPTYPE_PET_NECKRACE) continue;
        const _ITEM_DATA item{.nItemID = static_cast<int32_t>(row->dwID), .nCount = 1, .nEnchant = 1};
        _ABILITY_INFO base, added;
        if (!TableHelper::GetItemAbility(item, base, added)) continue;
        ++enchanted;
        // Without this, small gains could pass as a sum: three abilities with 0.4 more each would
        // give 1.2 here, though no single one rises by a whole point.
        added.value[+eABILITY::BATTLE_POWER] = 0; // the sum of the other abilities
        EXPECT_TRUE(std::ranges::any_of(added.value, [](float more) { return more >= 1; })) << row->ItemName();
    }
    // Items without abilities are skipped above, so the loop could pass without having checked
    // anything. At least 21 items must have been compared.
    EXPECT_GT(enchanted, 20);
}

TEST_F(ContentTables, EveryIconExistsInAllForms)
{
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    SqliteDatabase db;
    db.Open(database);
    for (const Json& row : db.ExecuteQuery("SELECT * FROM tb_mobile_icon"))
        for (const char* column : {"szAtlasPath", "szCircleAtlasPath"})
            for (const std::string form : {"", "_d"}) {
                // Both the file and the name in it get the suffix. For 'Icons.asset' and 'boar'
                // the second form is 'boar_d' in 'Icons_d.asset'; the extension is cut off first,
                // so that the suffix goes before it.
                const std::string path = row[column].toText(), name = row["szName"].toText() + form;
                const auto atlas = Assets::load<Atlas>(path.substr(0, path.rfind('.')) + form + ".asset");
                EXPECT_TRUE(atlas && atlas->find(name)) << path << " " << name;
            }
}

TEST_F(ContentTables, SeasonPassIsWorthMoreThanItsPrice)
{
    constexpr int32_t pass = 4071, rubies = 7023, ruby = 3;
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    open();
    // This shop row sells dwValueCount rubies for fPriceValue, which gives the price of one ruby.
    // If 100 cost 10 diamonds, a step with 50 rubies would add 50 * 10 / 100 = 5.
    const _TABLE_SHOP& change = tables->mTableShop[rubies];
    float worth = 0; // in diamonds
    for (const _TABLE_SEASONPASS* step : tables->Query("dwEventSeasonpass = 1", tables->mTableSeasonPass))
        if (step->dwItemID[1] == ruby)
            worth +=
                static_cast<float>(step->dwCount[1]) * change.fPriceValue / static_cast<float>(change.dwValueCount);
    EXPECT_GE(worth, tables->mTableShop[pass].fPriceValue);
}

/// A title can be earned only once.
TEST_F(ContentTables, NoTitleIsTheRewardOfTwoChapters)
{
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    open();
    std::set<int32_t> titles;
    for (const _TABLE_Quest* chapter : tables->Query("dwQuestType = 8", tables->mTableQuest))
        for (const auto& reward : chapter->Reward) {
            // A chapter names a row of rewards, and that row names the item. Either may be absent,
            // in which case Find() gives null and the entry is skipped. Only the first item of the
            // row is looked at.
            const auto* const things = tables->mTableQuestReward.Find(reward._dwReardID);
            const auto* const item = things ? tables->mTableItem.Find(things->_QuestRewardItem[0]) : nullptr;
            if (!item || item->dwItemType != eITEMTYPE::ITEMTYPE_TITLE) continue;
            // insert() reports false in 'second' if the title is in the set already, which means
            // that an earlier reward gave it.
            EXPECT_TRUE(titles.insert(static_cast<int32_t>(item->dwID)).second) << item->ItemName();
        }
    // The exact number shows that the loop did find titles. It has to be raised when another
    // chapter gets one.
    EXPECT_EQ(titles.size(), 2u);
}

/// TableHelper::ErrorMessage() shows no message for a code that is missing in tb_mobile_errormessage.
TEST_F(ContentTables, EveryErrorCodeHasAText)
{
    makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
    open();
    std::set<std::string> names;
    // The server's sources are expected beside the content folder, so the test has to run within
    // the source tree.
    const auto sources = App::contentPath().parent_path();
    for (const auto& source : std::filesystem::recursive_directory_iterator(sources / "server")) {
        if (!source.is_regular_file()) continue;
        const std::string text = readFile(source.path());
        // The names are searched in the plain text, so one that stands only in a comment needs a
        // number and a message as well.
        static const std::regex code("\\bERROR_\\w+");
        for (std::sregex_iterator found(text.begin(), text.end(), code), end; found != end; ++found)
            names.insert(found->str());
    }
    const std::string codes = readFile(sources / "common/net/protocol/ErrorCode.h");
    for (const std::string& name : names) {
        std::smatch number;
        // The header must write each code as 'NAME = -12', with these spaces. The test stops at a
        // name without such a line, because std::stoi() would throw on the empty match.
        ASSERT_TRUE(std::regex_search(codes, number, std::regex(name + " = -(\\d+)"))) << name;
        // The minus is outside of the group, so a code of -12 is looked up as row 12.
        EXPECT_TRUE(tables->mTableErrorMessage.Find(std::stoi(number[1]))) << name;
    }
    // The codes for a lack of currency come from the list of currencies, not from names in the
    // sources. They are negative too and are negated to get the row.
    for (const Currency& currency : currencies) EXPECT_TRUE(tables->mTableErrorMessage.Find(-currency.lack));
}
