/*
 * Runs one zone: its creatures, their fights and what its players are told about them. update()
 * drives the creatures: it moves them along their paths, lands blows that are due, and calls act()
 * at a creature's `next` time, which leads through fight() to strike() or leash(). Players' damage
 * comes in through hurt(), which ends in aggro() or in die() with its rewards. These steps
 * communicate through the creature's target, path, blow, next and resetAt, so a change to one of
 * them usually concerns the others. Packets go to the players for whom isHere() holds.
 */
#include "server/world/Zone.h"

#include "combat/AttackJudge.h"
#include "combat/SkillArea.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/UserItems.h"
#include "server/features/events/Events.h"
#include "server/features/growth/Books.h"
#include "server/features/growth/MonsterBooks.h"
#include "server/features/growth/Treasures.h"
#include "server/features/items/RareItems.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "server/features/social/Mentors.h"
#include "server/GameService.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "server/world/Dungeons.h"
#include "server/world/Killers.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <cmath>
#include <numeric>

namespace server
{
using Vantor::Enum::eCREATURETYPE;

namespace
{
constexpr float fullTurn = 6.2831853f, goldenAngle = 2.3999632f;
constexpr float longestChase = 40; // metres from the spawn point
// Seconds from the end of a chase until the creature's health is restored.
constexpr double resetDelay = 12;
constexpr float grace = 0.5f; // metres; lag compensation at the edge of a telegraph

// Leaves out the height, so distances and directions in this file are horizontal.
Vec3 way(const _VECTOR3& from, const _VECTOR3& to) { return {to.x - from.x, 0, to.z - from.z}; }
float distance(const _VECTOR3& a, const _VECTOR3& b) { return way(a, b).length(); }
_VECTOR3 between(const _VECTOR3& a, const _VECTOR3& b, float part)
{
    return {std::lerp(a.x, b.x, part), std::lerp(a.y, b.y, part), std::lerp(a.z, b.z, part)};
}

/// Adds the creature's drops to the killer's inventory. Drops without room there are lost, except for a boss's guaranteed
/// items, which come by mail. Returns the stacks that have received items.
std::vector<_ITEM_DATA> drop(const _TABLE_CREATURE& creature, Player& killer)
{
    std::vector<_ITEM_DATA> drops;
    // moreDrops is a percentage on top: with 50, a probability of 2000 becomes 3000.
    const int32_t probability = creature.dwDrop_probability * (100 + Events::moreDrops) / 100;
    for (const int32_t item : {creature.dwdrop_index1, creature.dwdrop_index2, creature.dwdrop_index3}) {
        // Each of the three items has its own roll at the same probability, in ten-thousandths:
        // 2000 means 20 percent. Item 0 is an empty entry.
        if (Random::range(0, 10'000) >= probability || item == 0) continue;
        // Caught inside the loop, so that one item without room does not end the rolls for the
        // next ones.
        try {
            drops.push_back(killer.give(item));
        } catch (const Refusal&) { // lost without room in the inventory
        }
    }
    TableManager& tables = killer.service.tables;
    std::vector<Reward> promised;
    for (const auto* boss : tables.Query("dwMonsterIndex = {0}", tables.mTableAdventMonster, creature.dwID))
        for (const auto& thing : boss->DropItem) promised.push_back({thing._dwIndex, thing._dwCount});
    for (const _ITEM_DATA& thing : handOverOrMail(killer, promised, creature.szName).ItemData)
        if (thing.nSerial != 0) drops.push_back(thing);
    return drops;
}
} // namespace

// Rolls one hit. For example, a physical force of 100 with a skill factor of 1.5 and a magical
// force of 50 makes 200. Defences of 40 and 20 take away half their sum, which leaves 170. A
// critical bonus of 5000 raises this to 255, and with three parts each part does 85. `parts` must
// not be 0.
_TARGET rollBlow(const Abilities& attacker, const _TABLE_SKILL* skill, const Abilities& victim, int32_t parts)
{
    using enum eABILITY;
    // With attacksAlwaysHit there is no roll, and so no critical hit either. Otherwise only the
    // differences between attacker and victim matter.
    const eJUDGE judge = attacksAlwaysHit ? eJUDGE::JUDGE_SUCCESS
                                          : JudgeAttack(attacker[+HITRATE] - victim[+AVOIDRATE],
                                                        attacker[+CRITICAL_HITRATE] - victim[+CRITICAL_AVOIDRATE]);
    if (judge == eJUDGE::JUDGE_MISS) return {.eJudge = judge, .eDamage = eDAMAGE::DAMAGE_HP};
    float force = Random::range(attacker[+PHYSICAL_OFFENCE_MIN], attacker[+PHYSICAL_OFFENCE_MAX]),
          defence = victim[+PHYSICAL_DEFENCE];
    if (skill) { // skills add magical force
        force = force * skill->fDamage + Random::range(attacker[+MAGICAL_OFFENCE_MIN], attacker[+MAGICAL_OFFENCE_MAX]);
        defence += victim[+MAGICAL_DEFENCE];
    }
    // The minimum of 1 keeps strong defence from turning damage into healing.
    float damage = std::max(1.0f, force - defence / 2);
    if (judge == eJUDGE::JUDGE_CRITICAL) damage *= 1 + attacker[+CRITICAL_DAMAGE] / 10'000;
    // The fraction is cut off before the division. The second minimum is needed because a small
    // damage divided by `parts` can become 0.
    return {
        .eJudge = judge, .eDamage = eDAMAGE::DAMAGE_HP, .nDamage = std::max(1, static_cast<int32_t>(damage) / parts)};
}

int32_t lossBy(const _TARGET& blow)
{
    // Adds the extra damage to the main damage: 30 with extras of 5 and 5 makes 40.
    return std::accumulate(blow.nAddDamage.begin(), blow.nAddDamage.end(), blow.nDamage);
}

Zone::Zone(GameService& service, int32_t id) : service(service), id(id) { spawnWave(0); }

// Creates the creatures of all positions with this wave number. `instead` replaces the kind of
// creature at these positions, but their places, radii and numbers still come from the position
// rows.
void Zone::spawnWave(int32_t wave, const _TABLE_CREATURE* instead)
{
    // The game time at which the service started: now, minus the real seconds since then.
    const DateTime serviceStart = service.now() - TimeSpan::seconds(Time::real() - service.start);
    for (const auto* place :
         service.tables.Query("nZone_Number = {0} and wave = {1}", service.tables.mTablePosition, id, wave))
    {
        const _TABLE_CREATURE* row = instead ? instead : service.tables.mTableCreature.Find(place->npcID1);
        // Four creatures with a radius of 10 stand 0, 5, 7.1 and 8.7 from the centre, which
        // spreads them evenly over the circle. A position whose creature row is missing produces
        // none.
        for (int32_t i = 0; row && i < place->npc_count; ++i) {
            // In a spiral around the spawn point.
            const float distance =
                place->fradius * std::sqrt(static_cast<float>(i) / static_cast<float>(place->npc_count));
            const float angle = goldenAngle * static_cast<float>(i);
            Creature creature{.sequence = service.nextSequence(), .row = row, .place = place};
            creature.home = service.terrain->onGround(id, place->fCoordinate01X + distance * std::cos(angle),
                                                      place->fCoordinate01Z + distance * std::sin(angle));
            if (const auto* ability = service.tables.mTableCreatureAbility.Find(row->dwAbility_index))
                creature.abilities = ability->info.value;
            // If setNextHour() returns true, the creature is added to the map without being
            // spawned.
            if (!setNextHour(creature, serviceStart)) spawn(creature);
            // Stores a copy, so changes to the local creature after this line would be lost.
            // Nothing is sent here; players who are already in the zone need a show() to see the
            // creature.
            creatures.emplace(creature.sequence, creature);
        }
    }
}

void Zone::show(const Creature& creature)
{
    send(_PACKET_BROADCAST_CREATURE_ADD{
        .eCreatureType = eCREATURETYPE::CREATURE_NPC, .nSequenceID = creature.sequence, .Move = move(creature)});
}

void Zone::removeCreatures()
{
    // Empties the map first and loops over its old contents, so the zone has no creatures left
    // while the packets go out.
    for (const auto& [sequence, creature] : std::exchange(creatures, {}))
        if (creature.isAlive())
            send(_PACKET_BROADCAST_CREATURE_REMOVE{.eCreatureType = eCREATURETYPE::CREATURE_NPC,
                                                   .nSequenceID = sequence});
}

void Zone::spawn(Creature& creature)
{
    creature.position = creature.home;
    // At least 1, so that a creature without a health value in its abilities is not dead from the
    // start.
    creature.points = {std::max(1, static_cast<int32_t>(creature.abilities[+eABILITY::HEALTH_POINT])),
                       static_cast<int32_t>(creature.abilities[+eABILITY::MANA_POINT])};
    // The first action comes after 3 to 9 seconds, depending on the sequence number.
    creature.next = Time::real() + 3 + creature.sequence % 7; // not all at once
    // Drops what is left of an earlier life. Target, path and blow are not touched here, so die()
    // and replace() clear them beforehand.
    creature.resetAt.reset();
    creature.felled.clear();
}

void Zone::replace(Creature& creature, const _TABLE_CREATURE& row)
{
    // show() below adds the same sequence number again, so clients have to remove the old creature
    // first. A dead one is not removed.
    if (creature.isAlive())
        send(_PACKET_BROADCAST_CREATURE_REMOVE{.eCreatureType = eCREATURETYPE::CREATURE_NPC,
                                               .nSequenceID = creature.sequence});
    creature.row = &row;
    // Set directly, without chooseTarget(): the clients that were just told to remove the creature
    // need no target packet.
    creature.target = 0;
    creature.path.clear();
    creature.blow.reset();
    // If the new kind has no ability row, the previous abilities stay.
    if (const auto* ability = service.tables.mTableCreatureAbility.Find(row.dwAbility_index))
        creature.abilities = ability->info.value;
    spawn(creature);
    show(creature);
}

// Builds a new list on each call, so callers can loop over it while players leave the zone.
std::vector<Player*> Zone::players() const
{
    std::vector<Player*> here;
    std::ranges::copy_if(service.online(), std::back_inserter(here), [this](Player* each) { return isHere(*each); });
    return here;
}

void Zone::sendFrame(const std::vector<uint8_t>& frame, const Player* except) const
{
    for (const Player* player : service.online())
        if (player != except && isHere(*player)) player->connection->send(frame);
}

bool Zone::isHere(const Player& player) const
{
    // A dungeon of the player's own takes precedence over the channel. With ownDungeon 7, the
    // player belongs to the instance whose channel is 7, whatever player.channel says. A zone for
    // all channels accepts both.
    const int32_t place = player.ownDungeon ? player.ownDungeon : player.channel;
    return player.isInZone && player.record.Pos.nZone == id && (channel == allChannels || channel == place);
}

namespace
{
_PACKET_BROADCAST_CREATURE_ADD add(const _CREATURE_PC& creature)
{
    return {.eCreatureType = eCREATURETYPE::CREATURE_PC, .nSequenceID = creature.nSequenceID, .Move = creature.Move};
}
_PACKET_BROADCAST_CREATURE_REMOVE remove(const Player& player)
{
    return {.eCreatureType = eCREATURETYPE::CREATURE_PC, .nSequenceID = player.sequence};
}
} // namespace

void Zone::enter(Player& player)
{
    for (Player* other : players())
        if (other != &player) player.send(add(other->creature()));
    // A player who arrives during an attack has not seen its telegraph, so land() spares him from
    // it. This has to run before isInZone is set, because the test tells a real arrival from a
    // repeated join, which earns no protection.
    for (auto& [sequence, creature] : creatures)
        if (creature.blow && !player.isInZone) creature.blow->latecomers.insert(player.sequence);
    // A repeated join keeps the original arrival time.
    if (!std::exchange(player.isInZone, true)) player.arrived = Time::real();
    service.sharedState->movementCheck.enter(player);
    send(add(player.creature()), &player);
    announceKiller(player);
    // Sends only living creatures that Quests::finds() accepts for this player, so two players can
    // see different creatures.
    for (const auto& [sequence, creature] : creatures)
        if (creature.isAlive() && Quests(player).finds(*creature.place))
            player.send(_PACKET_BROADCAST_CREATURE_ADD{
                .eCreatureType = eCREATURETYPE::CREATURE_NPC, .nSequenceID = sequence, .Move = move(creature)});
}

void Zone::leave(Player& player)
{
    if (!player.isInZone) return;
    // Cleared before anything is sent: from here on isHere() is false for this player, and the
    // packets below reach only those who stay.
    player.isInZone = false;
    // Otherwise these creatures would keep a target that is gone until their next action in
    // fight().
    for (auto& [sequence, creature] : creatures)
        if (creature.isAlive() && creature.target == player.sequence) leash(creature);
    send(remove(player));
    announceKiller(player);
}

// Clears the view of this one client. The player stays in the zone, and the others still see him.
void Zone::hideFrom(Player& player) const
{
    for (const Player* other : players())
        if (other != &player) player.send(remove(*other));
    for (const auto& [sequence, creature] : creatures)
        if (creature.isAlive())
            player.send(_PACKET_BROADCAST_CREATURE_REMOVE{.eCreatureType = eCREATURETYPE::CREATURE_NPC,
                                                          .nSequenceID = sequence});
}

void Zone::jumped(const Player& player)
{
    // Comes before the test for isInZone, so the movement check learns of the new position even if
    // the client has not joined yet.
    service.sharedState->movementCheck.enter(player);
    if (!player.isInZone) return;
    // Removing and adding the player again makes him appear at the new place, where a movement
    // packet would show him walking there.
    send(remove(player), &player);
    send(add(player.creature()), &player);
}

void Zone::update()
{
    // Stores the time even if the zone turns out to be empty. Otherwise the first update with a
    // player would move creatures by the whole time that the zone stood empty.
    const double now = Time::real(), seconds = now - std::exchange(updated_, now);
    if (players().empty()) return;
    for (Player* player : players()) endAuras(player->sequence, player->record.AuraData);
    if (now >= nextRefresh_) refreshPlayers();
    const bool haveAllFallen = std::ranges::none_of(players(), &Player::isAlive); // players may revive on the spot
    for (auto& [sequence, creature] : creatures) {
        endAuras(sequence, creature.auras);
        // Helpless creatures neither walk nor attack, and blows, actions and resets that fall due
        // wait until the first update after the aura.
        if (isIn(creature.auras, State::Helpless)) continue;
        step(creature, seconds);
        // Comes before act(), because strike() would overwrite a blow that is due in the same
        // update.
        if (creature.blow && now >= creature.blow->lands) land(creature);
        if (now >= creature.next) act(creature);
        // Moves the reset along with the clock: if 5 seconds were left when the last player fell,
        // 5 are left when one gets up.
        if (creature.resetAt && haveAllFallen) *creature.resetAt += seconds;
        if (creature.resetAt && now >= *creature.resetAt) {
            // Cleared for dead creatures as well, so that the reset does not strike after a
            // respawn.
            creature.resetAt.reset();
            if (creature.isAlive()) resetHealth(creature);
        }
    }
    for (Player* player : players())
        if (!player->isAlive()) player->sendPetsAway();
}

/// Mana regeneration: restores a part of the living players' mana.
void Zone::refreshPlayers()
{
    constexpr double seconds = 2;
    nextRefresh_ = Time::real() + seconds;
    for (Player* player : players()) {
        const auto most = static_cast<int32_t>(player->record.fAbility[+eABILITY::MANA_POINT]);
        int32_t& mana = player->point(ePOINT::MP);
        // Five percent plus 1, but not above the maximum: of 200 mana, a player gains 11, or 5 if
        // he already has 195. The result is negative if mana exceeds the maximum, and the test
        // below skips that.
        const int32_t gained = std::min(most / 20 + 1, most - mana);
        if (gained <= 0 || player->point(ePOINT::HP) <= 0) continue;
        mana += gained;
        send(_PACKET_BROADCAST_CREATURE_HEAL{.nCreatureID = player->sequence,
                                             .ePoint = ePOINT::MP,
                                             .nHeal = gained,
                                             .nPoint = pointsForOthers(*player)});
    }
}

void Zone::act(Creature& creature)
{
    if (!creature.isAlive()) {
        // Not due to appear yet. Nothing changes, so the next update asks again.
        if (!isThere(creature)) return;
        spawn(creature);
        show(creature);
        return;
    }
    if (creature.target) return fight(creature);
    // Patrols go to a point between 30 and 100 percent of the distance, measured from home and not
    // from the current place, so creatures do not drift away over time.
    if (const float far = creature.place->fPatrolDistance; far > 0) {
        const float angle = Random::range(0.0f, fullTurn), part = Random::range(0.3f, 1.0f);
        walk(creature, service.terrain->onGround(id, creature.home.x + far * part * std::cos(angle),
                                                 creature.home.z + far * part * std::sin(angle)));
        creature.next = Time::real() + Random::range(6.0f, 14.0f);
    } else if (distance(creature.position, creature.home) > 1) { // an aura has prevented or interrupted the way home
        // A path in progress is left alone; a new search each second would only repeat the
        // movement packet.
        if (creature.path.empty()) walk(creature, creature.home, true);
        creature.next = Time::real() + 1;
    } else {
        // Nothing left to do until an event such as aggro() sets a new time.
        creature.next = INFINITY;
    }
}

void Zone::resetHealth(Creature& creature)
{
    const auto most = static_cast<int32_t>(creature.abilities[+eABILITY::HEALTH_POINT]);
    const int32_t healed = most - creature.points[0];
    // Other types, such as gates, keep their damage.
    if (creature.row->dwType != ::eCREATURETYPE::MONSTER || healed <= 0) return;
    creature.points[0] = most;
    _PACKET_BROADCAST_CREATURE_HEAL packet{.nCreatureID = creature.sequence, .ePoint = ePOINT::HP, .nHeal = healed};
    std::ranges::copy(creature.points, packet.nPoint.begin());
    send(packet);
}

void Zone::getsUp(const Player& player, bool isOnTheSpot)
{
    // Relies on the caller reviving the player afterwards; a living player would prevent the
    // reset.
    if (!isOnTheSpot) resetAfterWipe();
    for (auto& [sequence, creature] : creatures) {
        // Erased for dead and busy creatures too, before the next line skips them, so an old
        // defeat does not count later.
        const bool hasFelledHim = creature.felled.erase(player.sequence) > 0;
        if (!isOnTheSpot || !creature.isAlive() || creature.target) continue;
        // Gives the revived player the full delay again before the creature's health returns.
        if (creature.resetAt) creature.resetAt = Time::real() + resetDelay;
        // A boss without a target resumes the fight with the player it felled. chooseTarget() then
        // cancels the reset that was just postponed.
        if (hasFelledHim && isBoss(creature.row->dwGrade)) aggro(creature, player.sequence);
    }
}

void Zone::resetAfterWipe()
{
    if (std::ranges::any_of(players(), &Player::isAlive)) return;
    for (auto& [sequence, creature] : creatures)
        if (creature.isAlive()) resetHealth(creature);
}

// ---- Movement

void Zone::walk(Creature& creature, const _VECTOR3& to, bool runs)
{
    // The order to walk is lost, not delayed, so callers that need the arrival have to repeat it,
    // as act() does for the way home.
    if (isIn(creature.auras, State::Rooted)) return;
    creature.path = service.terrain->findPath(id, creature.position, to);
    creature.runs = runs;
    tellMove(creature);
}

void Zone::stop(Creature& creature)
{
    // A creature that already stands still causes no packet.
    if (creature.path.empty()) return;
    creature.path.clear();
    tellMove(creature);
}

void Zone::step(Creature& creature, double seconds)
{
    // The distance that the creature can cover in this update. What is left at a corner carries
    // over to the next leg. With 2 metres to go and a corner 1.5 ahead that is not the last, it
    // walks 1.05, turns, and has 0.95 left.
    float left =
        creature.abilities[+(creature.runs ? eABILITY::RUN_SPEED : eABILITY::WALK_SPEED)] * static_cast<float>(seconds);
    while (!creature.path.empty()) {
        const _VECTOR3 corner = creature.path.front();
        // Clients stop at this distance before a corner, unless they know the next one.
        const float ahead = creature.path.size() > 1 ? 0.45f : 0;
        const float far = std::max(0.0f, distance(creature.position, corner) - ahead);
        if (far > left) {
            // The divisor is the full distance to the corner, since `far` excludes the part that
            // clients cut off. It is above 0, because `far` is greater than `left`.
            creature.position = between(creature.position, corner, left / (far + ahead));
            return;
        }
        left -= far;
        // Without this test, a creature standing exactly on its last corner would divide 0 by 0
        // and get NaN as its position.
        if (far > 0) creature.position = between(creature.position, corner, far / (far + ahead));
        creature.path.erase(creature.path.begin());
        // A movement packet contains only the next corner, so each new leg needs its own. The end
        // of the path needs none, because clients already have that point.
        if (!creature.path.empty()) tellMove(creature);
    }
}

void Zone::tellMove(const Creature& creature)
{
    _PACKET_BROADCAST_CREATURE_MOVE packet{.nSequenceID = creature.sequence, .Move = move(creature)};
    std::ranges::copy(creature.points, packet.nPoint.begin());
    send(packet);
}

/// Returns the movement for clients. If the creature attacks without walking, an invisibly short step tells clients the
/// direction.
_MOVE Zone::move(const Creature& creature) const
{
    constexpr float step = 0.1f;
    const Vec3 front = creature.blow ? creature.blow->front.normalized() * step : Vec3();
    if (creature.path.empty())
        return {.nZone = id,
                .vFrom = creature.position,
                .vTo = {creature.position.x + front.x, creature.position.y, creature.position.z + front.z}};
    return {.nZone = id,
            .eMoveType = creature.runs ? eMOVETYPE::MOVETYPE_RUN : eMOVETYPE::MOVETYPE_WALK,
            .vFrom = creature.position,
            .vTo = creature.path.front()};
}

// ---- Combat

Player* Zone::findPlayer(int32_t sequence) const
{
    const auto& all = service.online();
    const auto found = std::ranges::find(all, sequence, &Player::sequence);
    // Returns null for players in other zones or channels as well, and for sequence numbers that
    // belong to creatures.
    return found == all.end() || !isHere(**found) ? nullptr : *found;
}

void Zone::chooseTarget(Creature& creature, int32_t opponent)
{
    // Opponent 0 means no target. A new opponent cancels a planned reset of health; 0 does not,
    // and leash() sets the reset itself after this call.
    creature.target = opponent;
    if (opponent) creature.resetAt.reset();
    send(_PACKET_BROADCAST_CREATURE_TARGET{.nAttackID = creature.sequence, .nTargetID = opponent});
}

/// Whether the skill has a telegraph: a marked area that players can leave during the cast time.
static bool isTelegraphed(const _TABLE_SKILL* skill)
{
    return skill && skill->dwRangeType != 0 && skill->nChannelingType != 0;
}

/// Ends the chase, and schedules the reset of the creature's health. The creature returns home at once, or after a telegraphed
/// attack in progress. An aura can prevent the return.
void Zone::leash(Creature& creature)
{
    chooseTarget(creature, 0);
    // In a telegraphed attack the creature must stay where the marked area is. turnToAnother()
    // sends it home when the attack is over.
    if (!creature.blow || !isTelegraphed(creature.blow->skill)) walk(creature, creature.home, true);
    creature.next = Time::real() + resetDelay;
    // The same moment as the next action, but in separate fields: `next` may change with patrols,
    // and resetAt stays until chooseTarget() or update() clears it.
    creature.resetAt = creature.next;
}

std::optional<Zone::Opponent> Zone::findOpponent(int32_t sequence) const
{
    // Players come first, then creatures. Only creatures get their radius as size, which lets
    // attackers hit a wide gate from its edge.
    if (const Player* const player = findPlayer(sequence))
        return player->isAlive() ? std::optional(Opponent{player->record.Pos.vPos}) : std::nullopt;
    const auto other = creatures.find(sequence);
    if (other == creatures.end() || !other->second.isAlive()) return std::nullopt;
    return Opponent{other->second.position, other->second.row->fRadius};
}

void Zone::fight(Creature& creature)
{
    const auto opponent = findOpponent(creature.target);
    // Measures from the creature's home to the opponent, so a chase can end although both are
    // close together. A dead or departed opponent ends it too.
    if (!opponent || distance(creature.home, opponent->position) > longestChase) return leash(creature);
    const _VECTOR3& place = opponent->position;
    const float far = distance(creature.position, place),
                reach = creature.abilities[+eABILITY::OFFENCE_RANGE] + opponent->size;
    if (far <= reach) return strike(creature, way(creature.position, place));
    // Looks for the opponent again four times a second during a chase.
    creature.next = Time::real() + 0.25;
    // Keeps the path as long as its end is within reach, which saves a path search and a packet
    // for small movements of the opponent.
    if (!creature.path.empty() && distance(creature.path.back(), place) <= reach) return; // already on the way
    // Aims at 80 percent of the reach, so that a small step of the opponent does not put him out
    // of range again. From 10 metres away with a reach of 2, the creature walks 8.4 and stops at
    // 1.6.
    walk(creature, between(creature.position, place, (far - reach * 0.8f) / far), true);
}

/// Starts an attack on the creature's target. `way`: direction to the target.
void Zone::strike(Creature& creature, const Vec3& way)
{
    stop(creature);
    // Every third attack is a skill, if the creature has any.
    const auto& skills = creature.row->dwSkill_index;
    // Skills are listed from the front, and the first 0 ends the list.
    const auto count = std::ranges::find(skills, 0) - skills.begin();
    const int32_t blow = creature.blows++;
    // Attacks are numbered from 0, so 2, 5 and 8 are skills. With two skills these take the first,
    // the second and the first again. `count` is tested before it is used as a divisor.
    const _TABLE_SKILL* const skill =
        blow % 3 == 2 && count ? service.tables.mTableSkill.Find(skills.at(blow / 3 % count)) : nullptr;
    const int32_t skillID = skill ? skill->dwID : 0;
    const int32_t casting = skill && skill->nChannelingType ? skill->dwChannelingDuration : 0;
    if (casting)
        send(_PACKET_BROADCAST_CREATURE_CASTING{
            .nAttackID = creature.sequence, .nTargetID = creature.target, .nSkillID = skillID});
    send(_PACKET_BROADCAST_CREATURE_ATTACK{.nAttackID = creature.sequence,
                                           .nTargetID = creature.target,
                                           .nSkillID = skillID,
                                           .nAnimation = skill ? skill->dwMotion_index : blow % 2});
    // Fixes the direction now, although the hit comes later: opponents who move during the cast
    // can leave the area. land() applies the damage.
    creature.blow = {skill, Time::real() + casting + secondsOfBlow, way};
    // Has to come after the blow is set, because move() takes the direction from it.
    if (isTelegraphed(skill)) tellMove(creature); // clients may show an older direction
    // A skill with 3 seconds of casting delays the next action by 5.
    creature.next = Time::real() + casting + 2;
}

/// Applies the creature's current attack at the moment of impact.
void Zone::land(Creature& creature)
{
    // Takes the blow out before anything else. leash() and turnToAnother() below would otherwise
    // treat the attack as still in progress, and the creature would not go home.
    const auto blow = *std::exchange(creature.blow, {});
    // An attack on another creature hits just that one, even if the skill has an area.
    if (const auto other = creatures.find(creature.target); other != creatures.end())
        return batter(creature, blow.skill, other->second);
    const bool hasArea = blow.skill && blow.skill->dwRangeType != 0, isRed = isTelegraphed(blow.skill);
    const Player* const target = findPlayer(creature.target);
    // An ordinary attack fails if its target has gone or died. A telegraphed one hits its area
    // regardless of the target.
    if (!isRed && (!target || !target->isAlive())) return;

    _PACKET_BROADCAST_HIT hit{.nAttackerID = creature.sequence};
    std::ranges::copy(creature.points, hit.nPoint.begin());
    std::vector<int32_t> hurt, dead;
    size_t count = 0;
    for (Player* victim : players()) {
        if (isRed && blow.latecomers.contains(victim->sequence)) continue;
        const Vec3 there = way(creature.position, victim->record.Pos.vPos);
        // Players must stand at least half a metre inside a telegraphed area to be hit. Other
        // areas count from their edge.
        const bool isInArea = hasArea && DepthInArea(*blow.skill, blow.front, there) >= (isRed ? grace : 0);
        // Without a telegraph the target is hit even if he has stepped away since the attack
        // began. With one, he has to be in the area like the others.
        const bool isAimedAt = victim == target && !isRed;
        if (!(isInArea || isAimedAt) || !isEnemy(creature, *victim)) continue;
        // The packet has a fixed number of victims; once it is full, further players are spared.
        if (victim->point(ePOINT::HP) <= 0 || count == hit.Victim.size()) continue;
        // `this->` is needed because the local list `hurt` hides the method.
        const _TARGET& result = hit.Victim[count++] =
            this->hurt(*victim, rollBlow(creature.abilities, blow.skill, victim->record.fAbility));
        // Only survivors who were really hit get the skill's auras below.
        if (result.eJudge != eJUDGE::JUDGE_MISS) (victim->isAlive() ? hurt : dead).push_back(victim->sequence);
    }
    send(hit);
    if (blow.skill) addAuras(*blow.skill, creature.sequence, hurt);
    // Remembered for getsUp(), where a boss turns to a player it has felled.
    creature.felled.insert(dead.begin(), dead.end());
    for (const int32_t victim : dead)
        send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = creature.sequence, .nDeadID = victim});
    // Returns before turnToAnother(): a boss whose target has died goes home and does not pick
    // another attacker here.
    if (target && !target->isAlive()) return leash(creature);
    if (isRed) turnToAnother(creature);
}

/// Interrupts the creature's attack. Calls turnToAnother() if the attack was telegraphed.
void Zone::breakOff(Creature& creature)
{
    const auto blow = std::exchange(creature.blow, {});
    if (blow && isTelegraphed(blow->skill)) turnToAnother(creature);
}

/// Chooses what a creature does after a telegraphed attack. A boss may turn to another attacker nearby, so that ranged
/// attackers have to avoid telegraphs, too. A creature without a target returns home, unless an aura prevents walking.
void Zone::turnToAnother(Creature& creature)
{
    constexpr float near = 12;
    if (!creature.target) return walk(creature, creature.home, true); // leashed meanwhile
    if (!isBoss(creature.row->dwGrade)) return;
    std::vector<const Player*> others;
    // Damage is recorded by player id, whereas targets are sequence numbers.
    for (const Player* player : players())
        if (player->sequence != creature.target && player->isAlive() && isEnemy(creature, *player) &&
            creature.damageOf.contains(player->record.dwPlayerID) &&
            distance(creature.position, player->record.Pos.vPos) <= near)
            others.push_back(player);
    // Without another attacker nearby, the boss keeps its target.
    if (!others.empty())
        chooseTarget(creature, others.at(Random::range(0, static_cast<int32_t>(others.size())))->sequence);
}

/// Applies an attack to another creature, such as a gate.
void Zone::batter(Creature& creature, const _TABLE_SKILL* skill, Creature& victim)
{
    if (!victim.isAlive()) return;
    _PACKET_BROADCAST_HIT hit{.nAttackerID = creature.sequence};
    std::ranges::copy(creature.points, hit.nPoint.begin());
    _TARGET& result = hit.Victim[0] = rollBlow(creature.abilities, skill, victim.abilities);
    victim.points[0] = std::max(0, victim.points[0] - result.nDamage);
    result.nTargetID = victim.sequence;
    std::ranges::copy(victim.points, result.nPoint.begin());
    send(hit);
    if (victim.isAlive()) return;
    // A destroyed creature gets no respawn here, unlike in die(): with an infinite time, act()
    // does not run for it again.
    victim.next = INFINITY;
    send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = creature.sequence, .nDeadID = victim.sequence});
    fell(victim);
}

void Zone::hurt(Creature& creature, int32_t lost, Player& attacker)
{
    // Counted before die(), which finds victors and helpers from the recorded damage.
    countDamage(creature, lost, attacker);
    creature.points[0] = std::max(0, creature.points[0] - lost);
    if (!creature.isAlive()) return die(creature, attacker);
    // Keeps a player as target while he is in the zone, so later attackers do not draw the
    // creature away. One that is attacking a gate has no such target and turns to its attacker.
    if (!findPlayer(creature.target)) aggro(creature, attacker.sequence);
}

void Zone::aggro(Creature& creature, int32_t opponent)
{
    stop(creature);
    chooseTarget(creature, opponent);
    // If a blow is in progress, it lands before the creature acts on the new target.
    creature.next = (creature.blow ? creature.blow->lands : Time::real()) + 0.5; // after the current attack
}

void Zone::aggroNearby()
{
    constexpr float near = 12;
    for (auto& [sequence, creature] : creatures) {
        if (creature.row->dwType != ::eCREATURETYPE::MONSTER || !creature.isAlive() || creature.target) continue;
        // Takes the first suitable player in the order of the list, not the nearest.
        for (const Player* player : players()) {
            const bool isNear = distance(player->record.Pos.vPos, creature.position) <= near;
            if (!isNear || !player->isAlive() || !isEnemy(creature, *player)) continue;
            aggro(creature, player->sequence);
            break;
        }
    }
}

void Zone::die(Creature& creature, Player& killer)
{
    // The creature stays in the map for its respawn, so the state of the fight must be cleared by
    // hand.
    creature.target = 0;
    creature.path.clear();
    creature.blow.reset();
    creature.auras = {};
    // Has to come before reward(), which reads respawnAt to decide on the announcement of rare
    // items.
    scheduleRespawn(creature);
    send(_PACKET_BROADCAST_CREATURE_DIE{
        .nAttackID = killer.sequence, .nDeadID = creature.sequence, .szNickName = killer.record.szNickName});
    const std::vector<Player*> victors = victorsOver(creature, killer);
    // Starts with all victors, so that none of them also counts as another victor's helper. Each
    // player then progresses once per kill, even if he belongs to a victor's party and has done
    // damage himself.
    std::vector<Player*> counted = victors;
    for (Player* victor : victors) {
        std::vector<Player*> helped = companionsOf(*victor);
        // Players outside the party help too, if they have damaged the creature and are still in
        // the zone.
        for (Player* player : players())
            if (creature.damageOf.contains(player->record.dwPlayerID) && std::ranges::count(helped, player) == 0)
                helped.push_back(player);
        std::erase_if(helped, [&](Player* each) { return std::ranges::count(counted, each) > 0; });
        counted.insert(counted.end(), helped.begin(), helped.end());
        reward(*victor, creature, helped);
    }
    huntedTogether(killer);
    fell(creature);
}

/// Rewards a kill. `victor` gets gold and items, and shares the experience with the party. `helped`: players whose quests
/// progress.
void Zone::reward(Player& victor, const Creature& creature, std::span<Player* const> helped)
{
    constexpr auto collected = eQUESTTRIGGER::QUESTTRIGGER_COLLECT_ITEM_ID;
    const Gains gains(victor);
    AddPoint(victor.point(ePOINT::GOLD), creature.row->dwGold);
    Events(victor).addPointsOfHunt();
    shareExperience(creature.row->dwExp, victor);
    auto things = drop(*creature.row, victor);
    for (const _ITEM_DATA& thing : things) {
        // Only the victor receives the item, but the helpers' collecting quests go on as well.
        Quests(victor).count(collected, thing.nItemID);
        for (Player* companion : helped) Quests(*companion).goOn(collected, thing.nItemID);
    }
    // Added after the loop, so the stone is reported to the victor without counting for collecting
    // quests.
    if (const _ITEM_DATA* const stone = gatherExperience(victor, creature.row->dwExp)) things.push_back(*stone);
    gains.tell(things, creature.sequence);
    if (creature.respawnAt != DateTime()) announceRareItem(victor, ItemSource::Dropped, things); // field bosses only
    Quests(victor).defeated(*creature.row);
    for (Player* companion : helped) Quests(*companion).helped(*creature.row);
    countForBook(victor, creature.row->dwID);
    collectSets(victor);
}

/// Returns the other members of `victor`'s party in the zone. In field zones, includes members in other channels. Outside party
/// dungeons, omits dead members.
std::vector<Player*> Zone::companionsOf(const Player& victor) const
{
    const Party* const party = service.parties->of(victor);
    // Without a party the list is empty, and shareExperience() gives the killer the whole amount.
    std::vector<Player*> others = party ? service.parties->members(*party) : std::vector<Player*>();
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(id);
    const bool alsoFallen = row && isForParties(row->dwZoneType), isField = row && !isDungeon(*row);
    const auto isBeside = [&](const Player& other) {
        return isHere(other) || (isField && other.isInZone && other.record.Pos.nZone == id && !other.ownDungeon);
    };
    std::erase_if(others, [&](const Player* other) {
        return other == &victor || !(other->isAlive() || alsoFallen) || !isBeside(*other);
    });
    return others;
}

/// Shares experience equally between the killer and the members returned by companionsOf(). Each of these members raises the
/// total by 20 percent.
void Zone::shareExperience(int32_t amount, Player& killer)
{
    constexpr int32_t moreForEach = 20; // percent
    const std::vector<Player*> others = companionsOf(killer);
    const auto count = static_cast<int32_t>(others.size());
    // Two others turn 100 points into 140, of which each of the three gets 46; the division drops
    // the rest.
    const int32_t share = amount * (100 + moreForEach * count) / (100 * (1 + count));
    killer.gainExperience(others.empty() ? amount : share);
    for (Player* other : others) other->addExperience(share);
}

void Zone::gathered(Creature& creature, const Player& by)
{
    // Counts as dead from now on, but without die(), so this method gives no rewards. act() brings
    // the creature back after the position's regeneration time.
    creature.points[0] = 0;
    creature.next = Time::real() + creature.place->Regen_time;
    send(_PACKET_BROADCAST_CREATURE_COLLECT{.nPlayerID = by.sequence, .nTargetID = creature.sequence});
    send(_PACKET_BROADCAST_CREATURE_REMOVE{.eCreatureType = eCREATURETYPE::CREATURE_NPC,
                                           .nSequenceID = creature.sequence});
}

// ---- Descriptions for clients

_CREATURE_NPC Zone::describe(const Creature& creature) const
{
    const _TABLE_POSITION& place = *creature.place;
    // The unique id belongs to the position, so creatures from the same position share it, and it
    // stays the same after replace(). The sequence number tells them apart.
    return {.nSequenceID = creature.sequence,
            .dwUniqueID = place.dwID,
            .nTableID = creature.row->dwID,
            .nLevel = creature.row->dwLevel_Max,
            .eFaction = static_cast<eFACTION>(creature.row->dwClassifyForce),
            .vFace = {place.DirectX, place.DirectY, place.DirectZ},
            .Move = move(creature),
            .nPoint = creature.points,
            .fAbility = creature.abilities,
            .AuraData = creature.auras};
}
} // namespace server
