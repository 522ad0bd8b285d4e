/*
 * Holds the members of one shared party as player ids and sends them its state. Each use looks the
 * ids up anew through the service, so an id without a player stays in the list but is passed over.
 * Joining and leaving send the whole party to those in it; in between, update() sends only the
 * values that change often.
 */
#include "server/Party.h"

#include "engine/Time.h"
#include "net/protocol/packets/Party.h"
#include "server/GameService.h"

#include <algorithm>

namespace server
{
bool Party::has(const Player& player) const { return std::ranges::find(ids, player.record.dwPlayerID) != ids.end(); }
bool Party::isLedBy(const Player& player) const { return !ids.empty() && ids.front() == player.record.dwPlayerID; }
bool Party::isFull() const { return ids.size() == _PARTY().PartyMember.size(); }

// The caller makes sure that has() and isFull() are false: describe() fills one place of
// PartyMember per member found, without a check.
void Party::join(const Player& player)
{
    ids.push_back(player.record.dwPlayerID);
    tell();
}

// The id goes first, so tell() no longer reaches this player; if he led, the next id in the list
// leads.
void Party::leave(const Player& player)
{
    std::erase(ids, player.record.dwPlayerID);
    tell();
}

/// A character can have been deleted.
std::vector<Player*> Party::members() const
{
    std::vector<Player*> members;
    for (const uint32_t id : ids)
        if (Player* member = service.player(id)) members.push_back(member);
    return members;
}

_PARTY Party::describe(const Player& player) const
{
    // Also keeps front() below from an empty list.
    if (!has(player)) return {};
    _PARTY party{.nPartyID = 1, .szName = "Wanderers", .dwLeaderID = ids.front(), .nAutoJoin = 1};
    for (size_t i = 0; const Player* member : members())
        party.PartyMember[i++] = {.eMemberState = eMEMBERSTATE::MEMBERSTATE_MEMBER,
                                  .nOnline = member->visitor ? 1 : 0,
                                  .PCInfo = member->creature()};
    return party;
}

void Party::tell() const
{
    for (Player* member : members()) member->send(_PACKET_BROADCAST_PARTY_UPDATE{.PartyInfo = describe(*member)});
}

void Party::update()
{
    if (ids.empty() || Time::real() < next) return;
    // Counted from now, so late calls bring no burst: at 11.3, with next at 11, it becomes 12.3.
    next = Time::real() + 1;
    const auto all = members();
    for (const Player* member : all) {
        const _CREATURE_PC now = member->creature();
        const _PACKET_BROADCAST_PARTYMEMBER_UPDATE news{.dwPlayerID = now.dwPlayerID,
                                                        .nLevel = now.nLevel,
                                                        .nPoint = now.nPoint,
                                                        .fAbility = now.fAbility,
                                                        .Move = now.Move,
                                                        .nOnline = member->visitor ? 1 : 0};
        for (Player* other : all)
            if (other != member) other->send(news);
    }
}
} // namespace server
