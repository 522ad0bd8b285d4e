// Rankings of characters, accounts and guilds.

#include "server/Answer.h"
#include "server/Arenas.h"
#include "server/Exchange.h"
#include "server/SharedState.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"

#include <algorithm>

using namespace server;

namespace
{
using enum eRANKING_TYPE;
// Longest list that is sent; the cut comes after sorting, so the best rows remain.
constexpr size_t most = 100; // rows

// Drops the fraction, so 1234.9 counts as 1234 and values that differ only behind the point are
// ties.
int64_t ability(const Player& player, eABILITY kind) { return static_cast<int64_t>(player.record.fAbility[+kind]); }

/// Returns the player's offers on the exchange that have sold at least one item. Does not return deleted offers, which
/// rememberSale() has counted in the player record.
std::vector<const Offer*> sales(const Player& player)
{
    // The pointers refer into the exchange's own offers. Use them at once; do not keep them beyond
    // a change to that list.
    std::vector<const Offer*> sales;
    for (const Offer& offer : Exchange::of(player.service).offers)
        if (offer.seller == player.record.dwPlayerID && offer.sold > 0) sales.push_back(&offer);
    return sales;
}

// Looks up the pet's maximum physical offence by way of the ability row for its level. A pet or
// ability that the tables do not know counts as 0, which keeps it from winning in bestPet().
int64_t offenceOf(const Player& player, const _PET_DATA& pet)
{
    auto& tables = player.service.tables;
    const _TABLE_Pet* const kind = tables.mTablePet.Find(pet.nPetID);
    // A negative level turns into a huge unsigned number here and then fails the size check below,
    // so one comparison covers both ends of the range.
    const auto level = static_cast<size_t>(pet.nLevel);
    const auto* const its = kind && level < kind->petinfo.size()
                                ? tables.mTableCreatureAbility.Find(kind->petinfo[level].ability)
                                : nullptr;
    return its ? static_cast<int64_t>(its->info.value[+eABILITY::PHYSICAL_OFFENCE_MAX]) : 0;
}

// How one ranking of characters is computed, and under which name its value appears in the answer.
struct Category
{
    // Name of the field that characters() adds to the row, next to those from describe().
    const char* key;
    // Values of 0 or less keep a character out of the list.
    Callback<int64_t(const Player&)> value;
};

/// Returns the categories in which characters are ranked, by ranking type.
const std::map<eRANKING_TYPE, Category>& categories()
{
    // These helpers build the functions for the map below. They capture their arguments by value
    // because the map is static and outlives this call; references would dangle.
    const auto of = [](eABILITY kind) { return [kind](const Player& player) { return ability(player, kind); }; };
    const auto counted = [](int32_t _HONOR_DATA::*count) {
        return [count](const Player& player) { return int64_t(player.record.HonorData.*count); };
    };
    // Takes the highest value among the player's pets and skips empty places, whose id is 0. Pets
    // with 12, 30 and 7 give 30; a player without pets gets 0 and so does not appear in the list.
    const auto bestPet = [](auto value) {
        return [value](const Player& player) {
            int64_t best = 0;
            for (const _PET_DATA& pet : player.record.PetData)
                if (pet.nPetID != 0) best = std::max(best, int64_t(value(player, pet)));
            return best;
        };
    };
    // Built at the first call and shared from then on, so the functions must not hold anything
    // that belongs to one request. The player comes in as an argument each time.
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
              // Adds up the levels of all signs, so many low ones can outrank a single high one.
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
        {eRANKING_TYPE_MAXTRADEPRICE,
         {"maxtradeprice",
          [](const Player& player) {
              // The record covers the offers that are gone, sales() those still on the exchange.
              // With 500 in the record and a current sale at 800 the result is 800. The trade
              // count below adds the two sources instead, which counts nothing twice as long as an
              // offer is in just one of them.
              int64_t best = player.record.HonorData.nMaxtradeprice;
              for (const Offer* sale : sales(player)) best = std::max(best, int64_t(sale->price));
              return best;
          }}},
        {eRANKING_TYPE_TRADECOUNT,
         {"tradecount",
          [](const Player& player) { return player.record.HonorData.nTradecount + std::ssize(sales(player)); }}},
        {eRANKING_TYPE_PETLEVEL, {"petlevel", bestPet([](const Player&, const _PET_DATA& pet) { return pet.nLevel; })}},
        {eRANKING_TYPE_PETOFFENCE, {"petoffence", bestPet(offenceOf)}},
        {eRANKING_TYPE_RAID_FIELD_JOIN, {"raidfieldjoin", counted(&_HONOR_DATA::nRaidFieldJoin)}},
        {eRANKING_TYPE_RAID_FIELD_DAMAGE, {"raidfielddamage", counted(&_HONOR_DATA::nRaidFieldDamage)}},
        {eRANKING_TYPE_RAID_WORLD_JOIN, {"raidworldjoin", counted(&_HONOR_DATA::nRaidWorldJoin)}},
        {eRANKING_TYPE_RAID_WORLD_DAMAGE, {"raidworlddamage", counted(&_HONOR_DATA::nRaidWorldDamage)}}};
    return all;
}

// One line of a ranking before it is sorted. `value` decides the order; `row` is what the client
// gets, and it receives its rank last.
struct Entry
{
    int64_t value;
    Json row;
};

// The columns that rankings of accounts and characters have in common. Callers add the ranked
// value themselves.
Json describe(const Player& player)
{
    const _USER_DATA& record = player.record;
    return Json::object({{"playerid", record.dwPlayerID},
                         {"nickname", record.szNickName.str()},
                         {"class", +record.eClass},
                         {"gender", +record.eGender},
                         {"munpaid", record.MunpaData.dwMunpaID},
                         {"munpaname", record.MunpaData.szMunpaName.str()},
                         {"munpamark", record.MunpaData.szMark.str()}});
}

/// Returns an entry for each account with characters: their total level, and the character with the highest level. Omits NPCs.
std::vector<Entry> accounts(const GameService& service)
{
    // Maps an account to its best character and the sum so far. A new account starts with null and
    // 0, which is why the loop tests `best` before it compares levels.
    std::map<int32_t, std::pair<const Player*, int64_t>> sums;
    const auto level = [](const Player& player) { return player.record.nPoint[+ePOINT::LEVEL]; };
    for (const Player* player : service.everybody()) {
        if (!isPerson(*player)) continue;
        auto& [best, sum] = sums[player->account];
        // Only a higher level replaces the character, so the first one stays on a tie. An account
        // with levels 30 and 12 gets a sum of 42 and shows the character of level 30.
        if (!best || level(*player) > level(*best)) best = player;
        sum += level(*player);
    }
    std::vector<Entry> entries;
    for (const auto& [account, of] : sums) {
        Json row = describe(*of.first);
        row.set("accountid", account);
        row.set("sumlevel", of.second);
        entries.push_back({of.second, row});
    }
    return entries;
}

// Guilds without players are left out. The row names the guild's master as its player and holds
// the value under a key that depends on the type.
std::vector<Entry> guilds(const GameService& service, eRANKING_TYPE type)
{
    std::vector<Entry> entries;
    for (const Guild& guild : Guilds::of(service).guilds) {
        if (!guild.hasPlayers()) continue;
        const std::map<eRANKING_TYPE, std::pair<const char*, int64_t>> values{
            {eRANKING_TYPE_MUNPA_1, {"level", guild.level}},
            {eRANKING_TYPE_MUNPA_2, {"battlepower", guild.power(service)}},
            {eRANKING_TYPE_MUNPA_3, {"point", guild.points}},
            {eRANKING_TYPE_MUNPA_4, {"gold", guild.gold}}};
        // Throws for a type that is not in the map, so callers must pass one of the four guild
        // types.
        const auto& [key, value] = values.at(type);
        entries.push_back({value, Json::object({{"playerid", guild.master().player},
                                                {"munpaid", guild.id},
                                                {"munpaname", guild.name},
                                                {"munpamark", guild.mark},
                                                {key, value}})});
    }
    return entries;
}

// An unknown type gives an empty list rather than an error, because playerranking sends whatever
// it does not recognize here.
std::vector<Entry> characters(const GameService& service, eRANKING_TYPE type)
{
    std::vector<Entry> entries;
    const auto category = categories().find(type);
    if (category == categories().end()) return entries;
    for (const Player* player : service.everybody()) {
        // NPCs get 0 without a calculation, and the next line drops them together with characters
        // who have nothing to show.
        const int64_t value = isPerson(*player) ? category->second.value(*player) : 0;
        if (value <= 0) continue;
        Json row = describe(*player);
        row.set(category->second.key, value);
        // Experience is the one ranking that shows the level beside its value.
        if (type == eRANKING_TYPE_EXP) row.set("level", player->record.nPoint[+ePOINT::LEVEL]);
        entries.push_back({value, row});
    }
    return entries;
}
} // namespace

// The type from the request selects the source: accounts for the level, guilds for the four guild
// rankings, characters for the rest. All three return unsorted entries of the same form, so
// sorting, numbering and cutting happen once, here.
WEB_ANSWER(playerranking)
{
    const auto type = static_cast<eRANKING_TYPE>(request["type"].toInt());
    std::vector<Entry> entries = type == eRANKING_TYPE_LEVEL ? accounts(service)
                                 : type >= eRANKING_TYPE_MUNPA_1 && type <= eRANKING_TYPE_MUNPA_4
                                     ? guilds(service, type)
                                     : characters(service, type);
    // Highest value first. The sort is stable, so entries with equal values keep the order in
    // which they were collected.
    std::ranges::stable_sort(entries, std::greater(), &Entry::value);
    Json rows = Json::array();
    // Ties do not share a rank: values of 50, 40 and 40 get the ranks 1, 2 and 3.
    for (int32_t rank = 1; Entry & entry : entries) {
        entry.row.set("ranking", rank);
        rows.add(entry.row);
        // Compares before it counts up, so the loop ends right after the row with rank 100 has
        // been added.
        if (rank++ == static_cast<int32_t>(most)) break;
    }
    reply.set("data", Json::object({{"ranking", rows}}));
}
