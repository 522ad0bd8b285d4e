/*
 * Checks the content tables for values that cannot work and returns a list of messages, each with
 * the place of its row. The rules are constant tables: references to rows or files, number ranges,
 * SQL conditions for wrong rows, and chains that must end. wrongNames() looks up the rules for
 * each column, turns them into SQL queries and compares the results with the loaded tables and an
 * index of content files. outsideOfZones() is a separate check that compares coordinates with the
 * size of the ground. Both look up the place of a row by its number, so the database must hold the
 * same rows as the `tables` passed with it.
 */
#include "tables/ContentNames.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Landscape.h"
#include "engine/Utf8.h"
#include "tables/SqliteDatabase.h"
#include "tables/Story.h"

#include <algorithm>
#include <fnmatch.h>
#include <limits>

namespace
{
/// Rule for columns that refer to table rows or files. A rule for "table.column" takes precedence over one for "column".
struct Reference
{
    // The name is first looked up among the tables; only if no table has it, it counts as a file
    // path. Only the first {} is filled in.
    std::string_view target; // a table, or a file path, where {} is the value and * any text
    // Names separated by spaces, written as in ColumnPath::name, so without the numbers of list
    // entries. One rule covers all entries of a list.
    std::string_view columns;
    // Pasted into a query after AND. A condition with OR at its top level needs its own
    // parentheses, or it would also let in rows that the first part of the query excludes.
    std::string_view where = "1"; // condition for the rule; # is the number of the list entry
};

// All rules under the same name apply, so conditions can divide a column between targets:
// `dwTrgEventValue` names a warp zone if the type is 1 and a camtween if it is 2; other types are
// not checked. A rule for "table.column" replaces the general ones instead of adding to them:
// `dwItemIndex` of tb_mobile_shop_package_item can name an aura without being looked up as an item
// too.
constexpr Reference references[] = {
    {"tb_mobile_icon", "dwIcon dwIcon_index dwIconID dwIconid dwTitleImage dwAddIcon"},
    {"tb_mobile_zone", "nZone_Number dwZone_Number dwZoneNumber dwWarpZoneNumber dwzoneID dwuse_zone dwAppearStage "
                       "dw_Condition"},
    {"tb_mobile_warp_zone", "dwTrgEventValue", "dwTrgEventType = 1"},
    {"tb_mobile_trigger_camtween", "dwTrgEventValue", "dwTrgEventType = 2"},
    {"tb_mobile_schedule", "dwScheduleId dwScheduleID"},
    {"tb_mobile_creature", "npcID1 dwMonsterIndex dwCreatureID dwNextCreatureID dwCreatureIndex dwCreatureIndex_1 "
                           "dwCreature_index petinfo.creatureID dwNavigationTargetIndex dwRewordTagetindex"},
    {"tb_mobile_creature", "QuestMission._dwValue", "dwQuestClearType_# IN (2, 12)"},
    {"tb_mobile_item",
     "dwItem_index dwdrop_index1 dwdrop_index2 dwdrop_index3 DropItem._dwIndex tb_mobile_startequip.dwEquipSlot "
     "dwReqItem dwPriceItemID dwPotion dwConSumeItem01 dwConSumeItem02 dwItemIndex dwItem_id dwitem_id dwitemID "
     "dwItemID dwdefense_item dwDefense_item ItemId RewardId materialID item_id _srcItem.id dwClassAttendItem "
     "dwClassDungeonItem dwClassEventItem _QuestRewardItem dwAchieveReward_1 dwAchieveReward_2 reward.id "
     "RewardIndividual.dwReward _RewardGuild.dwReward StoreProduct tb_mobile_achieve.dwCompensationReward_1 "
     "tb_mobile_achieve.dwCompensationReward_2 dwitemcombineid"},
    {"tb_mobile_item", "tb_mobile_shop.dwBuyValue", "dwBuyType = 7"},
    {"tb_mobile_item", "tb_mobile_shop_package_item.dwItemIndex", "`dwItemType.#` IN (1, 3)"},
    {"tb_mobile_aura", "tb_mobile_shop_package_item.dwItemIndex", "`dwItemType.#` = 2"},
    {"tb_mobile_shop_package_item", "tb_mobile_shop.dwpackageID"},
    {"tb_mobile_skill", "dwSkill_index dwBasicSkill_index dwUseSkillID dwSkillSlot dwSkilIID dwNextSkilIID dwSkill01"},
    {"tb_mobile_skill", "tb_mobile_skill_book.dwSkillID", "dwCategory % 100 <> 2"},
    {"tb_mobile_passive", "tb_mobile_skill_book.dwSkillID", "dwCategory % 100 = 2"},
    {"tb_mobile_skill_book", "tb_mobile_skill_book.dwReqSkill"},
    {"tb_mobile_aura", "aura_infos.dwIndex dwAuraID dwbuff_aura PersonInfo._dwPersonsAuraID"},
    {"tb_mobile_creature_ability", "tb_mobile_creature.dwAbility_index"},
    {"tb_mobile_item_ability", "dwItem_Ability_index", "dwItemType NOT IN (2, 29, 30)"},
    {"tb_mobile_pet_ability", "petinfo.ability"},
    {"tb_mobile_passive_ability", "tb_mobile_passive.dwability_Id1"},
    {"tb_mobile_aura_ability", "tb_mobile_aura.dwability_Id1"},
    {"tb_mobile_item_pack_class_02", "dwItemGroupIndex"},
    {"tb_mobile_quest", "dwQuestNextID dwReqQuest"},
    {"tb_mobile_position", "dwMovesTo"},
    {"tb_mobile_achieve", "dwAchieveNextID"},
    {"tb_mobile_attend", "dwAttendNextID"},
    {"tb_mobile_shop", "dwNextShopID"},
    {"tb_mobile_quest_reward", "Reward._dwReardID"},
    {"tb_mobile_event_reward", "rewardInfo.dwCompensationReward dwGift tb_mobile_event_roulette_reward.dwItemID"},
    {"tb_mobile_attend_reward", "tb_mobile_attend.dwCompensationReward"},
    {"tb_mobile_dungeon_reward", "dungeon_reward.dwIndex clear_reward.dwIndex"},
    {"tb_mobile_event", "dwEventID dwEventNextID"},
    {"tb_mobile_event_group", "tb_mobile_event_root.info.value"},
    {"tb_mobile_event_root", "dwEvent_root"},
    {"tb_mobile_questtalk", "dwTalkStart dwTalkEnd dwTalkStart_1 dwTalkEnd_1 dwTalkStart_2 dwTalkEnd_2 dwTalkStart_3 "
                            "dwTalkEnd_3"},
    {"tb_mobile_tutorial", "dwTutorialIndex dwTutorialByHand dwNextIndex"},
    {"tb_mobile_bubble_say", "dwBubbleSayID"},
    {"tb_mobile_bubble_say_string", "dwSay01 dwSay02 dwSay03"},
    {"tb_mobile_sound_list", "dwSaySound"},
    {"tb_mobile_sound", "dwSnd01 dwSnd02 dwSnd03"},
    {"tb_mobile_string", "dwContentsIndex"},

    {"scenes/{}.json", "szScene"},
    {"Images/{}.png", "szScene"}, // see ./play --maps
    {"_ExtraBundles/LightingSwitcher/{}/*", "szLightSwitcherPath"},
    {"{}.json", "szMonsterLook"},
    {"Character/*/{}.json", "hair_mesh hair_mesh_1 face_mesh body_mesh body_mesh_1 hand_mesh foots_mesh hood_mesh "
                            "weaponmesh szPartMesh"},
    {"fx/7_item/{}.json", "weaponfx"},
    {"{}*.json", "szFxName"},
    {"{}", "szFX szbuff_fx szTitlefx szBGM1 szBGM2 szui_map_img szAtlasPath szCircleAtlasPath"},
    {"Sounds{}.wav", "szSoundPath"},
};

/// Allowed range of the numbers in some columns.
struct Limit
{
    // Uses the same notation as Reference::columns, and the same precedence of "table.column".
    std::string_view columns;
    // Both bounds are allowed values. They are 64 bits wide, so that they can be compared with
    // numbers that do not fit into int32_t.
    int64_t least, most;
};

// For the last rule, 0 and 2147483647 pass, -1 is reported as below 0, and 2147483648 as above the
// limit. INT32_MIN as the lower bound leaves only the upper one to matter for 32-bit numbers.
constexpr Limit limits[] = {
    {"npc_count", INT32_MIN, 1000},
    {"tb_mobile_cloth_book.dwmax_level", INT32_MIN, 100},
    {"fPriceValue fPriceValue2 dwPriceValue dwPricevalue dwGold dwgold dwgrade_gold1 dwReqGold dwreq_guild_gold "
     "dwUpgradeGold dwitemcombinegold level.gold level.star dwConsumeValue dwConSumeValue dwConSumeValue01 "
     "dwConSumeValue02 dwConSumeItem01Value dwConSumeItem02Value _ConsumeData.dwConsumeCount "
     "_ConsumeData.dwConsumeWeight dwresetCost dwresetCost02 dwRevivalCost dwRestPointCash materialValue "
     "tb_mobile_gibo_evolution.dwValue tb_mobile_evolution.value tb_mobile_combine.dwValue tb_mobile_guild.dwPoint "
     "tb_mobile_guild_book.dwPoint tb_mobile_skill_book.dwPoint tb_mobile_effectgoods.dwBuyValue dwBuyValueSale "
     "dwExtensionValue dwExtensionValueSale dwSpinItemValue dwResetValue tb_mobile_roulettepoint.dwPoint "
     "dwSellPriceGold",
     0, INT32_MAX},
};

/// Condition for invalid rows of a table, and the error message.
struct WrongRow
{
    // `where` selects the rows to report, not the valid ones. The query reads dwID, so the table
    // needs this column. A condition that comes to NULL reports nothing.
    const char *table, *where, *what;
};

// Some conditions leave out harmless values: `UNION SELECT 0` accepts a `dwEventSeasonpass` of 0,
// and the `<> 0` tests let several item columns stay unused. The prizes of a roulette are the ten
// numbers up to `dwEvent_roulette`: 20 stands for the rows 11 to 20. If none of these rows exists,
// the sum is NULL and this rule stays silent.
constexpr WrongRow wrongRows[] = {
    {"tb_mobile_zone", "dwID NOT IN (SELECT dwZone_Number FROM tb_mobile_regen)",
     "This zone has no entry: no row of tb_mobile_regen names it"},
    {"tb_mobile_item",
     "dwItemType = 31 AND dwItemTypevalue IN (SELECT dwID FROM tb_mobile_quest WHERE dwQuestType NOT IN (2, 19))",
     "The quest of a scroll needs the 'dwQuestType' 2 or 19; others would replace a quest of the player"},
    {"tb_mobile_event_control",
     "dwEventSeasonpass NOT IN (SELECT dwEventSeasonpass FROM tb_mobile_seasonpass UNION SELECT 0)",
     "No row of tb_mobile_seasonpass has this 'dwEventSeasonpass': all players would lose their season points"},
    {"tb_mobile_event_control",
     "(SELECT sum(dwItemRate) FROM tb_mobile_event_roulette_reward prize "
     "WHERE prize.dwID > dwEvent_roulette - 10 AND prize.dwID <= dwEvent_roulette) <= 0",
     "The 'dwItemRate' of all prizes on this 'dwEvent_roulette' come to 0 or less"},
    {"tb_mobile_agit_food", "dwConSumeItem01 <> 0 AND dwConSumeItem01 = dwConSumeItem02",
     "'dwConSumeItem01' and 'dwConSumeItem02' are the same item: name it once, with the sum"},
    {"tb_mobile_agit_potion", "dwPotionGroup = 1 AND dwConSumeItem01 <> 0 AND dwConSumeItem01 = dwConSumeItem02",
     "'dwConSumeItem01' and 'dwConSumeItem02' are the same item: name it once, with the sum"},
    {"tb_mobile_grade_up",
     "(dwitem_id1 <> 0 AND dwitem_id1 IN (dwitem_id2, dwitem_id3, dwitem_id4)) OR "
     "(dwitem_id2 <> 0 AND dwitem_id2 IN (dwitem_id3, dwitem_id4)) OR (dwitem_id3 <> 0 AND dwitem_id3 = dwitem_id4)",
     "Two of the 'dwitem_id' are the same item: name it once, with the sum"},
};

/// Chains of rows that must not contain a cycle.
constexpr struct
{
    // `where` selects the rows that form the chains. Quests of other types than 1 and 20 are left
    // out, so a cycle among them is not reported.
    const char *table, *next, *where;
} chainsWithAnEnd[] = {{"tb_mobile_achieve", "dwAchieveNextID", "1"}, // a cycle would repeat the rewards
                       {"tb_mobile_quest", "dwQuestNextID", "dwQuestType IN (1, 20)"}};

/// Returns the SQL expression for the sum of a list's columns.
std::string sumOf(const MadeTable& table, std::string_view list)
{
    // Starting with 0 lets every column be appended in the same way and keeps the expression valid
    // without any. Columns `a.1` and `a.2` of the list `a` give "0 + `a.1` + `a.2`".
    std::string sum = "0";
    for (const TableColumn& column : table.columns)
        if (ColumnPath(column.path).name == list) sum += " + `" + column.name + '`';
    return sum;
}

/// Returns the rules for a column of a table. `column` is its ColumnPath::name.
template <const auto& rules> auto rulesOf(const std::string& table, const std::string& column)
{
    using Rule = std::remove_cvref_t<decltype(rules[0])>;
    // Built on the first call, once for each rule array, since each one instantiates its own
    // function. The copied rules stay valid because their string views point to literals.
    static const auto all = [] {
        std::map<std::string, std::vector<Rule>> byColumn;
        for (const Rule& rule : rules)
            for (const std::string& name : split(rule.columns, ' ')) byColumn[name].push_back(rule);
        return byColumn;
    }();
    // The name with the table comes first, and the first hit ends the search. This is what gives
    // it precedence.
    for (const std::string& name : {table + "." + column, column})
        if (const auto found = all.find(name); found != all.end()) return found->second;
    // A column without rules gets an empty list, so the loops in wrongNames() run no query for it.
    return std::vector<Rule>();
}

// Replaces the first occurrence only. Text without `part` comes back unchanged, as with a target
// that is a table name.
std::string replaced(std::string_view text, std::string_view part, const std::string& by)
{
    std::string result(text);
    if (const size_t place = text.find(part); place != text.npos) result.replace(place, part.size(), by);
    return result;
}

/// Converts the path of an asset to the path of its content file.
std::string fileOf(const std::string& asset)
{
    // "fx/hit.prefab" becomes "fx/hit.json", while "fx/hit.wav" stays as it is. The comparison of
    // the extension is case-sensitive.
    std::filesystem::path path = asset;
    const bool isMade = path.extension() == ".prefab" || path.extension() == ".asset";
    return isMade ? path.replace_extension(".json").string() : asset;
}

/// Case-insensitive index of content files. Includes the files that come with the program.
class ContentFiles
{
public:
    explicit ContentFiles(const std::filesystem::path& content)
    {
        using std::filesystem::recursive_directory_iterator, std::filesystem::directory_options;
        // The order matters: a file in `content` replaces one with the same relative path that
        // comes with the program.
        for (const auto& folder : {App::contentPath(), content}) {
            // The directory iterator would throw for a folder that does not exist.
            if (!exists(folder)) continue;
            // Follows symbolic links, so that linked folders are indexed too. The keys are
            // relative paths in lower case with forward slashes; lookups must use the same form.
            for (const auto& entry : recursive_directory_iterator(folder, directory_options::follow_directory_symlink))
                files_[lowerCase(entry.path().lexically_relative(folder).generic_string())] = entry.path();
        }
    }
    bool has(const std::string& file) const
    {
        const std::string name = lowerCase(file);
        // A plain name is a quick lookup in the map. Only a pattern has to be compared with all
        // files.
        if (name.find('*') == name.npos) return files_.contains(name);
        return std::ranges::any_of(files_,
                                   [&](const auto& each) { return !fnmatch(name.c_str(), each.first.c_str(), 0); });
    }
    /// Whether the sprite is missing in the atlas. False if the atlas itself is missing.
    bool lacks(const std::string& atlas, const std::string& sprite)
    {
        const auto file = files_.find(lowerCase(atlas));
        // wrongNames() already reports a missing atlas through the rule for `szAtlasPath` and
        // `szCircleAtlasPath`; a second message for each of its sprites would add nothing.
        if (file == files_.end()) return false;
        // Parses an atlas only for the first icon that uses it. The key from the index is in lower
        // case, so different spellings of a path share one entry.
        const auto [known, isNew] = atlases_.try_emplace(file->first);
        if (isNew) {
            try {
                known->second = Json::parse(readFile(file->second));
            } catch (const JsonError& error) {
                // Adds the path of the atlas to the message. The exception leaves wrongNames()
                // too, so an unreadable atlas ends the whole check.
                throw std::runtime_error(atlas + ": " + error.what());
            }
        }
        return !known->second.has(sprite);
    }

private:
    std::map<std::string, std::filesystem::path> files_;
    // Parsed atlases, under the same keys as in `files_`. Filled by lacks() on demand.
    std::map<std::string, Json> atlases_;
};
} // namespace

// Parts are trimmed. Empty parts are kept, since their position can matter, except with a space as
// the separator: "a,,b" gives three parts at commas, but "a  b" gives two at spaces. Blank text
// gives one empty part, or none with a space.
std::vector<std::string> split(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    while (true) {
        const size_t end = text.find(separator);
        const std::string_view part = trimmed(text.substr(0, end));
        if (separator != ' ' || !part.empty()) parts.emplace_back(part);
        // Without another separator, substr() has already taken the rest of the text, so the last
        // part is stored before the return.
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}

// Separates the numbers of list entries from the names: "reward.3.id" gives the name "reward.id"
// and the entry "3". With several numbers, the last one remains.
ColumnPath::ColumnPath(const std::string& path)
{
    for (const std::string& part : split(path, '.'))
        if (part.find_first_not_of("0123456789") == part.npos)
            entry = part;
        else
            name += (name.empty() ? "" : ".") + part;
}

// The result follows the order of the checks, and a row can appear in it several times. Throws if
// a query returns a row that `tables` does not know.
std::vector<WrongName> wrongNames(SqliteDatabase& database, const TablesByName& tables,
                                  const std::filesystem::path& content)
{
    // Reads the folders once per call; files added later are not seen.
    ContentFiles files(content);
    std::vector<WrongName> wrong;
    for (const auto& [table, made] : tables)
        for (const TableColumn& column : made.columns) {
            // The rules are found by the name without numbers; the entry is needed below, where it
            // replaces the # in a condition. The first column of a table serves as the number of
            // its rows.
            const ColumnPath path(column.path);
            for (const auto& [columns, least, most] : rulesOf<limits>(table, path.name))
                for (const Json& row :
                     database.ExecuteQuery("SELECT `" + made.columns[0].name + "` AS number, `" + column.name +
                                               "` AS value FROM " + table + " WHERE value NOT BETWEEN {0} AND {1}",
                                           least, most))
                    wrong.push_back({made.places.at(row["number"].toText()),
                                     "'" + path.name + "' is " + row["value"].toText() +
                                         (row["value"].toDouble() < static_cast<double>(least)
                                              ? ", below " + std::to_string(least)
                                              : ", above " + std::to_string(most))});
            // The values 0, '', '0' and 'null' mean that nothing is named, and NULL drops out
            // because NOT IN is then not true. For entry 2 of a list, the condition
            // "`dwItemType.#` = 2" becomes "`dwItemType.2` = 2".
            for (const auto& [target, columns, where] : rulesOf<references>(table, path.name))
                for (const Json& row : database.ExecuteQuery(
                         "SELECT `" + made.columns[0].name + "` AS number, `" + column.name + "` AS name FROM " +
                         table + " WHERE name NOT IN (0, '', '0', 'null') AND " + replaced(where, "#", path.entry)))
                {
                    // The value "fx/hit" turns the target "{}*.json" into "fx/hit*.json". If the
                    // target is a table, `file` is not used.
                    const std::string name = row["name"].toText(), file = fileOf(replaced(target, "{}", name));
                    const auto rows = tables.find(target);
                    // Rows are compared as text, by the number under which `places` holds them.
                    if (rows != tables.end() ? rows->second.places.contains(name) : files.has(file)) continue;
                    wrong.push_back({made.places.at(row["number"].toText()),
                                     "'" + path.name + "' names " +
                                         (rows != tables.end() ? "row " + name + " of " + rows->first : file) +
                                         ", which does not exist"});
                }
        }
    // The reference rules look at one column at a time, but a sprite can only be checked together
    // with its atlas. An icon whose sprite is in neither of its two atlases gets two messages.
    for (const Json& icon : database.ExecuteQuery("SELECT * FROM tb_mobile_icon"))
        for (const char* const column : {"szAtlasPath", "szCircleAtlasPath"})
            if (const std::string atlas = fileOf(icon[column].toText()), sprite = icon["szName"].toText();
                files.lacks(atlas, sprite))
                wrong.push_back({tables.at("tb_mobile_icon").places.at(icon["dwID"].toText()),
                                 "'szName' names " + sprite + ", which is not in " + atlas});
    // Both maps have the quest number as key: `story` holds the next quest, `chapters` the
    // chapter.
    std::map<int32_t, int32_t> story, chapters;
    for (const Json& quest : database.ExecuteQuery(
             "SELECT dwID, dwQuestNextID, dwMainQuestGroup FROM tb_mobile_quest WHERE dwQuestType = 1"))
    {
        story[quest["dwID"].toInt()] = quest["dwQuestNextID"].toInt();
        chapters[quest["dwID"].toInt()] = quest["dwMainQuestGroup"].toInt();
    }
    // The story begins with the first chapter. Added quests may have smaller numbers, or no chapter.
    auto chains = Story::chains(std::move(story));
    // Chains are ordered by the chapter of their first quest; 0 and negative chapters go last.
    // Chapters 3, 0 and 1 end up as 1, 3, 0. The stable sort keeps the order of chains with equal
    // chapters.
    std::ranges::stable_sort(chains, {}, [&](const std::vector<int32_t>& chain) {
        const int32_t chapter = chapters[chain[0]];
        return chapter > 0 ? chapter : std::numeric_limits<int32_t>::max();
    });
    // The chain at index 0 is the story itself. Each further chain gets one message, at its first
    // quest, because the quests after it are only cut off along with it.
    for (size_t i = 1; i < chains.size(); ++i)
        wrong.push_back({tables.at("tb_mobile_quest").places.at(std::to_string(chains[i][0])),
                         "The story never reaches this quest: no earlier 'dwQuestNextID' names it"});
    for (const auto& [table, next, where] : chainsWithAnEnd) {
        // Passed on as a copy below, not moved like `story`, because the test for a cycle still
        // reads it.
        std::map<int32_t, int32_t> nextOf;
        for (const Json& row :
             database.ExecuteQuery("SELECT dwID, " + std::string(next) + " AS next FROM " + table + " WHERE " + where))
            nextOf[row["dwID"].toInt()] = row["next"].toInt();
        // The chain has a cycle if its last row names a row that is already in it. With the chain
        // 1, 2, 3, a 3 that leads to 2 is reported at row 3; a 3 that leads to 0 is a proper end.
        for (const std::vector<int32_t>& chain : Story::chains(nextOf))
            if (std::ranges::count(chain, nextOf[chain.back()]))
                wrong.push_back({tables.find(table)->second.places.at(std::to_string(chain.back())),
                                 "'" + std::string(next) + "' leads back to this row"});
    }
    constexpr const char* board = "tb_mobile_event_roulette2";
    const MadeTable& boards = tables.find(board)->second;
    // Not part of `wrongRows`, because the columns to add up are only known from the loaded table.
    for (const Json& row : database.ExecuteQuery("SELECT dwID FROM " + std::string(board) + " WHERE " +
                                                 sumOf(boards, "dwItemRate") + " <= 0"))
        wrong.push_back({boards.places.at(row["dwID"].toText()), "All 'dwItemRate' together come to 0 or less"});
    // The conditions are complete SQL and may read other tables, so all of those must be in the
    // database.
    for (const auto& [table, where, what] : wrongRows)
        for (const Json& row : database.ExecuteQuery("SELECT dwID FROM " + std::string(table) + " WHERE " + where))
            wrong.push_back({tables.find(table)->second.places.at(row["dwID"].toText()), what});
    return wrong;
}

// Checks positions, and the boxes of trigger events, against the ground of their zone. A row whose
// zone does not exist drops out in the JOIN; wrongNames() reports it.
std::vector<WrongName> outsideOfZones(SqliteDatabase& database, const TablesByName& tables)
{
    std::vector<WrongName> outside;
    // One ground per scene, since many rows can share it. Null marks a scene that could not be
    // read.
    std::map<std::string, std::shared_ptr<const Ground>> grounds;
    // The ground is a square from 0 to its size on both axes, so the smallest and the largest of
    // the coordinates are enough: X 30 and Z 700 on a ground of size 512 fail by `most` = 700. A
    // box must lie inside completely.
    for (const Json& row : database.ExecuteQuery(
             "SELECT 'tb_mobile_position' AS name, it.dwID AS number, szScene, "
             "min(fCoordinate01X, fCoordinate01Z) AS least, max(fCoordinate01X, fCoordinate01Z) AS most "
             "FROM tb_mobile_position it JOIN tb_mobile_zone zone ON zone.dwID = nZone_Number UNION ALL "
             "SELECT 'tb_mobile_trigger_event', it.dwID, szScene, min(fBoxMinX, fBoxMinZ), max(fBoxMaxX, fBoxMaxZ) "
             "FROM tb_mobile_trigger_event it JOIN tb_mobile_zone zone ON zone.dwID = dwZoneNumber"))
    {
        // Inserts null before loading. If loading fails, the entry stays null and later rows do
        // not try again.
        const auto [ground, isNew] = grounds.try_emplace(row["szScene"].toText());
        try {
            if (isNew) ground->second = Ground::ofScene(ground->first);
        } catch (const JsonError&) { // the packing tool reports errors in this file
        }
        // Without a ground, the infinite size turns off the upper bound; coordinates of 0 or less
        // are still reported.
        const float size = ground->second ? ground->second->landscape().size : INFINITY;
        // The edges count as outside: on a ground of size 512, both 0 and 512 are reported.
        if (row["least"].toDouble() <= 0 || row["most"].toDouble() >= size)
            outside.push_back({tables.find(row["name"].toText())->second.places.at(row["number"].toText()),
                               "This is outside of its zone, where nobody gets to it"});
    }
    return outside;
}
