// Auras: temporary buffs and debuffs that skills apply to their targets and users.

#include "combat/DirectEffects.h"
#include "combat/Locks.h"
#include "engine/Random.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "server/GameService.h"
#include "server/player/Abilities.h"
#include "server/world/Dungeons.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/SkillRows.h"

namespace server
{
bool Zone::isIn(const Auras& auras, State state) const
{
    return std::ranges::any_of(auras, [&](const _AURA_DATA& aura) {
        const _TABLE_AURA* row = aura.nAuraID ? service.tables.mTableAura.Find(aura.nAuraID) : nullptr;
        if (!row) return false;
        const bool isStunned = locksAll(row->dwType);
        switch (state) {
        case State::Helpless: return isStunned;
        case State::Rooted: return isStunned || row->dwType == 106;
        case State::Invulnerable: return row->dwType == 501;
        }
        return false;
    });
}

/// Updates the player's abilities. Notifies other players only of visible changes, in health and speeds, since many auras last
/// only moments.
static void updateAuraAbilities(Player& player)
{
    const auto before = player.record.fAbility;
    player.updateAbilities();
    using enum eABILITY;
    const auto differs = [&](eABILITY which) { return player.record.fAbility[+which] != before[+which]; };
    if (std::ranges::any_of(std::array{HEALTH_POINT, RUN_SPEED, OFFENCE_SPEED, SKILL_SPEED}, differs))
        return player.broadcastUpdate();
    player.send(_PACKET_BROADCAST_PLAYER_ABILITY{.fAbility = player.record.fAbility});
}

bool Zone::changesAbilities(int32_t aura) const
{
    const _TABLE_AURA* const row = service.tables.mTableAura.Find(aura);
    return row && (row->dwability_Id1 != 0 || sealsPassives(*row));
}

void Zone::restartAura(int32_t sequence, int32_t aura, int32_t seconds, int32_t value, int32_t skill)
{
    const auto creature = creatures.find(sequence);
    Player* const player = findPlayer(sequence);
    if (!player && (creature == creatures.end() || !creature->second.isAlive())) return;
    Auras& auras = player ? player->record.AuraData : creature->second.auras;
    auto slot = std::ranges::find(auras, aura, &_AURA_DATA::nAuraID);
    if (slot == auras.end()) slot = std::ranges::find(auras, 0, &_AURA_DATA::nAuraID);
    if (slot == auras.end()) return;
    const bool isNew = slot->nAuraID == 0;
    *slot = {.nAuraID = aura, .nAuraValue = value, .nSkillID = skill};
    SetDateTime(slot->DateTime, service.now() + TimeSpan::seconds(seconds + 1)); // clients count whole seconds
    send(_PACKET_BROADCAST_ADD_AURA{.nSequenceID = sequence, .AuraData = *slot});
    if (player) {
        if (isNew && changesAbilities(aura)) updateAuraAbilities(*player);
        Dungeons(*player).auraChanged(aura);
        return;
    }
    if (isIn(auras, State::Rooted)) stop(creature->second);
    if (isIn(auras, State::Helpless)) breakOff(creature->second);
}

void Zone::lengthenAura(const Player& player, int32_t aura, int32_t seconds, int32_t value)
{
    const auto& auras = player.record.AuraData;
    const auto running = std::ranges::find(auras, aura, &_AURA_DATA::nAuraID);
    TimeSpan left;
    if (running != auras.end()) left = GetDateTime(running->DateTime) - service.now();
    restartAura(player.sequence, aura, seconds + static_cast<int32_t>(std::max(left.totalSeconds(), 0.0)), value);
}

/// Returns the seconds of stun immunity after a stun, so that several players cannot stun a target without end. Bosses are
/// immune for longer if several players attack them.
static int32_t stunImmunity(const Creature* creature, const std::vector<Player*>& players)
{
    constexpr int32_t least = 5, forEachMore = 7, most = 19; // seconds
    if (!creature || !isBoss(creature->row->dwGrade)) return least;
    const auto fighters = std::ranges::count_if(players, [&](const Player* player) {
        return player->isAlive() && creature->damageOf.contains(player->record.dwPlayerID);
    });
    return std::clamp(least + forEachMore * (static_cast<int32_t>(fighters) - 1), least, most);
}

void Zone::addAuras(const _TABLE_SKILL& skill, int32_t user, std::span<const int32_t> victims)
{
    constexpr int32_t firmFooting = 10;
    const bool isByPlayer = findPlayer(user) != nullptr;
    for (const auto& aura : skill.aura_infos) {
        if (aura.dwIndex == 0 || IsDoneAtOnce(aura) || Random::range(0, 10000) >= aura.nRate) continue;
        if (aura.eUseTarget == eTARGETTYPE::TARGETTYPE_ME)
            restartAura(user, aura.dwIndex, aura.fTime, aura.fValue, skill.dwID);
        else
            for (const int32_t victim : victims) {
                if (isByPlayer && isIn({{{.nAuraID = aura.dwIndex}}}, State::Helpless)) {
                    const Player* const player = findPlayer(victim);
                    const auto creature = creatures.find(victim);
                    if (!player && creature == creatures.end()) continue;
                    const Auras& auras = player ? player->record.AuraData : creature->second.auras;
                    if (std::ranges::count(auras, firmFooting, &_AURA_DATA::nAuraID) > 0) continue;
                    restartAura(victim, firmFooting,
                                aura.fTime + stunImmunity(player ? nullptr : &creature->second, players()), 0);
                }
                restartAura(victim, aura.dwIndex, aura.fTime, aura.fValue, skill.dwID);
            }
    }
}

void Zone::endAuras(int32_t sequence, Auras& auras)
{
    for (_AURA_DATA& aura : auras) {
        if (aura.nAuraID == 0 || aura.DateTime.nDate == 0 || GetDateTime(aura.DateTime) > service.now()) continue;
        _AURA_DATA ended = std::exchange(aura, {});
        ended.nAuraValue = 0; // no value remains
        send(_PACKET_BROADCAST_DEL_AURA{.nSequenceID = sequence, .AuraData = ended});
        Player* const player = findPlayer(sequence);
        if (player && changesAbilities(ended.nAuraID)) updateAuraAbilities(*player);
        if (player) Dungeons(*player).auraChanged(ended.nAuraID);
    }
}
} // namespace server
