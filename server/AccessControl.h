#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "server/RateLimiter.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace server
{
/// Who comes, and whom the host does not want. Nobody proves who he is: all that is known of somebody new is the network prefix
/// that he comes from.
struct AccessControl
{
    /// Nobody plays with this account. It keeps its characters.
    struct Ban
    {
        int32_t account = 0;
        int32_t with = 0; // the account that the host has kept out: this one came from the same network prefix
        std::string from; // the network prefix where he was last; empty: it is not known, or that was long ago
        DateTime came;

        FIELDS(account, with, from, came)
    };
    /// Who has come lately, and from where.
    struct Visit
    {
        int32_t id = 0; // the account
        std::string from;
        DateTime came;

        FIELDS(id, from, came)
    };
    std::vector<Ban> bans; // saved with the players, and so is the next one
    std::vector<Visit> visits;
    /// Accounts whose last sign-in was sealed. Nobody on the way has it.
    std::set<int32_t> sealing;

    bool isBanned(int32_t account) const;
    /// `with`: because of that account.
    void ban(int32_t account, int32_t with = 0);
    /// With all who have been kept out because of him.
    void unban(int32_t account);
    /// The network prefix that somebody with this account has come from last; empty for all who come through a tunnel.
    std::string lastFrom(int32_t account) const;
    /// The accounts that have come from where this one was last.
    std::vector<int32_t> accountsFromSameNetwork(int32_t account) const;

    /// Somebody signs in with this account, which may be new.
    void came(int32_t account, bool isNew, const std::string& from);
    /// For earlier versions: they saved more of an address than a network prefix's part.
    void shortenAddresses();
    /// After a week, they may be somebody else's. To be called now and then.
    void forgetAddresses();
    /// Refuses them when they are too many: hundreds come from a school on its first day, but nobody makes up thousands.
    void newSignIn(const std::string& name, const std::string& from);
    void newCharacter(const std::string& from);
    /// Whether this player gets one more line from there, of those that everybody around hears.
    bool mayWrite(const std::string& from, uint32_t to);

private:
    std::map<std::string, RateLimiter> signInLimiters_, characterLimiters_; // by network prefix
    std::map<std::pair<std::string, uint32_t>, RateLimiter> messageLimiters_;
};
} // namespace server
