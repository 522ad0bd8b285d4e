// Rankings of characters, accounts and guilds.

#include "server/features/ranking/Rankings.h"
#include "server/features/guild/Guilds.h"
#include "server/features/shop/Exchange.h"
#include "server/net/Answer.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"

#include <algorithm>

using namespace server;

namespace
{
using enum eRANKING_TYPE;
// Limits both the candidates that keepBest() retains and the rows that the web answer sends.
constexpr size_t most = 100; // rows

// The cast drops any fraction, as rankings compare whole numbers: 1234.9 counts as 1234.
int64_t ability(const Player& player, eABILITY kind) { return static_cast<int64_t>(player.record.fAbility[+kind]); }

// Follows the pet's kind and level to a row of creature abilities and returns its highest physical
// offence. An unknown kind, a level outside `petinfo` or a missing ability row gives 0.
int64_t offenceOf(const Player& player, const _PET_DATA& pet)
{
    auto& tables = player.service.tables;
    const _TABLE_Pet* const kind = tables.mTablePet.Find(pet.nPetID);
    // A negative level turns into a huge number here and so fails the range check below, like a
    // level that is too high.
    const auto level = static_cast<size_t>(pet.nLevel);
    const auto* const its = kind && level < kind->petinfo.size()
                                ? tables.mTableCreatureAbility.Find(kind->petinfo[level].ability)
                                : nullptr;
    return its ? static_cast<int64_t>(its->info.value[+eABILITY::PHYSICAL_OFFENCE_MAX]) : 0;
}

// One ranking of characters. The value is calculated from a loaded player; for other characters
// best() reads a stored number instead.
struct Category
{
    // Name of the JSON field that holds the value in each row of the ranking.
    const char* key;
    Callback<int64_t(const Player&)> value;
};

/// Returns the categories in which characters are ranked, by ranking type. The order is that of RankingValues.
const std::map<eRANKING_TYPE, Category>& categories()
{
    // The three helpers below build the callbacks of the table. They capture by value because the
    // static map keeps the callbacks after these local variables are gone.
    const auto of = [](eABILITY kind) { return [kind](const Player& player) { return ability(player, kind); }; };
    const auto counted = [](int32_t _HONOR_DATA::*count) {
        return [count](const Player& player) { return int64_t(player.record.HonorData.*count); };
    };
    // Takes the highest value among the player's pets and skips empty slots, whose id is 0. A
    // player without pets gets 0, which best() leaves out of the ranking.
    const auto bestPet = [](auto value) {
        return [value](const Player& player) {
            int64_t best = 0;
            for (const _PET_DATA& pet : player.record.PetData)
                if (pet.nPetID != 0) best = std::max(best, int64_t(value(player, pet)));
            return best;
        };
    };
    // The map sorts by the number of the ranking type, so the place of a category in RankingValues
    // follows the enum and not the order written here. A new category needs a larger
    // RankingValues, and it moves the places of all types with higher numbers, so values stored
    // under the old order would be read for the wrong category.
    static const std::map<eRANKING_TYPE, Category> all{
        {eRANKING_TYPE_EXP, {"exp", [](const Player& player) { return player.record.llExp; }}},
        {eRANKING_TYPE_BATTLEPOWER, {"battlepower", of(eABILITY::BATTLE_POWER)}},
        {eRANKING_TYPE_PHYSICALOFFENCE, {"physicaloffence", of(eABILITY::PHYSICAL_OFFENCE_MAX)}},
        {eRANKING_TYPE_PHYSICALDEFENCE, {"physicaldefence", of(eABILITY::PHYSICAL_DEFENCE)}},
        {eRANKING_TYPE_MAGICALDOFFENCE, {"magicaloffence", of(eABILITY::MAGICAL_OFFENCE_MAX)}},
        {eRANKING_TYPE_MAGICALDEFFENCE, {"magicaldefence", of(eABILITY::MAGICAL_DEFENCE)}},
        {eRANKING_TYPE_HEALTHPOINT, {"healthpoint", of(eABILITY::HEALTH_POINT)}},
        {eRANKING_TYPE_MANAPOINT, {"manapoint", of(eABILITY::MANA_POINT)}},
        {eRANKING_TYPE_STARSIGN,
         {"starlevel",
          [](const Player& player) {
              int64_t levels = 0;
              for (const _STAR_SIGN& sign : player.record.StarSign) levels += sign.nStarSignLevel;
              return levels;
          }}},
        {eRANKING_TYPE_ARENAPOINT, {"arenapoint", counted(&_HONOR_DATA::nArenapoint)}},
        {eRANKING_TYPE_ARENAWIN, {"arenawin", counted(&_HONOR_DATA::nArenawin)}},
        {eRANKING_TYPE_ARENACOUNT, {"arenacount", counted(&_HONOR_DATA::nArenacount)}},
        {eRANKING_TYPE_ARENAWINSTRAIGHT, {"arenawinstraight", counted(&_HONOR_DATA::nArenawinstraight)}},
        {eRANKING_TYPE_ACHIEVEMENTCOUNT, {"achievementcount", counted(&_HONOR_DATA::nAchievementcount)}},
        {eRANKING_TYPE_ATTENDCOUNT, {"attendcount", counted(&_HONOR_DATA::nAttendcount)}},
        {eRANKING_TYPE_COLLECTCOUNT, {"collectcount", counted(&_HONOR_DATA::nCollectcount)}},
        {eRANKING_TYPE_QUESTCOUNT, {"questcount", counted(&_HONOR_DATA::nQuestcount)}},
        {eRANKING_TYPE_DUNGEONCOUNT, {"dungeoncount", counted(&_HONOR_DATA::nDungeoncount)}},
        {eRANKING_TYPE_ENCHANTCOUNT, {"enchantcount", counted(&_HONOR_DATA::nEnchantcount)}},
        {eRANKING_TYPE_COBINECOUNT, {"combinecount", counted(&_HONOR_DATA::nCombinecount)}},
        {eRANKING_TYPE_EVOLUTIONCOUTN, {"evolutioncount", counted(&_HONOR_DATA::nEvolutioncount)}},
        {eRANKING_TYPE_COMBIANTIONCOUNT, {"combinationcount", counted(&_HONOR_DATA::nCombinationcount)}},
        {eRANKING_TYPE_MAXTRADEPRICE, {"maxtradeprice", counted(&_HONOR_DATA::nMaxtradeprice)}},
        {eRANKING_TYPE_TRADECOUNT, {"tradecount", counted(&_HONOR_DATA::nTradecount)}},
        {eRANKING_TYPE_PETLEVEL, {"petlevel", bestPet([](const Player&, const _PET_DATA& pet) { return pet.nLevel; })}},
        {eRANKING_TYPE_PETOFFENCE, {"petoffence", bestPet(offenceOf)}},
        {eRANKING_TYPE_RAID_FIELD_JOIN, {"raidfieldjoin", counted(&_HONOR_DATA::nRaidFieldJoin)}},
        {eRANKING_TYPE_RAID_FIELD_DAMAGE, {"raidfielddamage", counted(&_HONOR_DATA::nRaidFieldDamage)}},
        {eRANKING_TYPE_RAID_WORLD_JOIN, {"raidworldjoin", counted(&_HONOR_DATA::nRaidWorldJoin)}},
        {eRANKING_TYPE_RAID_WORLD_DAMAGE, {"raidworlddamage", counted(&_HONOR_DATA::nRaidWorldDamage)}}};
    return all;
}

// A row of the answer with its sort key. The key is kept beside the JSON because its field name
// differs between rankings.
struct Entry
{
    int64_t value;
    Json row;
};

using Ranked = std::vector<std::pair<int64_t, const Character*>>;

/// Sorts the characters by their values, the highest first, and keeps those that the ranking shows.
void keepBest(Ranked& ranked)
{
    // Only the part that is shown gets sorted: of 250 characters the first 100 places are put in
    // order and the other 150 erased. With 40 characters, `end` is the end of the list and nothing
    // is erased.
    const auto end = ranked.begin() + static_cast<ptrdiff_t>(std::min(most, ranked.size()));
    // Negating the value makes the ascending order start with the highest. Equal values are
    // ordered by id, which makes the result repeatable: 500 for id 7 and 500 for id 3 become
    // (-500, 7) and (-500, 3), so id 3 comes first.
    std::ranges::partial_sort(ranked, end, {},
                              [](const auto& each) { return std::pair(-each.first, each.second->id); });
    ranked.erase(end, ranked.end());
}

// Builds the fields that all rows about characters share; the callers add the ranked value. A
// character without a guild gets guild id 0 and empty texts.
Json describe(const GameService& service, const Character& character)
{
    const Guild* const guild = Guilds::of(service).ofPlayer(character.id);
    return Json::object({{"playerid", character.id},
                         {"nickname", character.name.str()},
                         {"class", +character.wclass},
                         {"gender", +character.gender},
                         {"munpaid", guild ? guild->id : 0},
                         {"munpaname", guild ? guild->name : ""},
                         {"munpamark", guild ? guild->mark : ""}});
}

/// Returns an entry for each account with characters: their total level, and the character with the highest level. Omits NPCs.
std::vector<Entry> accounts(const GameService& service)
{
    std::map<int32_t, std::pair<int64_t, const Character*>> sums;
    for (const Character* character : service.everybody()) {
        if (!character->isPerson) continue;
        // The first character of an account creates the entry with sum 0 and no best character,
        // hence the null check below.
        auto& [sum, best] = sums[character->account];
        // Only a higher level replaces the best character, so the first one found wins a tie.
        // Levels 30, 45 and 45 give the second character and a sum of 120.
        if (!best || character->level > best->level) best = character;
        sum += character->level;
    }
    Ranked ranked;
    // Each pair already has the form that keepBest() expects, so accounts with equal sums are
    // ordered by the id of their best character.
    for (const auto& [account, sum] : sums) ranked.push_back(sum);
    keepBest(ranked);
    std::vector<Entry> entries;
    for (const auto& [sum, best] : ranked) {
        Json row = describe(service, *best);
        row.set("accountid", best->account);
        row.set("sumlevel", sum);
        entries.push_back({sum, row});
    }
    return entries;
}

// Returns an entry for each guild with players, neither sorted nor shortened; the web answer does
// both. `type` must be one of the four guild rankings, as at() throws for any other.
std::vector<Entry> guilds(const GameService& service, eRANKING_TYPE type)
{
    std::vector<Entry> entries;
    for (const Guild& guild : Guilds::of(service).guilds) {
        if (!guild.hasPlayers()) continue;
        // Built anew for each guild, so guild.power() is calculated even when another value is
        // requested.
        const std::map<eRANKING_TYPE, std::pair<const char*, int64_t>> values{
            {eRANKING_TYPE_MUNPA_1, {"level", guild.level}},
            {eRANKING_TYPE_MUNPA_2, {"battlepower", guild.power(service)}},
            {eRANKING_TYPE_MUNPA_3, {"point", guild.points}},
            {eRANKING_TYPE_MUNPA_4, {"gold", guild.gold}}};
        const auto& [key, value] = values.at(type);
        // The guild's master stands for the guild in the player field. The last field takes its
        // name from the ranking type.
        entries.push_back({value, Json::object({{"playerid", guild.master().player},
                                                {"munpaid", guild.id},
                                                {"munpaname", guild.name},
                                                {"munpamark", guild.mark},
                                                {key, value}})});
    }
    return entries;
}

/// Returns those of the characters `all` that have the highest values in a category.
Ranked best(const GameService& service, const std::vector<const Character*>& all,
            std::map<eRANKING_TYPE, Category>::const_iterator category)
{
    // The same index that rankingValues() uses for this category, since both count through the
    // same sorted map.
    const auto place = static_cast<size_t>(std::distance(categories().begin(), category));
    std::map<uint32_t, std::pair<int64_t, int64_t>> sales; // number and highest price, by seller
    // Offers that still exist are not yet in the sellers' records, so the two trade rankings add
    // them here.
    if (category->first == eRANKING_TYPE_MAXTRADEPRICE || category->first == eRANKING_TYPE_TRADECOUNT)
        for (const Offer& offer : Exchange::of(service).offers) { // rememberSale() has counted deleted offers
            if (offer.sold == 0) continue;
            auto& [count, price] = sales[offer.seller];
            // Counts offers and not pieces, as rememberSale() does: an offer that sold 30 pieces
            // is one trade.
            ++count;
            price = std::max(price, int64_t(offer.price));
        }
    Ranked ranked;
    for (const Character* character : all) {
        if (!character->isPerson) continue;
        // A loaded player is evaluated now. For others, the value comes from the array stored with
        // the character.
        int64_t value = character->player ? category->second.value(*character->player) : character->values[place];
        // `sales` is empty for all but the two trade rankings. A recorded count of 5 and two
        // offers with sales give 7; a recorded top price of 900 and an offer sold at 1200 give
        // 1200.
        if (const auto own = sales.find(character->id); own != sales.end())
            value = category->first == eRANKING_TYPE_TRADECOUNT ? value + own->second.first
                                                                : std::max(value, own->second.second);
        // Characters without any result do not appear, even if the ranking has free places.
        if (value > 0) ranked.emplace_back(value, character);
    }
    keepBest(ranked);
    return ranked;
}

std::vector<Entry> characters(const GameService& service, eRANKING_TYPE type)
{
    std::vector<Entry> entries;
    const auto category = categories().find(type);
    // An unknown ranking type from the request ends here and gives an empty ranking.
    if (category == categories().end()) return entries;
    for (const auto& [value, character] : best(service, service.everybody(), category)) {
        Json row = describe(service, *character);
        row.set(category->second.key, value);
        // Experience is the one ranking whose rows also show the level.
        if (type == eRANKING_TYPE_EXP) row.set("level", character->level);
        entries.push_back({value, row});
    }
    return entries;
}
} // namespace

RankingValues server::rankingValues(const Player& player)
{
    RankingValues values{};
    // Fills the array in map order, which best() relies on. at() throws if there are more
    // categories than places.
    for (size_t i = 0; const auto& [type, category] : categories()) values.at(i++) = category.value(player);
    return values;
}

std::set<uint32_t> server::rankedCharacters(const GameService& service)
{
    std::set<uint32_t> ids;
    // Fetched once and used for all categories. The set then merges characters that appear in
    // several rankings.
    const auto all = service.everybody();
    for (auto category = categories().begin(); category != categories().end(); ++category)
        for (const auto& [value, character] : best(service, all, category)) ids.insert(character->id);
    return ids;
}

WEB_ANSWER(playerranking)
{
    const auto type = static_cast<eRANKING_TYPE>(request["type"].toInt());
    // The level ranking compares accounts by the total level of their characters; the other types
    // outside the guild range are looked up among the character categories.
    std::vector<Entry> entries = type == eRANKING_TYPE_LEVEL ? accounts(service)
                                 : type >= eRANKING_TYPE_MUNPA_1 && type <= eRANKING_TYPE_MUNPA_4
                                     ? guilds(service, type)
                                     : characters(service, type);
    // This is the only sorting of guilds. Accounts and characters arrive sorted, and the stable
    // sort keeps their order by id among equal values.
    std::ranges::stable_sort(entries, std::greater(), &Entry::value);
    Json rows = Json::array();
    for (int32_t rank = 1; Entry & entry : entries) {
        entry.row.set("ranking", rank);
        rows.add(entry.row);
        // Compares before it increments, so the loop stops after the row with rank 100 has been
        // added. Equal values still get consecutive ranks.
        if (rank++ == static_cast<int32_t>(most)) break;
    }
    reply.set("data", Json::object({{"ranking", rows}}));
}
