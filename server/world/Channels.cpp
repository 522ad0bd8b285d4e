/*
 * Chooses a channel for a player, lists and counts channels, and moves players between them. The
 * counts are taken afresh from the online players on each call, so there is no stored total to
 * keep in step. Channel numbers start at 1 and serve directly as indexes, which leaves index 0
 * empty.
 */
#include "server/world/Channels.h"

#include "net/protocol/Constants.h"
#include "net/protocol/packets/Player.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"

#include <algorithm>
#include <array>
#include <set>
#include <span>

namespace server
{
namespace
{
using Define::MAX_CHANNEL;
constexpr int32_t playersByDefault = 100; // the remaining places are for companions

/// Number of players by channel. Index 0 is not used.
using Counts = std::array<int32_t, MAX_CHANNEL + 1>;

void addTo(Counts& counts, const Player& player)
{
    // Skips channel numbers outside the array, so such players are counted nowhere.
    if (player.channel >= 1 && player.channel <= MAX_CHANNEL) ++counts[static_cast<size_t>(player.channel)];
}

Counts countPlayers(const GameService& service, const Player* except = nullptr)
{
    Counts counts{};
    for (const Player* player : service.online())
        if (player != except) addTo(counts, *player);
    return counts;
}

/// Returns another party member who is online, preferably in the player's zone. Null if there is none.
const Player* findPartyMember(const Player& player)
{
    const Party* const party = player.service.parties->of(player);
    const Player* found = nullptr;
    for (const Player* member : party ? player.service.parties->members(*party) : std::vector<Player*>()) {
        if (member == &player || !member->connection) continue;
        found = member;
        // A member in the same zone ends the search. Otherwise, the last connected member in the
        // list is returned.
        if (member->record.Pos.nZone == player.record.Pos.nZone) break;
    }
    return found;
}

/// Returns the ids of friends, the partner and the members of the mentor group. The player's own id can be among them.
std::set<uint32_t> friendsOf(const Player& player)
{
    SharedState& sharedState = *player.service.sharedState;
    const uint32_t own = player.record.dwPlayerID;
    std::set<uint32_t> friends;
    for (const Friendship& friendship : sharedState.friendships)
        if (friendship.isMutual && std::ranges::count(friendship.players, own))
            friends.insert(friendship.players.begin(), friendship.players.end());
    if (const Bond* const bond = sharedState.couples.of(player))
        for (const Bond::Half& half : bond->halves) friends.insert(half.player);
    if (const MentorGroup* const group = sharedState.mentors.of(player))
        for (const MentorGroup::Member& member : group->members) friends.insert(member.player);
    return friends;
}
} // namespace

int32_t channelFor(const Player& player)
{
    // A party member's channel wins even if it is full.
    if (const Player* const member = findPartyMember(player)) return member->channel;
    const Counts players = countPlayers(player.service, &player);
    const std::set<uint32_t> friends = friendsOf(player);
    Counts companions{};
    for (const Player* other : player.service.online())
        if (other != &player && (friends.contains(other->record.dwPlayerID) || areInOneGuild(player, *other)))
            addTo(companions, *other);
    // Full channels drop out here. Among the rest, the one with the most companions wins, and a
    // tie goes to the lowest number.
    for (size_t i = 1; i < players.size(); ++i)
        if (players[i] >= playersInFullChannel) companions[i] = 0;
    const auto most = std::ranges::max_element(companions);
    if (*most > 0) return static_cast<int32_t>(most - companions.begin());
    // Index 0 has to go, as its count of 0 would look like a free channel. Counts of 100, 40 and 0
    // give channel 2, the first below 100. If all have reached 100, the least crowded is taken.
    const auto channels = std::span(players).subspan(1);
    const auto free = std::ranges::find_if(channels, [](int32_t count) { return count < playersByDefault; });
    return 1 + static_cast<int32_t>((free == channels.end() ? std::ranges::min_element(channels) : free) -
                                    channels.begin());
}

int32_t channelAtGoal(const Player& player)
{
    const int32_t zone = player.record.Pos.nZone;
    const Party* const party = player.service.parties->of(player);
    const Player* const member = party && party->zone == zone ? findPartyMember(player) : nullptr;
    // The zone is checked again because findPartyMember() can return a member who is elsewhere.
    return member && member->record.Pos.nZone == zone ? member->channel : player.channel;
}

std::vector<int32_t> selectableChannels(const GameService& service)
{
    constexpr ptrdiff_t least = 2;
    const Counts players = countPlayers(service);
    ptrdiff_t missing = least - std::ranges::count_if(players, [](int32_t count) { return count > 0; });
    std::vector<int32_t> channels;
    // Only an empty channel uses up `missing`. If channel 3 alone has players, `missing` starts at
    // 1, channel 1 fills the gap and the result is 1 and 3.
    for (int32_t i = 1; i <= MAX_CHANNEL; ++i)
        if (players[static_cast<size_t>(i)] > 0 || missing-- > 0) channels.push_back(i);
    return channels;
}

int32_t playersIn(int32_t channel, const GameService& service, const Player* except)
{
    const bool exists = channel >= 1 && channel <= MAX_CHANNEL;
    return exists ? countPlayers(service, except).at(static_cast<size_t>(channel)) : playersInFullChannel;
}

void switchChannel(Player& player, int32_t channel, const _POS& place)
{
    const bool wasInZone = player.isInZone;
    if (wasInZone) player.zone().hideFrom(player);
    // The old zone must be left before channel and position change, because player.zone() is asked
    // again below for the zone to enter. A player who was not in a zone only gets the new values.
    player.zone().leave(player);
    player.channel = channel;
    player.record.Pos = place;
    if (!wasInZone) return;
    player.send(_PACKET_BROADCAST_PC_INFO{.CreaturePC = player.creature()}); // contains the channel
    player.zone().enter(player);
}
} // namespace server
