// Titles, name colours, and statistics of a character.

#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/Presets.h"
#include "player/Titles.h"
#include "player/UserItems.h"
#include "server/net/Answer.h"
#include "server/world/Tower.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"

#include <cmath>

using namespace server;

// ---- Titles

static _TITLE_DATA& titleOf(Player& player, int32_t id)
{
    // Returns a reference into the record, so callers change the title in place. An ID of 0 is
    // refused even if an entry holds it.
    const auto title = std::ranges::find(player.record.TitleData, id, &_TITLE_DATA::nTitleID);
    if (id == 0 || title == player.record.TitleData.end()) throw Refusal{ErrorCode::ERROR_CONDITION};
    return *title;
}

ANSWER(_PACKET_REQUEST_TITLE_LEARN, _PACKET_RESPONSE_TITLE_LEARN)
{
    _TITLE_DATA& title = titleOf(player, request.nTitleID);
    // Only a title in the state of possibility can be learned, so a second request for the same
    // title is refused.
    if (title.eTitleState != eTITLE_STATE::eTITLE_STATE_POSSIBILITY) throw Refusal{ErrorCode::ERROR_CONDITION};
    title.eTitleState = eTITLE_STATE::eTITLE_STATE_ACTIVE;
    reply.TitleData = player.record.TitleData;
    player.broadcastAbilityUpdate();
}

/// Selects a title, or deselects the current one.
ANSWER(_PACKET_REQUEST_TITLE_SELECT, _PACKET_RESPONSE_TITLE_SELECT)
{
    const _TITLE_DATA& title = titleOf(player, request.nTitleID);
    if (!HoldsTitle(title)) throw Refusal{ErrorCode::ERROR_CONDITION};
    // With title 7 worn, a request for 7 passes 0 and takes it off, while a request for 9 passes
    // 9.
    player.wearTitle(player.title() == request.nTitleID ? 0 : request.nTitleID);
    reply.TitleData = player.record.TitleData;
    // `title` refers to the record, so the zone receives its state as wearTitle left it.
    player.zone().send(_PACKET_BROADCAST_TITLE_SELECT{.nSequenceID = player.sequence, .TitleData = title});
}

// ---- Name colours

static bool isColor(std::string_view text)
{
    // Accepts exactly six hexadecimal digits without a prefix: "FF8000" passes, but "#FF800" and
    // an empty text do not.
    return text.size() == 6 && text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

ANSWER(_PACKET_REQUEST_NICKNAME_COLOR_CHANGE, _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE)
{
    _ITEM_DATA& dyes = player.item(request.nItemSerial);
    // One request uses one dye. Both colours are checked before the record changes, so a bad
    // second colour cannot leave the first one applied.
    if (player.rowOf(dyes).dwItemType != eITEMTYPE::ITEMTYPE_NICKNAME_COLOR || request.nCount != 1 ||
        !isColor(request.szNickNameColor.view()) || !isColor(request.szNickNameLineColor.view()))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    player.record.szNickNameColor = request.szNickNameColor;
    player.record.szNickNameLineColor = request.szNickNameLineColor;
    reply.ItemData = dyes;
    // Lowers the count in the copy, so the reply does not depend on what the reference holds after
    // take().
    --reply.ItemData.nCount;
    player.take(dyes);
    // Built after the record has changed, so it starts from the new colours. The reply uses the
    // visible colours, which can differ from the stored ones.
    const _CREATURE_PC looks = player.creature(); // murderers keep a red name
    reply.szNickNameColor = looks.szNickNameColor;
    reply.szNickNameLineColor = looks.szNickNameLineColor;
    player.tellNameColor();
}

// ---- Statistics: scores from 0 to 5

namespace
{
// Scales linearly and drops the fraction: 7 of 10 gives 3.5 and thus 3. A full 5 needs the whole
// of `most`. Negative values give 0, as does a `most` of 0, which would otherwise divide by zero.
int32_t marks(double reached, double most)
{
    return most > 0 ? static_cast<int32_t>(std::clamp(reached / most * 5, 0.0, 5.0)) : 0;
}

// Divides integers, so the fraction is lost here as well: 5, 5 and 4 give 4.
template <class... Marks> int32_t average(Marks... marks) { return (marks + ...) / int32_t(sizeof...(marks)); }

// The last two decimal digits of a skill ID are its level: 10203 has level 3. An ID of 0 adds
// nothing to a sum.
int32_t levelOfSkill(int32_t skill) { return skill % 100; }

/// Returns the sum of `mostOf` over all rows.
double sum(const auto& rows, auto mostOf)
{
    double most = 0;
    for (const auto* const row : rows) most += mostOf(*row);
    return most;
}

_CHARACTER_POINT pointsOfCharacter(const _USER_DATA& user, TableManager& tables)
{
    int32_t skills = 0, stars = 0, pets = 0;
    for (const _SKILL_DATA& skill : user.SkillData) skills += levelOfSkill(skill.nSkillID);
    for (const _PASSIVE_DATA& passive : user.PassiveData) skills += levelOfSkill(passive.nPassiveID);
    for (const _STAR_SIGN& sign : user.StarSign) stars += sign.nStarSignLevel;
    for (const _PET_DATA& pet : user.PetData) pets = std::max(pets, pet.nLevel);
    // The number of level entries in a row counts as the highest level of that sign. Their sum is
    // what a full mark requires.
    const double allStars = sum(tables.Query("dwType == 1", tables.mTableStar),
                                [](const _TABLE_STAR& sign) { return static_cast<double>(sign.level.size()); });
    // Skills and passives count together, and a total of 20 levels gives 5. Pets count by the best
    // one, not by their sum: a highest level of 6 of 10 gives 3.
    const int32_t skill = marks(skills, 20), star = marks(stars, allStars), pet = marks(pets, 10);
    return {average(skill, star, pet), skill, star, pet};
}

_ITEM_POINT pointsOfItems(const _USER_DATA& user, TableManager& tables)
{
    // Only the deck in use counts. Items that lie in the inventory or belong to another deck do
    // not.
    const _DECK_DATA& worn = CurrentDeck(user);
    constexpr int32_t places = 10, highestLevel = 20, highestEnchant = 10;
    int32_t items = 0, levels = 0, enchants = 0, stones = 0;
    for (const int32_t serial : worn.nEquipItem) {
        // Skips empty places, and also serials whose item is no longer in the record.
        const auto item = serial ? GetItemData(user, serial) : nullptr;
        if (!item) continue;
        ++items;
        levels += item->nLevel;
        enchants += item->nEnchant;
        stones += static_cast<int32_t>(
            std::ranges::count_if(item->StoneData, [](const _STONE_DATA& stone) { return stone.nItemID != 0; }));
    }
    const auto costumes = std::ranges::count_if(worn.nEquipCostume, [](int32_t serial) { return serial != 0; });
    int32_t kindsOfCostumes = 0;
    // Counts the kinds of costume for which the table has at least one item, so a kind without
    // items does not lower the mark.
    for (int32_t kind = +eEQUIPTYPE::EQUIPTYPE_COSTUME_1; kind <= +eEQUIPTYPE::EQUIPTYPE_COSTUME_3; ++kind)
        kindsOfCostumes += !tables.Query("dwEquipItemType == {0}", tables.mTableItem, kind).empty();
    // Measured against all ten places, so an empty place lowers the marks. Ten items of level 10
    // reach 100 of 200, which is 2.5 and thus 2. For stones, a total of ten is enough, and marks()
    // cuts off what lies above.
    const int32_t item = marks(items, places), level = marks(levels, places * highestLevel),
                  enchant = marks(enchants, places * highestEnchant), stone = marks(stones, places),
                  costume = marks(static_cast<double>(costumes), kindsOfCostumes);
    return {average(item, level, enchant, stone, costume), item, level, enchant, stone, costume};
}

int32_t levelsOfMonsters(const _USER_DATA& user)
{
    int32_t levels = 0;
    for (const _MONSTER_BOOK& area : user.MonsterBook)
        for (const _MONSTER_BOOK_DATA& monster : area.MonsterBookData) levels += monster.nLevel;
    return levels;
}

_CHALLENGE_POINT pointsOfChallenges(const _USER_DATA& user, TableManager& tables)
{
    // A full mark needs each monster of the table at its highest level.
    const double wholeBook = sum(tables.Query("dwID != 0", tables.mTableMonsterBook),
                                 [](const _TABLE_MonsterBook& monster) { return monster.dwmax_level; });
    // The grade of the player is compared with the number of grade rows, and arena wins with 50,
    // so 20 wins give 2.
    const auto grades = static_cast<double>(tables.Query("dwID != 0", tables.mTableAchieveGrade).size());
    const int32_t book = marks(levelsOfMonsters(user), wholeBook),
                  achievements = marks(user.nPoint[+ePOINT::ACHIEVEGRADE], grades),
                  arena = marks(user.HonorData.nArenawin, 50);
    return {average(book, achievements, arena), book, achievements, arena};
}
} // namespace

ANSWER(_PACKET_REQUEST_CHARACTER_INFO, _PACKET_RESPONSE_CHARACTER_INFO)
{
    const _USER_DATA& user = player.record;
    auto& tables = player.service.tables;
    _CHARACTER_INFO& info = reply.CharacterInfo;
    // The key joins class and level: class 2 at level 35 is row 200035.
    const auto* const bare = tables.mTableCreatureAbility.Find(+user.eClass * 100'000 + player.point(ePOINT::LEVEL));
    info.nBaseAverage = bare ? bare->info.power() : 1; // power at this level without equipment
    // Rates the power gained above the base. With a base of 1000, a battle power of 2000 gives 2,
    // and 3000 gives the full 5. The fallback base of 1 keeps the divisor above zero.
    info.nBattlePower = marks(user.fAbility[+eABILITY::BATTLE_POWER] - info.nBaseAverage, 2.0 * info.nBaseAverage);
    info.CharacterPoint = pointsOfCharacter(user, tables);
    info.ItemPoint = pointsOfItems(user, tables);
    info.ChallengePoint = pointsOfChallenges(user, tables);

    // Returns a reference, so each call below can be assigned to.
    auto log = [&](eGAME_LOG entry) -> int32_t& { return info.nGameLog[+entry]; };
    log(eGAME_LOG::eGAME_LOG_QUEST_PROGRESS) = user.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC].nQuestID;
    log(eGAME_LOG::eGAME_LOG_DUNGEON_PROGRESS) = Tower(player).highestFloor();
    log(eGAME_LOG::eGAME_LOG_ATTEND) = user.HonorData.nAttendcount;
    log(eGAME_LOG::eGAME_LOG_MUNPA_POINT_DONATE) = user.MunpaMemberData.nDonatePoint;
    log(eGAME_LOG::eGAME_LOG_MUNPA_GOLD_DONATE) = user.MunpaMemberData.nDonateGold;
    // These two records come from the Player object itself, not from the stored user data.
    log(eGAME_LOG::eGAME_LOG_MAX_DAMAGE) = player.hardestBlow;
    log(eGAME_LOG::eGAME_LOG_MAX_COMBO_COUNT) = player.longestCombo;
    log(eGAME_LOG::eGAME_LOG_BOOK_PROGRESS) = levelsOfMonsters(user);
    log(eGAME_LOG::eGAME_LOG_ACHIEVE) = user.HonorData.nAchievementcount;
    log(eGAME_LOG::eGAME_LOG_ACCUMULATE_VICTORY) = user.HonorData.nArenawin;
    log(eGAME_LOG::eGAME_LOG_MAX_VICTORY_REPEAT) = user.HonorData.nArenawinstraight;
}
