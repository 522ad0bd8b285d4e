/*
 * Searches the game's tables for dead ends, such as items that are needed but that nothing gives.
 * The fixture puts the items Lin receives by mail into `reached` and then follows the references
 * in `ways` from row to row until no new ids turn up. Most tests compare these sets with what the
 * tables ask for: usable items, recipes, titles and creatures that open a feature. The others look
 * for model files on disk and ask the server which treasures a level brings.
 */
#include "../server/LinAndMei.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Localization.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Treasures.h"
#include "player/GameData.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/SqliteDatabase.h"

#include <regex>

namespace server
{
namespace
{
/// Reference between table rows. The regular expression `columns` selects the columns that hold the referenced ids. All rows of
/// a table that is never a `target` count as reachable.
struct Way
{
    // The first selected column must be the id of the row, because followTables() reads it by
    // position. A `select` of its own may add computed columns, which `columns` can then name. The
    // default condition holds for all rows.
    const char *table, *columns, *target, *condition = "1", *select = "*";
};
// The order of the entries does not matter, since followTables() repeats them until nothing
// changes. A table named as a target counts only by its reached rows: a creature's drops need a
// row in `position` that places the creature, while all visible goods of `shop` count at once.
// Rows may also lead to their own table: an item that can evolve leads to the next id, such as 100
// to 101.
constexpr Way ways[] = {
    {"startequip", "dwEquipSlot_.*", "item"},
    {"position", "npcID1", "creature"},
    {"creature", "dwdrop_index.", "item"},
    {"creature", "dwItem_index", "item"},
    {"advent_monster", "dwdropItem_.", "item"},
    {"shop", "dwBuyValue", "item", "dwVisible = 1 AND dwShopType <> 0 AND dwBuyType IN (7, 15)"},
    {"shop", "dwBuyValue", "item_pack_class", "dwVisible = 1 AND dwShopType <> 0 AND dwBuyType IN (1, 2)"},
    {"shop", "dwpackageID", "shop_package_item", "dwVisible = 1 AND dwShopType <> 0"},
    {"shop_package_item", "dwItemIndex.*", "item"},
    {"guild_store", "dwItemID", "item", "dwVisible = 1"},
    {"quest", "(dwC|nAddC)ompensationReward_.", "quest_reward"},
    {"quest_reward", "dwClassQuestItem_.*", "item"},
    {"event", "dwCompensationReward_.", "event_reward"},
    {"event_roulette_reward", "dwItemID", "event_reward"},
    {"event_roulette2", "dwItemID.*", "item"},
    {"levelgift", "dwGift", "event_reward"},
    {"rank_raid_01", "dw(Da|We)Re_0.", "event_reward"},
    {"event_reward", "dwClassEventItem.*", "item"},
    {"attend", "dwCompensationReward", "attend_reward"},
    {"attend_reward", "dwClassAttendItem.*", "item"},
    {"zone", "(dungeon|clear)_reward.*dwIndex", "dungeon_reward"},
    {"clear", "dwReward._Id.", "dungeon_reward"},
    {"dungeon_reward", "dwClassDungeonItem.*", "item"},
    {"guild_dungeon", "dwReward(Guild|Individual)_0.", "item"},
    {"achieve", "dwCompensationReward_.", "item"},
    {"achieve_grade", "dwAchieveReward_.", "item"},
    {"seasonpass", "dwItemID.*", "item"},
    {"equipment_book", "dwRewardId_.", "item"},
    {"monster_book_reward", "reward.*id", "item"},
    {"adventure", "dwtime.rewardid", "item_pack_class_02"},
    {"item_combine", "item_id", "item"},
    {"agit_potion", "dwPotion", "item"},
    {"item", "dwPackLink", "item_pack_class", "dwItemType = 38"},
    {"item_pack_class", "dwRSwordMan", "item_pack_class_01"},
    {"item_pack_class", "dwRSwordMan", "item_pack_class_02"},
    {"item_pack_class_01", "dwItemGroupIndex.*", "item_pack_class_02"},
    {"item_pack_class_02", "dwItemIndex.*", "item"},
    {"item", "dwPackLink", "item_pack_level", "dwItemType = 39"},
    {"item_pack_level", "dwLinkGroup.*", "item_pack_level_count"},
    {"item_pack_level_count", "dwItemIndex.*", "item"},
    {"item", "dwitemcombineid", "item"},
    {"item", "next", "item", "dwevolutiont_index <> 0 OR dwItemType = 22", "dwID, dwID + 1 AS next"},
    {"item", "book", "item", "dwItemType = 29", // several pages are combined into a book
     "dwID, (SELECT MIN(b.dwID) FROM tb_mobile_item b WHERE b.dwItemType = 30 AND "
     "b.dwItem_Ability_index = tb_mobile_item.dwItem_Ability_index) AS book"},
    {"item", "dwdestruction", "destruction"},
    {"destruction", "dwItemId.*", "item"},
};
} // namespace

/// Fixture that collects the ids of items and other table rows that players can reach.
class WithinReachTest : public LinAndMei
{
protected:
    SqliteDatabase db;
    std::map<std::string, std::set<int32_t>> reached; // ids of reachable rows, by table

    // The letters come first because followTables() starts from what is already in `reached`. A
    // box that arrives by mail would otherwise never lead to its contents.
    WithinReachTest()
    {
        Localization::load(folder.path / "texts.txt");
        db.Open(folder.path / "Table.db");
        takeLetters();
        followTables();
    }

    /// Adds items that players receive by mail to `reached`.
    void takeLetters()
    {
        const uint32_t linsID = lin.record.dwPlayerID, meisID = mei.record.dwPlayerID;
        linsClient.web("couponcheck", {{"playerid", linsID}, {"couponid", "WILLOW"}});
        // Lin has to invite before Mei can accept, and each names her own id first in her message.
        // Only Lin's mails are read afterwards.
        linsClient.web("invitecouples", {{"playerid", linsID}, {"couples", toJson(std::vector{meisID})}});
        meisClient.send(_PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {meisID, linsID}});
        for (const MailData& mail : lin.mails) reached["item"].insert(mail.itemid);
    }

    std::vector<Json> rows(const Way& way)
    {
        // Joined as text because names of tables and columns cannot be bound as parameters.
        return db.ExecuteQuery("SELECT " + std::string(way.select) + " FROM tb_mobile_" + way.table + " WHERE " +
                               way.condition);
    }
    /// Returns the non-zero ids in the columns.
    static std::vector<int32_t> targets(const Json& row, const std::regex& columns)
    {
        std::vector<int32_t> found;
        // The expression must match the whole name: "dwItemID" does not select a column
        // "dwItemID2", but "dwItemID.*" selects both. A zero means that the column refers to
        // nothing.
        for (const auto& [column, value] : row.members())
            if (value.toInt() != 0 && std::regex_match(column, columns))
                found.push_back(static_cast<int32_t>(value.toInt()));
        return found;
    }

    // Collects every reference first and then goes over the list again and again, so the tables
    // are read only once. It ends because ids are only added and the references are finite.
    void followTables()
    {
        struct Step
        {
            // `row` is an id in the table of the way, and `target` one in the table it leads to.
            const Way* way;
            int32_t row, target;
        };
        std::vector<Step> steps;
        // Tables that some way leads to. The set has to be complete before the first step is
        // taken, since a later way may lead to the table of an earlier one.
        std::set<std::string> led;
        for (const Way& way : ways) {
            led.insert(way.target);
            const std::regex columns(way.columns);
            for (const Json& row : rows(way))
                for (const int32_t target : targets(row, columns))
                    steps.push_back({&way, static_cast<int32_t>(row.members()[0].second.toInt()), target});
        }
        // Returns true only if it has added a new id. A step whose own row is not reached yet
        // changes nothing and is tried again in the next pass.
        const auto take = [&](const Step& step) {
            const bool isThere = !led.contains(step.way->table) || reached[step.way->table].contains(step.row);
            return isThere && reached[step.way->target].insert(step.target).second;
        };
        // Counting makes each pass try all steps, where a search would stop at the first success.
        // If a step from item 5 to pack 8 stands before the one that reaches item 5, the first
        // pass adds the item, the second the pack, and a third finds nothing and ends the loop.
        while (std::ranges::count_if(steps, take) > 0) {
        }
    }
};

TEST_F(WithinReachTest, EveryUsableOrRequiredItemHasASource)
{
    // The targets stay empty, as only rows() and targets() use these entries. The first one wants
    // each item that has at least one of the four uses; the others want what must be paid or used
    // up.
    const Way wanted[] = {
        {"item", "dwID", "", "dwCanEquip + dwCanUse + dwCanMaterial + dwCanStoreSell > 0"},
        {"shop", "dwPriceItemID.?", ""},
        {"item_combine", "dwmaterial_id.", ""},
        {"agit_food", "dwConSumeItem0.", ""},
        {"agit_potion", "dwConSumeItem0.", ""},
        {"enchant", "dw(item_id|defense_item).*", ""},
        {"evolution", "dwitemID.*", ""},
        {"grade_up", "dwitem_id.", ""},
        {"gibo_enchant", "dwItem_id.*", ""},
        {"gibo_evolution", "dwItemID.*", ""},
        {"equipment_book", "dwItemId_.", ""},
        {"combine", "dwReqItem.*", ""},
        {"skill_book", "dwReqItem", ""},
    };
    // `ways` counts all visible goods as reachable, which is only true if a tab of the shop leads
    // to their shelf.
    const Json shelves = Json::parse(readFile(App::contentPath() / "_ExtraBundles/ShopTab.json"))["TabShopGroup"];
    constexpr int32_t costumes = 8; // sold in a shop of their own
    for (const Json& goods : db.ExecuteQuery("SELECT DISTINCT dwShopGroup AS shelf FROM tb_mobile_shop WHERE "
                                             "dwVisible = 1 AND dwShopGroup NOT IN (0, ?)",
                                             costumes))
        EXPECT_TRUE(shelves.has(goods["shelf"].toText())) << "No tab leads to this shelf: " << goods.toText();

    // A set, so that an item needed by many recipes is reported once.
    std::set<int32_t> missing;
    for (const Way& way : wanted) {
        const std::regex columns(way.columns);
        for (const Json& row : rows(way))
            for (const int32_t item : targets(row, columns))
                if (!reached["item"].contains(item)) missing.insert(item);
    }
    constexpr int32_t strawHat = 2902; // no longer available
    missing.erase(strawHat);
    // Reports each item separately and goes on, so one run lists all gaps.
    for (const int32_t item : missing)
        ADD_FAILURE() << "Nothing gives " << service.tables.mTableItem[item].ItemName() << " (" << item << ")";
}

TEST_F(WithinReachTest, EquipmentHasAModelForEveryClass)
{
    std::set<std::string> missing;
    for (const _TABLE_ITEM* item : service.tables.Query("dwCanEquip = 1", service.tables.mTableItem)) {
        const bool isCostume = item->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME;
        for (int32_t wclass = 1; wclass <= 6; ++wclass) {
            // Zero stands for all classes. An item for class 3 is checked only when `wclass` is 3.
            // The comparison is written this way because the two types may differ in sign.
            if (item->dwReqClass != 0 && std::cmp_not_equal(item->dwReqClass, wclass)) continue;
            const std::string letter = GameData::GetSourceName(eCLASS(wclass), isCostume);
            // An empty name or "0" means that the item has no such mesh. Otherwise "PC_A/Parts_M"
            // and "x" ask for Character/PC_A/Parts_M/x.json. Several items may share a mesh, which
            // the set lists once.
            const auto check = [&](const std::string& folder, const std::string& mesh) {
                const std::string path = "Character/" + folder + "/" + mesh + ".json";
                if (mesh != "0" && !mesh.empty() && !exists(App::contentPath() / path)) missing.insert(path);
            };
            check("PC_" + letter + "/Parts_M", item->body_mesh);
            check("PC_" + letter + "/Parts_F", item->body_mesh_1);
            check("PC_" + letter + "/Parts_M", item->hair_mesh);
            check("PC_" + letter + "/Parts_F", item->hair_mesh_1);
            // Weapons have one folder for each class, so the class is named here as for ordinary
            // equipment, even for a costume.
            check("Weapon/WP_" + GameData::GetSourceName(eCLASS(wclass), false), item->weaponmesh);
        }
    }
    EXPECT_EQ(missing, std::set<std::string>());
}

TEST_F(WithinReachTest, LevelsUnlockAllTreasuresButTheLast)
{
    // Asks the server anew at each call. The answer also lists treasures at level 0, which are not
    // owned yet.
    const auto owned = [&] {
        const auto all = linsClient.ask<_PACKET_RESPONSE_GIBO_OPEN>(_PACKET_REQUEST_GIBO_OPEN())->GiboData;
        return std::ranges::count_if(all, [](const _GIBO_DATA& treasure) { return treasure.nLevel > 0; });
    };
    EXPECT_EQ(owned(), 1);
    while (lin.point(ePOINT::LEVEL) < 35) lin.addExperience(100'000);
    // Experience comes in portions of 100,000, so the loop ends with the first portion that brings
    // level 35 or more.
    EXPECT_EQ(owned(), 7);
}

TEST_F(WithinReachTest, EveryTitleCanBeEarned)
{
    // A title that no item gives belongs to a group of achievements. It can be earned only if the
    // group has at least one row.
    std::set<int32_t> chains;
    for (const Json& row : db.ExecuteQuery("SELECT dwAchieveGroup FROM tb_mobile_achieve"))
        chains.insert(static_cast<int32_t>(row["dwAchieveGroup"].toInt()));
    for (const _TABLE_TITLE* title :
         service.tables.Query("dwVisible = 1 and dwTitleGetEnd = 0", service.tables.mTableTitle))
    {
        const bool isByItem = title->dwTitleGetType == +eTITLE_GET_TYPE::eTITLE_GET_TYPE_ITEM;
        EXPECT_TRUE(isByItem ? reached["item"].contains(title->dwTitleValue) : chains.contains(title->dwMoveTarget))
            << "Nobody can earn \"" << title->TitleName() << "\" (" << title->dwID << ")";
    }
}

TEST_F(WithinReachTest, SomeCreatureOpensEachFeatureWithoutAMenuEntry)
{
    // A row in the creature table is not enough: the creature must also be placed in the world,
    // which `reached` knows from `position`. If no creature has the number, the result is false.
    const auto standsOnSomebody = [&](const std::string& column, int64_t number) {
        const auto bearers = db.ExecuteQuery("SELECT dwID FROM tb_mobile_creature WHERE " + column + " = ?", number);
        return std::ranges::any_of(bearers, [&](const Json& creature) {
            return reached["creature"].contains(static_cast<int32_t>(creature["dwID"].toInt()));
        });
    };
    // Other values open windows that the menu has, too.
    for (const auto& [number, what] :
         {std::pair(72, "the manor's quests"), {73, "its kitchen"}, {74, "its potions"}, {111, "the storage"}})
        EXPECT_TRUE(standsOnSomebody("dwEvent01", number)) << "Nobody opens " << what << " (" << number << ")";
    // The same column also holds the ids of these quests, so the id itself is the number to look
    // for.
    for (const Json& quest : db.ExecuteQuery("SELECT dwID FROM tb_mobile_quest WHERE dwQuestType = 18"))
        EXPECT_TRUE(standsOnSomebody("dwEvent01", quest["dwID"].toInt())) << "Nobody has " << quest.toText();
    for (const Json& blessing : db.ExecuteQuery("SELECT dwID FROM tb_mobile_event_npc"))
        EXPECT_TRUE(standsOnSomebody("dwEventNPC", blessing["dwID"].toInt())) << "Nobody has " << blessing.toText();
}
} // namespace server
