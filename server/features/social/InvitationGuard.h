#pragma once

#include "server/net/RateLimiter.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

namespace server
{
class Player;

/// Spam protection for invitations and other requests. Repeated refusals block the sender's requests to the same receiver for
/// one minute, and later for ten minutes. For each receiver, strangers with the same network prefix share their rate limits.
class InvitationGuard
{
public:
    /// Invitation of a player to a party or an arena team.
    struct Invitation
    {
        uint32_t from = 0, to = 0;
        int32_t group = 0;
        double since = 0; // in Time::real()
        double until = 0; // end of the time to answer; 0: withdrawn, but maybe still shown
    };
    std::vector<Invitation> invitations;

    /// Checks a request, and throws Refusal if `from` may not send it now, for example after several refusals. Records
    /// invitations to a party or arena team. `group`: id of the party or team; 0 for other requests.
    void ask(const Player& from, const Player& to, int32_t group = 0);
    /// Whether the rate limit permits a request from one party member to another to join the party's dungeon or hunt. Counts
    /// the request if so.
    bool call(const Player& from, const Player& to);

    /// Counts a refused request from `from` to `to`. After several of them, ask() refuses further requests for a while. Call
    /// this for withdrawn requests, too: they could otherwise be repeated without end.
    void refuse(const Player& from, const Player& to);
    void refuse(uint32_t from, uint32_t to);
    /// Returns the ids of the players with a pending invitation to the group.
    std::vector<uint32_t> invited(int32_t group) const;
    /// Answers an invitation. Returns false if none is pending. `agrees`: empty if the client reports that the player has made
    /// no choice.
    bool answer(const Player& to, int32_t group, std::optional<bool> agrees);
    /// Ends an invitation. Returns false if none is pending.
    bool end(int32_t group, uint32_t to);
    /// Deletes all invitations to a player, without counting them as refusals.
    void forget(const Player& to);

private:
    struct Refusals
    {
        int32_t count = 0;
        double peace = 0; // end of the block, in Time::real()
    };
    std::map<std::pair<uint32_t, uint32_t>, Refusals> refusals_; // by sender and receiver
    std::map<std::pair<uint32_t, uint32_t>, RateLimiter> callLimiters_;
    std::map<std::tuple<std::string, uint32_t, bool>, RateLimiter>
        invitationLimiters_; // by sender's network, receiver, and whether it is for a group
};
} // namespace server
