/*
 * Brings players together in parties and keeps them informed. match() puts a player into an open
 * party, pairs him with somebody who is searching, or notes his search for a while; a party then
 * takes in fitting searchers and is told to start. Parties hold only player ids, which members()
 * looks up when needed, so a party can have members who are offline. join() and leave() tell the
 * members at once, and update() sends their condition about once a second.
 */
#include "server/Parties.h"

#include "engine/Time.h"
#include "net/protocol/packets/Party.h"
#include "server/Dungeon.h"
#include "server/Dungeons.h"
#include "server/GameService.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
namespace
{
bool isFull(const Party& party) { return party.members.size() == _PARTY().PartyMember.size(); }
// Zone 0 fits everywhere: 0 and 5 go together, 5 and 7 do not.
bool goesTo(int32_t wanted, int32_t zone) { return wanted == 0 || zone == 0 || wanted == zone; }
bool isOnline(const Player* player) { return player && player->visitor; }
} // namespace

Party* Parties::of(const Player& player)
{
    const auto found = std::ranges::find_if(parties_, [id = player.record.dwPlayerID](const Party& party) {
        return std::ranges::find(party.members, id) != party.members.end();
    });
    return found == parties_.end() ? nullptr : &*found;
}

std::vector<Player*> Parties::members(const Party& party) const
{
    std::vector<Player*> members;
    // Ids for which the service has no player are left out, so the result can be shorter than the
    // party.
    for (const uint32_t id : party.members)
        if (Player* const member = service.player(id)) members.push_back(member);
    return members;
}

// ---- Who comes and goes

Party& Parties::create(const Player& player, int32_t zone)
{
    Party& party = parties_.emplace_back(Party{.id = ++lastID_, .zone = zone});
    join(party, player);
    return party;
}

void Parties::join(Party& party, const Player& player)
{
    // Whoever is in a party no longer searches; otherwise match() could pair him a second time.
    // There is no check for room here: findOpen() and takeSearchers() look at isFull() first,
    // since describe() fills an array of fixed size.
    searches_.erase(player.record.dwPlayerID);
    party.members.push_back(player.record.dwPlayerID);
    tell(party);
}

void Parties::leave(const Player& player)
{
    Party* const party = of(player);
    if (!party) return;
    std::erase(party->members, player.record.dwPlayerID);
    // Before the erasure below, which destroys the party if it is empty. For an empty one this
    // sends nothing. The player who left is no longer a member and does not hear of it.
    tell(*party);
    std::erase_if(parties_, [](const Party& left) { return left.members.empty(); });
}

// ---- They look for each other

/// One that has set out already takes nobody.
Party* Parties::findOpen(int32_t zone)
{
    const auto found = std::ranges::find_if(parties_, [&](const Party& party) {
        const auto all = members(party);
        // Somebody must be online, or the player would wait among absent members.
        return !isFull(party) && goesTo(party.zone, zone) && std::ranges::any_of(all, isOnline) &&
               std::ranges::none_of(all, [](const Player* member) { return member->isInDungeon(); });
    });
    return found == parties_.end() ? nullptr : &*found;
}

void Parties::match(Player& player, int32_t zone)
{
    constexpr double patience = 12; // clients ask again after ten seconds
    Party* party = of(player);
    if (party) {
        // A member who asks again sets the goal for his whole party.
        party->zone = zone;
    } else if ((party = findOpen(zone))) {
        join(*party, player);
    } else {
        const double now = Time::real();
        // Drops searches that have run out or whose player is offline. The player looked up below
        // for the search that is found therefore exists.
        std::erase_if(searches_, [&](const auto& search) {
            return search.second.until < now || !isOnline(service.player(search.first));
        });
        // His own earlier search must go first, or he would be paired with himself.
        searches_.erase(player.record.dwPlayerID);
        const auto other =
            std::ranges::find_if(searches_, [zone](const auto& search) { return goesTo(search.second.zone, zone); });
        if (other == searches_.end()) {
            searches_[player.record.dwPlayerID] = {zone, now + patience};
            return;
        }
        // The zones are equal or one of them is 0, so max() picks the real goal: 0 and 5 give 5.
        // The one who searched first becomes the first member and so the leader. create() erases
        // his search, after which `other` is invalid.
        party = &create(*service.player(other->first), std::max(zone, other->second.zone));
        join(*party, player);
    }
    takeSearchers(*party);
    setOut(*party);
}

void Parties::takeSearchers(Party& party)
{
    // Goes over a copy, because join() erases from `searches_`. Room is checked anew for each one,
    // as the party grows in this loop.
    for (const auto& [id, search] : std::map(searches_)) {
        const Player* const player = service.player(id);
        if (isOnline(player) && !isFull(party) && search.until >= Time::real() && goesTo(search.zone, party.zone))
            join(party, *player);
    }
}

void Parties::setOut(const Party& party)
{
    const _TABLE_ZONE* const goal = service.tables.mTableZone.Find(party.zone);
    // Nothing starts for an unknown zone, such as when no goal is set, or for an open field.
    if (!goal || goal->dwZoneType == eZONETYPE::ZONETYPE_FIELD) return;
    const auto all = members(party);
    // Counts those online only: one player with an absent partner does not set out.
    if (std::ranges::count_if(all, isOnline) < 2) return;
    for (Player* member : all)
        member->send(_PACKET_RESPONSE_PARTY_START{.nReturnCode = 1, .nPartyID = party.id, .nZoneID = party.zone});
}

int32_t Parties::dungeonFor(const Player& player)
{
    const int32_t zone = player.record.Pos.nZone;
    // Expects the player's zone to be in the table. In a zone that is not for parties, the party
    // is treated as missing, and he gets a dungeon of his own.
    const Party* const party = isForParties(*service.tables.mTableZone.Find(zone)) ? of(player) : nullptr;
    for (Player* member : party ? members(*party) : std::vector<Player*>()) {
        if (member == &player || !member->ownDungeon || member->record.Pos.nZone != zone) continue;
        // Joins the first member found in the same zone whose dungeon is still running. If all are
        // over, he gets a new number below. The cast throws if that zone is no Dungeon.
        if (!dynamic_cast<Dungeon&>(member->zone()).isOver()) return member->ownDungeon;
    }
    return service.newDungeon();
}

// ---- What they hear

_PARTY Parties::describe(const Player& player)
{
    const Party* const party = of(player);
    // An empty description for who has no party; past this point, front() has a member to return.
    if (!party) return {};
    _PARTY description{.nPartyID = party->id,
                       .szName = "Wanderers",
                       .dwLeaderID = party->members.front(),
                       .nAutoJoin = 1,
                       .nZoneID = party->zone};
    for (size_t i = 0; const Player* member : members(*party))
        description.PartyMember[i++] = {.eMemberState = eMEMBERSTATE::MEMBERSTATE_MEMBER,
                                        .nOnline = member->visitor ? 1 : 0,
                                        .PCInfo = member->creature()};
    return description;
}

void Parties::tell(const Party& party)
{
    for (Player* member : members(party)) member->send(_PACKET_BROADCAST_PARTY_UPDATE{.PartyInfo = describe(*member)});
}

void Parties::update()
{
    // The limit is in real time, however often this is called.
    if (parties_.empty() || Time::real() < next_) return;
    next_ = Time::real() + 1;
    for (const Party& party : parties_) {
        const auto all = members(party);
        for (const Player* member : all) {
            const _CREATURE_PC now = member->creature();
            const _PACKET_BROADCAST_PARTYMEMBER_UPDATE news{.dwPlayerID = now.dwPlayerID,
                                                            .nLevel = now.nLevel,
                                                            .nPoint = now.nPoint,
                                                            .fAbility = now.fAbility,
                                                            .Move = now.Move,
                                                            .nOnline = member->visitor ? 1 : 0};
            // Each member hears of the others but not of himself: a party of three makes six
            // packets.
            for (Player* other : all)
                if (other != member) other->send(news);
        }
    }
}
} // namespace server
