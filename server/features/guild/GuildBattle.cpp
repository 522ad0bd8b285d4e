/*
 * Keeps the points of a battle between two guilds and lets them be spent during the fight. Each
 * kill pays the same amount into two purses, the fighter's own and that of the side; buy() takes a
 * price from one of them and gives a stronger aura or stronger guards in return. Sides are
 * numbered 1 and 2, so arrays by side are indexed with side - 1.
 */
#include "server/features/guild/GuildBattle.h"

#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "server/features/guild/GuildWar.h"
#include "server/net/Answer.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/SkillRows.h"

namespace server
{
namespace
{
constexpr int32_t forPlayer = 10, forGuard = 5;

bool isGuardOf(const Creature& creature, int32_t side)
{
    // Bosses are left out, so buying stronger guards never replaces the boss of a side.
    return creature.row->dwClassifyForce == side && creature.row->dwGrade != +eNPC_GRADE::eNPC_GRADE_BOSS;
}
} // namespace

GuildBattle& GuildBattle::of(Player& player)
{
    auto* const battle = dynamic_cast<GuildBattle*>(&player.zone());
    if (!battle) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    return *battle;
}

void GuildBattle::prepare()
{
    BattleZone::prepare();
    // Otherwise the points of both sides would carry over when the zone is prepared again.
    points_ = {};
}

void GuildBattle::ended(int32_t winner) { GuildWar::ended(service, *this, winner); }

// ---- Points

void GuildBattle::earn(const Player& player, int32_t points)
{
    // Both purses grow by the full amount: a player who kills one player and two guards adds 10 +
    // 5 + 5 = 20 to each. Spending from one leaves the other untouched.
    fighter(player).points += points;
    points_.at(player.record.nClassify - 1) += points;
}

void GuildBattle::felled(const Creature&, Player& killer) { earn(killer, forGuard); }
void GuildBattle::killed(const Player&, Player& killer) { earn(killer, forPlayer); }

void GuildBattle::describe(_PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO& info) const
{
    info.nPoint = points_;
    info.nSpawn = {guardOf(1), guardOf(2)};
    size_t count = 0;
    for (const Fighter& each : fighters) {
        const Character* const character = service.character(each.player);
        // Counted before the check below, so that the side's total includes deleted players and
        // those for whom the list has no row.
        info.nKill.at(each.side - 1) += each.kills;
        if (!character || count == info.ArenaPlayer.size()) continue;
        info.ArenaPlayer[count++] = {.dwPlayerID = each.player,
                                     .nTeam = each.side,
                                     .nKillCount = each.kills,
                                     .nDieCount = each.deaths,
                                     .nLevel = character->level,
                                     .nPoint = each.points,
                                     .szNickName = character->name.view()};
    }
}

// ---- Reinforcements

int32_t GuildBattle::guardOf(int32_t side) const
{
    // The first guard found stands for all of its side, because buy() replaces them together. The
    // result is 0 once no guard is left.
    for (const auto& [sequence, creature] : creatures)
        if (isGuardOf(creature, side)) return creature.row->dwID;
    return 0;
}

void GuildBattle::buy(Player& player, const _TABLE_GUILDWAR& goods)
{
    const int32_t side = player.record.nClassify;
    const bool isForGuild = goods.dwBuyerType == 1;
    if (state_ == State::Over) throw Refusal{ErrorCode::ERROR_NOT_PLAYSTATE};
    demand(goods.dwGuildType == side && (isForGuild || goods.dwBuyerType == 0));
    if (isForGuild) Membership::inMastersPlace(player);
    // A reference, so that the subtraction at the end reaches the purse chosen here.
    int32_t& purse = isForGuild ? points_.at(side - 1) : fighter(player).points;
    if (isForGuild && purse < goods.dwPriceValue) throw Refusal{ErrorCode::ERROR_NEED_MUNPAPOINT};
    demand(purse >= goods.dwPriceValue);

    if (goods.dwNextSkilIID) {
        auto& auras = player.record.AuraData;
        const auto before = std::ranges::find_if(
            auras, [&](const _AURA_DATA& aura) { return aura.nAuraID != 0 && aura.nSkillID == goods.dwSkilIID; });
        if (goods.dwSkilIID != 0 && before == auras.end()) throw Refusal{ErrorCode::ERROR_CHANGED}; // lost at death
        const _TABLE_SKILL& skill = found(service.tables.mTableSkill.Find(goods.dwNextSkilIID));
        if (goods.dwSkilIID != 0) { // replaces the weaker aura
            // Empties the slot in the player's record and keeps a copy, which clients need to see
            // which aura ends.
            _AURA_DATA gone = std::exchange(*before, {});
            gone.nAuraValue = 0;
            send(_PACKET_BROADCAST_DEL_AURA{.nSequenceID = player.sequence, .AuraData = gone});
        }
        addAuras(skill, player.sequence, {});
    } else {
        // The offer names the guard that it improves. Once guards 101 have become 102, a second
        // purchase of the step from 101 to 102 is refused.
        if (goods.dwCreatureID != guardOf(side)) throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
        const _TABLE_CREATURE& next = found(service.tables.mTableCreature.Find(goods.dwNextCreatureID));
        for (auto& [sequence, creature] : creatures)
            if (isGuardOf(creature, side)) replace(creature, next);
    }
    // Comes last, so that a refusal above costs nothing.
    purse -= goods.dwPriceValue;
}
} // namespace server
