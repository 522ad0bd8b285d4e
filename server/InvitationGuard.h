#pragma once

#include "server/RateLimiter.h"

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

/// Spam protection for invitations and other requests. After two refusals, the sender is blocked for a minute, and after each
/// further refusal for ten minutes. The block ends early if the other player sends a request to the blocked one. Strangers with
/// one network prefix share a rate limit, since they may be one person.
class InvitationGuard
{
public:
    /// An invitation to a group. See Groups.h for how it can end.
    struct Invitation
    {
        uint32_t from = 0, to = 0;
        int32_t group = 0;
        double since = 0; // in Time::real()
        double until = 0; // end of the time to answer; 0: withdrawn, but maybe still shown
    };
    std::vector<Invitation> invitations;

    /// Checks and records a request. Throws Refusal if `to` has blocked `from`, or after too many requests or refusals.
    /// `group`: id of the party or arena team; 0 for other requests.
    void ask(const Player& from, const Player& to, int32_t group = 0);
    /// Counts a request from one party member to another to enter a dungeon. Returns false above the rate limit.
    bool call(const Player& from, const Player& to);

    /// Counts a refusal. Withdrawn requests count, too: otherwise they could be repeated without end.
    void refuse(const Player& from, const Player& to);
    /// Returns the players whose invitations are pending.
    std::vector<uint32_t> invited(int32_t group) const;
    /// Answers an invitation. Returns false if it had ended; a refusal counts even then. `agrees`: empty if the player has not
    /// seen the invitation.
    bool answer(const Player& to, int32_t group, std::optional<bool> agrees);
    /// Ends an invitation. False if it had ended before.
    bool end(int32_t group, uint32_t to);
    /// Drops the invitations of a player who logs in again, without counting refusals.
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
