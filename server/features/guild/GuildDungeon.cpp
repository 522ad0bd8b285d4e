#include "server/features/guild/GuildDungeon.h"

#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/World.h"
#include "server/net/Answer.h"
#include "server/world/Dungeons.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <cmath>

namespace server
{
namespace
{
enum Phase : int32_t { Closed, Open, Fallen }; // Fallen: defeated, until the dungeon closes

const _TABLE_GUILD_DUNGEON* rowOf(GameService& service, int32_t level)
{
    return level ? service.tables.mTableGuildDungeon.Find(level) : nullptr;
}

/// Returns the current or else the next opening time, which is equal for all levels.
DateTime openingOf(GameService& service)
{
    const _TABLE_GUILD_DUNGEON* const row = rowOf(service, 1);
    const DateTime now = service.now();
    const auto second = static_cast<int32_t>(now.timeOfDay().totalSeconds());
    return now.date() + TimeSpan::seconds(row ? row->Opening(second) : second + 1);
}

bool isOpen(GameService& service) { return openingOf(service) <= service.now(); }

/// Returns the boss level for the next opening. If the last boss survived with damage, the level may be one lower, but at most
/// once a day. After a victory at the highest level, repeats that level.
int32_t nextLevel(GameService& service, const Guild::Vault& vault)
{
    const bool wasTooStrong = vault.wounds > 0 && !vault.hasFallen;
    const bool givesWay = wasTooStrong && vault.gaveWay.date() != openingOf(service).date();
    return givesWay || !rowOf(service, vault.level) ? std::max(1, vault.level - 1) : vault.level;
}

/// Returns the guild's progress, and resets the fight at each opening.
Guild::Vault& vaultOf(GameService& service, Guild& guild)
{
    Guild::Vault& vault = guild.vault;
    const DateTime opening = openingOf(service);
    if (!isOpen(service) || opening == vault.opening) return vault;
    const int32_t level = nextLevel(service, vault);
    vault = {.level = level,
             .gaveWay = level < vault.level ? opening : vault.gaveWay,
             .opening = opening,
             .told = vault.told};
    guild.tell(service, +eMUNPA_LOG::MUNPA_LOG_DUNGEON_BOSS_SPAWN_NPC, {std::to_string(level)});
    return vault;
}

Phase phaseOf(GameService& service, Guild& guild)
{
    const Guild::Vault& vault = vaultOf(service, guild);
    if (!isOpen(service)) return Closed;
    return vault.hasFallen || !rowOf(service, vault.level) ? Fallen : Open;
}

/// Returns the boss's health in percent. Rounds up, so that a wounded boss does not seem dead.
int32_t healthOf(GameService& service, const Guild::Vault& vault)
{
    const _TABLE_GUILD_DUNGEON* const level = rowOf(service, vault.level);
    const auto* const boss = level ? service.tables.mTableCreature.Find(level->dwCreatureID) : nullptr;
    const auto* const row = boss ? service.tables.mTableCreatureAbility.Find(boss->dwAbility_index) : nullptr;
    if (!row) return 0;
    const float all = row->info.value[+eABILITY::HEALTH_POINT];
    return static_cast<int32_t>(std::ceil(100 * (1 - static_cast<float>(vault.wounds) / all)));
}

int32_t zoneOf(GameService& service)
{
    const auto zones =
        service.tables.Query("dwZoneType = {0}", service.tables.mTableZone, +eZONETYPE::ZONETYPE_MUNPA_DUNGEON);
    if (zones.empty()) throw Refusal{ErrorCode::ERROR_ZONE_NOT_EXIST};
    return zones[0]->dwID;
}
} // namespace

// ---- Outside the dungeon

void GuildDungeon::update(GameService& service)
{
    for (Guild& guild : Guilds::of(service).guilds) {
        const Phase phase = phaseOf(service, guild);
        if (std::exchange(guild.vault.told, phase) == phase) continue;
        for (Player* const member : guild.playing(service))
            member->send(_PACKET_BROADCAST_MUNPA_DUNGEON_INFO{.MunpaDungeon = describe(*member)});
    }
}

_MUNPA_DUNGEON GuildDungeon::describe(const Player& player)
{
    GameService& service = player.service;
    Guild& guild = Membership::ofMember(player).guild;
    const Phase phase = phaseOf(service, guild);
    const Guild::Vault& vault = guild.vault;
    const int32_t zone = zoneOf(service);
    _MUNPA_DUNGEON all{.nDungeonID = zone,
                       .nDungeonLevel = phase == Closed ? nextLevel(service, vault) : vault.level,
                       .nBossHP = phase == Closed   ? 100
                                  : phase == Fallen ? 0
                                                    : healthOf(service, vault),
                       .nState = phase};
    for (const _DUNGEON_DATA& record : player.record.DungeonData)
        if (record.nDungeonID == zone) all.nClearTime = record.nClearTime;
    for (const Player* const member : guild.playing(service)) all.nPlayerCount += member->record.Pos.nZone == zone;
    auto place = all.DamageMeter.begin();
    for (const auto& [id, damage] : vault.damages) // has room for all members of a guild
        if (const Character* const member = service.character(id); member && place != all.DamageMeter.end())
            *place++ = {id, member->name.view(), damage};
    return all;
}

void GuildDungeon::checkEntry(const Player& player)
{
    const Phase phase = phaseOf(player.service, Membership::ofMember(player).guild);
    if (phase == Closed) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    if (phase == Fallen) throw Refusal{ErrorCode::ERROR_INVALID_ZONE_ENTER};
}

void GuildDungeon::buyTime(Player& player, const _TABLE_ZONE& dungeon, ePOINT currency)
{
    checkEntry(player);
    if (Dungeons(player).left(dungeon) != 0)
        throw Refusal{ErrorCode::ERROR_CHANGED}; // the daily reset has happened since
    const _TABLE_GUILD_DUNGEON& level = *rowOf(player.service, Membership::ofMember(player).guild.vault.level);
    _DUNGEON_DATA& record = player.dungeon(dungeon.dwID);
    player.pay(currency, level._ConsumeData[currency == ePOINT::MUNPAGOLD ? 0 : 1].Price(record.nChargeCount));
    ++record.nChargeCount;
    record.nClearTime = 0;
}

// ---- Fight

void GuildDungeon::enter(Player& player)
{
    // Players who were removed from the guild on the way arrive all the same, and are then sent out by countSecond().
    if (!isMember(player)) return Dungeon::enter(player);
    if (guild_ == 0) {
        Guild& guild = Membership::ofMember(player).guild;
        guild_ = guild.id;
        begin(guild);
    }
    // Must precede the result, for which clients need the level.
    player.send(_PACKET_BROADCAST_MUNPA_DUNGEON_INFO{.MunpaDungeon = describe(player)});
    Dungeon::enter(player);
}

/// Whether a player in this dungeon is still a member of its guild.
bool GuildDungeon::isMember(const Player& player) const { return player.ownDungeon == ownZoneOfGuild(player, row_); }

/// Prepares the instance for the current opening. Players who are still inside have to leave.
void GuildDungeon::begin(Guild& guild)
{
    const Phase phase = phaseOf(service, guild);
    const Guild::Vault& vault = guild.vault;
    opening_ = vault.opening;
    level_ = rowOf(service, vault.level);
    send(_PACKET_BROADCAST_DUNGEON_EXIT{});
    results_.clear();
    removeCreatures();
    state_ = phase == Open ? State::Fight : State::Lost;
    if (phase != Open) return;
    spawnWave(wave_ = 1, &found(service.tables.mTableCreature.Find(level_->dwCreatureID)));
    for (auto& [sequence, boss] : creatures) {
        boss.points[0] = std::max(1, boss.points[0] - vault.wounds);
        for (const auto& [player, damage] : vault.damages) boss.damageOf[player] = damage;
    }
}

void GuildDungeon::update()
{
    Guild* const guild = Guilds::of(service).find(guild_);
    if (guild && vaultOf(service, *guild).opening != opening_) begin(*guild);
    Dungeon::update();
}

void GuildDungeon::hurt(Creature& creature, int32_t lost, Player& attacker)
{
    const int32_t taken = std::min(lost, creature.points[0]);
    Dungeon::hurt(creature, lost, attacker);
    Guild* const guild = Guilds::of(service).find(guild_);
    if (!guild || !level_) return;
    guild->vault.wounds += taken;
    auto& damages = guild->vault.damages;
    const uint32_t id = attacker.record.dwPlayerID;
    const auto known = std::ranges::find(damages, id, &Guild::Vault::Damage::player);
    (known == damages.end() ? damages.emplace_back(id) : *known).damage += taken;
    if (!creature.isAlive()) won(*guild, attacker);
}

void GuildDungeon::won(Guild& guild, const Player& by)
{
    using enum eMUNPA_STORAGE_GET_STRING;
    guild.vault.hasFallen = true;
    guild.vault.level = level_->dwID + 1;
    guild.exp += level_->dwExp;
    guild.tell(by, +eMUNPA_LOG::MUNPA_LOG_DUNGEON_CLEAR, {std::to_string(level_->dwID)});
    try {
        for (const auto& [item, count] : level_->_RewardGuild)
            if (item) GuildStorage::of(service, guild).add(by, item, count, eMUNPA_STORAGE_GET_STRING_DUNGEON);
    } catch (const Refusal&) {
        // the storage is full
    }
}

std::vector<Reward> GuildDungeon::goodsFor(const Player&) const
{
    std::vector<Reward> goods;
    for (const auto& [item, count] : level_->RewardIndividual)
        if (item) goods.push_back({item, count});
    return goods;
}

void GuildDungeon::countSecond()
{
    useTimes();
    Dungeon::countSecond();
    for (Player* const player : players())
        if (!isMember(*player)) player->send(_PACKET_BROADCAST_DUNGEON_EXIT{});
    if (guild_ != 0 && openingOf(service) != opening_ && !isOver()) lose();
}
} // namespace server
