// PvP: fights between players, as permitted by zone, attack modes, levels and guilds.

#include "engine/Time.h"
#include "net/protocol/packets/World.h"
#include "server/GameService.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "server/world/Killers.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"

namespace server
{
namespace
{
constexpr double memory = 50; // seconds for which a player may fight back

/// Whether `other` has started the current fight with `player`.
bool defendsHimself(const Player& player, const Player& other)
{
    // `attacked` belongs to the aggressor and maps the id of each player attacked to the time when
    // the right to fight back ends. An expired entry counts as none.
    const auto began = other.attacked.find(player.record.dwPlayerID);
    return began != other.attacked.end() && began->second > Time::real();
}

int32_t levelOf(const Player& player) { return player.record.nPoint[+ePOINT::LEVEL]; }

bool isHunted(const Player& player, uint32_t byGuild)
{
    const Guild* const guild = Guilds::of(player.service).find(byGuild);
    // An unknown guild hunts nobody, and a wanted entry counts only while its isHunted is set.
    return guild && std::ranges::any_of(guild->wanted, [&](const Guild::Wanted& wanted) {
               return wanted.isHunted && wanted.player == player.record.dwPlayerID;
           });
}
} // namespace

void Player::defendItself()
{
    const bool isAtPeace = point(ePOINT::PVPMODE) == +ePVPMODE::PVPMODE_PEACE; // the initial mode
    // Peace can also be a deliberate choice, which hasChosenMode protects from being overwritten
    // here.
    if (levelOf(*this) >= fightingLevel && isAtPeace && !hasChosenMode)
        point(ePOINT::PVPMODE) = +ePVPMODE::PVPMODE_DEFENCE;
}

// First come the conditions that rule out every attack, then the reasons that permit one. The
// order matters: each permission before the level comparison also holds for players whose levels
// are far apart.
bool Zone::mayAttack(const Player& attacker, const Player& victim) const
{
    constexpr int32_t fightsAreAllowed = 1, mostLevelsBetween = 20;
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(id);
    const auto mode = static_cast<ePVPMODE>(attacker.record.nPoint[+ePOINT::PVPMODE]);
    if (&attacker == &victim || !row || row->dwBattleModeType != fightsAreAllowed) return false;
    if (std::min(levelOf(attacker), levelOf(victim)) < fightingLevel || mode == ePVPMODE::PVPMODE_PEACE) return false;
    // Without the null test, two players without a party would compare as equal and could never
    // fight.
    if (const Party* const party = service.parties->of(attacker); party && party == service.parties->of(victim))
        return false;

    // Fighting back needs no aggressive mode and ignores the level difference: a player 30 levels
    // below the aggressor may return the blow. Peace mode has already been refused above.
    if (defendsHimself(attacker, victim)) return true;
    if (mode == ePVPMODE::PVPMODE_JUSTICE && victim.isMurderer()) return true;
    if (mode == ePVPMODE::PVPMODE_KILLING && isHunted(victim, attacker.record.MunpaData.dwMunpaID)) return true;
    // Levels 40 and 60 may still fight, 40 and 61 may not.
    if (std::abs(levelOf(attacker) - levelOf(victim)) > mostLevelsBetween) return false;
    // Butcher mode permits all remaining victims, while hostile mode spares guild members and
    // friends. Any other mode ends in a refusal here.
    return mode == ePVPMODE::PVPMODE_BUTCHER ||
           (mode == ePVPMODE::PVPMODE_HOSTILE && !areInOneGuild(attacker, victim) &&
            !service.sharedState->areFriends(attacker, victim));
}

bool Zone::mayAttack(const Player&, const Creature& victim) const
{
    return victim.row->dwType == eCREATURETYPE::MONSTER;
}

// Returns nothing, and changes nothing, if the blow is not permitted. Blows from both sides renew
// the same entry: if A strikes B at 100, A's entry for B lasts until 150, and B's answer at 120
// extends it to 170 instead of making B an aggressor.
std::optional<_TARGET> Zone::strike(Player& attacker, Player& victim, const _TARGET& blow)
{
    constexpr double unseen = 1; // seconds after arrival, while others may not see the attacker
    if (!victim.isAlive() || !mayAttack(attacker, victim) || Time::real() < attacker.arrived + unseen)
        return std::nullopt;
    // The player who attacked first remains the aggressor until the fight ends.
    const auto [by, whom] = defendsHimself(attacker, victim) ? std::tie(victim, attacker) : std::tie(attacker, victim);
    by.attacked[whom.record.dwPlayerID] = Time::real() + memory;
    return hurt(victim, blow);
}

_TARGET Zone::hurt(Player& victim, _TARGET blow)
{
    // The blow is replaced before the target and the remaining points are filled in, so the result
    // still describes this victim.
    if (isIn(victim.record.AuraData, State::Invulnerable)) blow = {.eDamage = eDAMAGE::DAMAGE_HP};
    victim.point(ePOINT::HP) = std::max(0, victim.point(ePOINT::HP) - lossBy(blow));
    blow.nTargetID = victim.sequence;
    blow.nPoint = pointsForOthers(victim);
    return blow;
}

void Zone::murdered(Player& victim, Player& killer)
{
    send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = killer.sequence,
                                        .nDeadID = victim.sequence,
                                        .szNickName = killer.record.szNickName,
                                        .szMunpaName = killer.record.MunpaData.szMunpaName.view()});
    // Must be read before the next line erases the very entry that it looks up.
    const bool wasDefence = defendsHimself(killer, victim);
    victim.attacked.erase(killer.record.dwPlayerID); // the fight is over
    // A killer who was only fighting back gets no murder point, and the defeat is not passed to
    // sharedState.
    if (wasDefence) return;
    service.sharedState->defeated(killer, victim);
    // Taken before the point is added, so that the name colour is sent only if this kill changes
    // the status.
    const bool wasMurderer = killer.isMurderer();
    const int32_t murders = ++killer.point(ePOINT::BUTCHERPOINT);
    send(_PACKET_BROADCAST_BUTCHER_POINT{.nPlayerID = static_cast<int32_t>(killer.record.dwPlayerID),
                                         .nPoint = murders});
    announceKiller(killer);
    if (wasMurderer != killer.isMurderer()) killer.tellNameColor();
}
} // namespace server
