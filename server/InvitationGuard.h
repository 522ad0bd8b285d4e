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

/// What players ask each other: to join a party, to be friends. Who has refused somebody twice has his peace from him, for a
/// minute at first, and for ten after each further refusal. It ends when he asks him himself. What strangers of one
/// network prefix ask him counts together: all of them may be one player's.
class InvitationGuard
{
public:
    /// To join a group. How it ends says Groups.h.
    struct Invitation
    {
        uint32_t from = 0, to = 0;
        int32_t group = 0;
        double since = 0; // by Time::real()
        double until = 0; // he can answer; 0: it has ended, and he may still be reading it
    };
    std::vector<Invitation> invitations;

    /// Refuses it when he has blocked him, or has his peace. `group`: whoever invites him there covers his screen. One at a
    /// time waits there for him to see it, and has some seconds also when it is taken back.
    void ask(const Player& from, const Player& to, int32_t group = 0);
    /// Whether he can be called along: not all the time.
    bool call(const Player& from, const Player& to);

    /// Also when `from` has taken it back: or he asks again and again, and nobody can refuse.
    void refuse(const Player& from, const Player& to);
    /// Those who can still answer.
    std::vector<uint32_t> invited(int32_t group) const;
    /// False when the invitation has ended before; a refusal counts all the same. `agrees`: none when he has not seen it.
    bool answer(const Player& to, int32_t group, std::optional<bool> agrees);
    /// He cannot answer any more. False when he could not before.
    bool end(int32_t group, uint32_t to);
    /// He signs in anew: his client knows of none from before. He has refused nobody.
    void forget(const Player& to);

private:
    struct Refusals
    {
        int32_t count = 0;
        double peace = 0; // until then
    };
    std::map<std::pair<uint32_t, uint32_t>, Refusals> refusals_; // by who has asked, and whom
    std::map<std::pair<uint32_t, uint32_t>, RateLimiter> callLimiters_;
    std::map<std::tuple<std::string, uint32_t, bool>, RateLimiter>
        invitationLimiters_; // whom, and whether it covers his screen
};
} // namespace server
