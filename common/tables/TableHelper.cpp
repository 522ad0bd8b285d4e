/*
 * Answers common questions about the game tables: texts and names, inventory tabs, creature and
 * skill rows, and the values for each growth level. Simple lookups go by key through the table
 * caches and give an empty string, null or a default when the row does not exist. Others select
 * rows with a condition passed to Query() and pick from the result. Table rows are returned as
 * pointers that the caller must not delete.
 */
#include "tables/TableHelper.h"
#include "net/protocol/records/Items.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/SocialRows.h"
#include "tables/rows/TextRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

namespace
{
template <class Row> const Row* first(const std::vector<const Row*>& rows)
{
    return rows.empty() ? nullptr : rows.front();
}

// Inventory tab for each item type, ten per line. 0: depends on the equipment slot.
constexpr std::string_view itemTypeTabs = "5045444444"
                                          "4555555444"
                                          "4434422225"
                                          "4554555444"
                                          "4545544555"
                                          "4444444555"
                                          "5444355545"
                                          "5555454555"
                                          "5555555555"
                                          "5555555555";
// Inventory tab for each equipment slot, used when the item type has a 0 above, which only type 1
// has. Slot 2, for example, gives tab 1. A 0 in this table is a real tab.
constexpr std::string_view equipTypeTabs = "5011122225"
                                           "5555522111"
                                           "1255555555";
constexpr int32_t otherTab = 5;

constexpr const char* emotes[] = {"(헉)",   "(부끄)", "(궁금)", "(꺄아)", "(머엉)", "(인사)", "(박수)",
                                  "(환호)", "(간청)", "(야호)", "(딴청)", "(흑흑)", "(졸려)", "(메롱)"};
// Emotion id of the first entry in `emotes`. The others follow by position, so (머엉) at index 4 is
// 805, and inserting an entry in the middle would renumber those after it.
constexpr int32_t firstEmotion = 801;

// Requirements and abilities by book level.
constexpr uint32_t _TABLE_MonsterBook::*bookValues[] = {
    &_TABLE_MonsterBook::dwBook_value1, &_TABLE_MonsterBook::dwBook_value2, &_TABLE_MonsterBook::dwBook_value3,
    &_TABLE_MonsterBook::dwBook_value4, &_TABLE_MonsterBook::dwBook_value5, &_TABLE_MonsterBook::dwBook_value6,
    &_TABLE_MonsterBook::dwBook_value7, &_TABLE_MonsterBook::dwBook_value8, &_TABLE_MonsterBook::dwBook_value9,
    &_TABLE_MonsterBook::dwBook_value10};
// Must have as many entries as bookValues, because bookAbility() checks its index against
// bookLevels, which is counted from bookValues.
constexpr uint32_t _TABLE_MonsterBook::*bookAbilities[] = {
    &_TABLE_MonsterBook::dwAbility1, &_TABLE_MonsterBook::dwAbility2, &_TABLE_MonsterBook::dwAbility3,
    &_TABLE_MonsterBook::dwAbility4, &_TABLE_MonsterBook::dwAbility5, &_TABLE_MonsterBook::dwAbility6,
    &_TABLE_MonsterBook::dwAbility7, &_TABLE_MonsterBook::dwAbility8, &_TABLE_MonsterBook::dwAbility9,
    &_TABLE_MonsterBook::dwAbility10};
constexpr int32_t bookLevels = std::size(bookValues);

/// Returns the abilities of a level in the monster book, or null. The first level is 1.
const _ABILITY_INFO* bookAbility(const _TABLE_MonsterBook& book, int32_t level)
{
    // Levels count from 1 and the array from 0, so level 1 reads dwAbility1 at index 0. Callers
    // rely on null for level 0 and for the level after the last.
    if (level < 1 || level > bookLevels) return nullptr;
    const auto* row = tables().mTableMonsterBookAbility.TryGetValue(book.*bookAbilities[level - 1]);
    return row ? &row->info : nullptr;
}
} // namespace

// ---- Texts

std::string TableHelper::GetString(uint32_t index)
{
    const _TABLE_String* row = tables().mTableString.TryGetValue(index);
    return row ? row->Text() : "";
}

std::string TableHelper::GetGradeName(int32_t grade)
{
    // Grades 1 to 6 have the texts 162 to 167. Grade 7 has a fixed name, and any other grade gives
    // an empty string.
    if (grade == 7) return "UR";
    return grade >= 1 && grade <= 6 ? GetString(161 + grade) : "";
}

std::string TableHelper::GetClassDescription(eCLASS wc)
{
    return wc >= eCLASS::CLASS_1 && wc <= eCLASS::CLASS_7 ? GetString(299 + +wc) : "";
}

std::string TableHelper::GetZoneName(int32_t tblId)
{
    const _TABLE_ZONE* zone = tables().mTableZone.TryGetValue(tblId);
    return zone ? zone->ZoneName() : "";
}

std::string TableHelper::GetCreatureName(int32_t tblId)
{
    const _TABLE_CREATURE* creature = tables().mTableCreature.TryGetValue(tblId);
    return creature ? creature->Name() : "";
}

std::string TableHelper::GetIconName(int32_t itemID)
{
    const _TABLE_ITEM* item = tables().mTableItem.TryGetValue(itemID);
    // The item row only holds the key of the icon row, so a miss in either table gives an empty
    // string.
    const _TABLE_ICON* icon = item ? tables().mTableIcon.TryGetValue(item->dwIcon_index) : nullptr;
    return icon ? std::string(trimmed(icon->szName)) : "";
}

// Removes every emote code from `letter` and returns the id of one emotion, or 0 if there was
// none. With several codes, the one latest in `emotes` wins, not the one latest in the text:
// "(인사)(헉)" gives 806 for (인사), although (헉) comes after it.
int32_t TableHelper::GetEmotionIndex(std::string& letter)
{
    int32_t emotion = 0;
    for (size_t i = 0; i < std::size(emotes); ++i) {
        const std::string_view emote = emotes[i];
        // `at` stays where the code was erased, so a repeated code directly behind it is found
        // too.
        for (size_t at = 0; (at = letter.find(emote, at)) != letter.npos;) {
            letter.erase(at, emote.size());
            emotion = firstEmotion + static_cast<int32_t>(i);
        }
    }
    return emotion;
}

// ---- Inventory tabs

int32_t TableHelper::GetInventoryTab(int32_t itemIndex)
{
    // An unknown index is logged and goes to tab 5, whereas a null row passed to the other
    // overload gives 0 without a log entry.
    if (const _TABLE_ITEM* item = tables().mTableItem.TryGetValue(itemIndex)) return GetInventoryTab(item);
    Log::error("itemIndex: " + std::to_string(itemIndex));
    return otherTab;
}

int32_t TableHelper::GetInventoryTab(const _TABLE_ITEM* tbl)
{
    if (!tbl) return 0;
    const size_t itemType = +tbl->dwItemType, equipType = +tbl->dwEquipItemType;
    // The item type decides first: type 2 reads '4' and gives tab 4. A '0' falls through to the
    // equipment slot below.
    if (itemType < itemTypeTabs.size() && itemTypeTabs[itemType] != '0') return itemTypeTabs[itemType] - '0';
    if (itemType < itemTypeTabs.size() && equipType < equipTypeTabs.size()) return equipTypeTabs[equipType] - '0';
    // Reached for item types of 100 and above, and for item type 1 with an equipment slot of 30 or
    // above.
    Log::error(StringMng::Format("dwID:{0}, dwItemType:{1}, dwEquipItemType:{2}", tbl->dwID, +tbl->dwItemType,
                                 +tbl->dwEquipItemType));
    return otherTab;
}

std::string TableHelper::GetInventoryTabName(const _TABLE_ITEM* tbl)
{
    // The tabs 0 to 5 have the consecutive texts 10241 to 10246.
    const std::string name = GetString(10241 + GetInventoryTab(tbl));
    // Relies on the order of the enum: each slot from EQUIPTYPE_PET_NECKRACE upwards counts as a
    // pet slot, except EQUIPTYPE_COUPLE. A new slot with a higher value would get the suffix as
    // well.
    const bool isForPet = tbl && tbl->dwEquipItemType >= eEQUIPTYPE::EQUIPTYPE_PET_NECKRACE &&
                          tbl->dwEquipItemType != eEQUIPTYPE::EQUIPTYPE_COUPLE;
    return isForPet ? name + " (" + GetString(215) + ")" : name;
}

int32_t TableHelper::GetWeaponFXStep(int32_t enchant)
{
    int32_t step = -1;
    // Each threshold reached adds one step: enchant 3 gives -1, 4 gives 0, 12 passes three
    // thresholds and gives 2, and 40 or more gives 7.
    for (int32_t next : {4, 7, 10, 14, 17, 20, 30, 40}) step += enchant >= next;
    return step;
}

// ---- Creatures, skills, zones

eZONETYPE TableHelper::GetZoneType(int32_t tblId)
{
    const _TABLE_ZONE* zone = tables().mTableZone.TryGetValue(tblId);
    // An unknown zone counts as a field, so callers always get a usable type.
    return zone ? zone->dwZoneType : eZONETYPE::ZONETYPE_FIELD;
}

const _TABLE_CREATURE_ABILITY* TableHelper::FindCreatureAbilityTable(int32_t dwClass, int32_t nLevel)
{
    // The key combines both numbers: class 3 at level 45 is row 300045. A level of 100000 or more
    // would run into the keys of the next class.
    return tables().mTableCreatureAbility.TryGetValue(dwClass * 100000 + nLevel);
}

const _TABLE_CREATURE* TableHelper::FindCreatureTable(int32_t dwClass, int32_t eFaction, int32_t dwSexType,
                                                      int32_t nLevel)
{
    const auto rows = tables().Query("dwType = {0} and dwClass = {1} and dwClassifyForce = {2} and dwSexType = {3}",
                                     tables().mTableCreature, +eCREATURETYPE::CHARACTER, dwClass, eFaction, dwSexType);
    const _TABLE_CREATURE* pick = first(rows);
    // Looks for the highest dwLevel_Max that does not exceed nLevel: with 0, 100 and 200 at level
    // 150, the row with 100 is picked. The first row stays if no other qualifies. Without rows the
    // loop does not run, so the null `pick` is not dereferenced.
    for (const _TABLE_CREATURE* row : rows)
        if (row->dwLevel_Max > pick->dwLevel_Max && row->dwLevel_Max <= nLevel) pick = row;
    return pick;
}

const _TABLE_ADVENT_MONSTER* TableHelper::GetAdventMonster(int32_t dwMonsterIndex)
{
    return first(tables().Query("dwMonsterIndex = {0}", tables().mTableAdventMonster, dwMonsterIndex));
}

bool TableHelper::GetSkillTable(int32_t nSkillID, const _TABLE_SKILL_BOOK*& tblBook, const _TABLE_SKILL*& tblSkill,
                                const _TABLE_PASSIVE*& tblPassive)
{
    // Clears the results first, so that callers never see pointers from an earlier call, even when
    // the id is 0.
    tblBook = nullptr;
    tblSkill = nullptr;
    tblPassive = nullptr;
    if (!nSkillID) return false;
    tblBook = tables().mTableSkillBook.TryGetValue(nSkillID);
    bool isPassive = false;
    if (tblBook) {
        constexpr int32_t passive = 2;
        // Has to stay before the read of dwCategory_SkillType in the next statement.
        tblBook->UpdateCategoryData();
        isPassive = tblBook->dwCategory_SkillType == passive;
    }
    if (!isPassive) tblSkill = tables().mTableSkill.TryGetValue(nSkillID);
    // The passive table is used if the book says so, or if neither a book nor an active skill
    // exists for the id. A book that is not passive and has no skill row makes the method return
    // false with tblBook still set.
    if (isPassive || (!tblBook && !tblSkill)) tblPassive = tables().mTablePassive.TryGetValue(nSkillID);
    return tblSkill || tblPassive;
}

// The result points into the caller's span and is valid only as long as that data. If several
// auras have the type, the first one is returned.
const _AURA_DATA* TableHelper::FindAuraData(std::span<const _AURA_DATA> auraData, int32_t auraType)
{
    for (const _AURA_DATA& data : auraData)
        if (const _TABLE_AURA* aura = tables().mTableAura.Find(data.nAuraID); aura && aura->dwType == auraType)
            return &data;
    return nullptr;
}

std::vector<const _TABLE_AURA*> TableHelper::GetAura(int32_t dwType)
{
    return tables().Query("dwType == {0}", tables().mTableAura, dwType);
}

int32_t TableHelper::GetMaxLevel()
{
    constexpr int32_t whileUnknown = 210;
    // The substitute is returned without being stored, so a call made before the tables are open
    // does not prevent the real query later.
    if (!tables().IsOpen()) return whileUnknown;
    if (!maxlevel) {
        // Stored before the query, so that a query that fails or finds no open level leaves 210 in
        // place and is not repeated on each call.
        maxlevel = whileUnknown;
        Guard("the highest level", [] {
            // Descending order puts the highest open level into the first row, whose dwID is the
            // level itself.
            const auto open = tables().Query("dwLevelOpen != 0 order by dwID desc", tables().mTableExp);
            if (!open.empty()) maxlevel = open[0]->dwID;
        });
    }
    return maxlevel;
}

bool TableHelper::IsTutorialQuest(int32_t nQuestID)
{
    const _TABLE_Quest* quest = tables().mTableQuest.TryGetValue(nQuestID);
    return quest && quest->dwTutorialIndex;
}

std::vector<const _TABLE_RANKING*> TableHelper::GetRankGroup(int32_t dwGroup)
{
    return tables().Query("dwRankType = {0} and dwRanking == 1", tables().mTableRanking, dwGroup);
}

// ---- Growth

const _TABLE_MonsterBook* TableHelper::GetMonsterBookLevelInfo(int32_t nBookID, int32_t level, uint32_t& bookValue)
{
    const _TABLE_MonsterBook* book = tables().mTableMonsterBook.TryGetValue(nBookID);
    // The value belongs to the level after `level`: level 0 reads dwBook_value1 and level 3 reads
    // dwBook_value4. Level 10 and anything out of range read the last one, dwBook_value10. Without
    // a book the value is 0.
    const int32_t next = level >= 0 && level < bookLevels ? level : bookLevels - 1;
    bookValue = book ? book->*bookValues[next] : 0;
    return book;
}

const _TABLE_MonsterBook* TableHelper::GetMonsterBookLevelInfo(int32_t nBookID, int32_t level, uint32_t& bookValue,
                                                               const _ABILITY_INFO*& beforeAbility,
                                                               const _ABILITY_INFO*& afterAbility)
{
    const _TABLE_MonsterBook* book = GetMonsterBookLevelInfo(nBookID, level, bookValue);
    // Levels out of range count as the full level 10. Level 0 then has no ability before and
    // dwAbility1 after, level 3 has the abilities 3 and 4, and level 10 has dwAbility10 before and
    // null after.
    const int32_t known = level >= 0 && level < bookLevels ? level : bookLevels;
    beforeAbility = book ? bookAbility(*book, known) : nullptr;
    afterAbility = book ? bookAbility(*book, known + 1) : nullptr;
    return book;
}

const _TABLE_Pet* TableHelper::GetPetLevelInfo(int32_t id, int32_t level, const _TABLE_Pet::_PetInfo*& petInfoCur,
                                               const _TABLE_Pet::_PetInfo*& petInfoNext,
                                               const _TABLE_PetAbility*& tblAbilityCur,
                                               const _TABLE_PetAbility*& tblAbilityNext,
                                               const _TABLE_CREATURE_ABILITY*& tblCreatureAbility)
{
    const _TABLE_Pet* pet = tables().mTablePet.TryGetValue(id);
    // `level` is a direct index into petinfo, starting at 0. An unknown pet or an index outside
    // the array gives null, which abilityOf() passes on, so at the last level only the "next"
    // results are null.
    auto infoOf = [&](int64_t of) {
        return pet && of >= 0 && of < std::ssize(pet->petinfo) ? &pet->petinfo[of] : nullptr;
    };
    auto abilityOf = [](const _TABLE_Pet::_PetInfo* info) {
        return info ? tables().mTablepetAbility.TryGetValue(info->ability) : nullptr;
    };
    petInfoCur = infoOf(level);
    // Widened before adding, because the highest int32_t plus 1 would overflow.
    petInfoNext = infoOf(int64_t(level) + 1);
    tblAbilityCur = abilityOf(petInfoCur);
    tblAbilityNext = abilityOf(petInfoNext);
    // The same `ability` number is a key in two tables, the pet abilities above and the creature
    // abilities here. The latter is looked up for the current level only.
    tblCreatureAbility = petInfoCur ? tables().mTableCreatureAbility.TryGetValue(petInfoCur->ability) : nullptr;
    return pet;
}

const _TABLE_GIBO* TableHelper::GetGibo(int32_t index, int32_t awaken)
{
    // Each index has a block of 100 keys: index 2 with awaken 3 is row 304. An awaken of 100 or
    // more would reach into the next block.
    return tables().mTableGibo.TryGetValue(101 + index * 100 + awaken);
}

void TableHelper::GetTeacherExpSet(std::vector<uint64_t>& list0, std::vector<uint64_t>& list1)
{
    // Replaces the old contents of both lists and puts a 0 at index 0, so that the first row lands
    // at index 1. The query leaves out dwID 0, which would otherwise shift the rows by one.
    list0 = list1 = {0};
    for (const _TABLE_TEACHER* row : tables().Query("dwID != 0", tables().mTableTeacher)) {
        list0.push_back(row->dw_Exp);
        list1.push_back(row->dw_sum_exp);
    }
}
