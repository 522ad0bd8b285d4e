#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "server/accounts/AuditLog.h"
#include "server/net/RateLimiter.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace server
{
/// Access control: bans of accounts, and rate limits by network prefix (subnet). Clients can create accounts without
/// verification, so only the prefix can link a new account to a banned player.
struct AccessControl
{
    /// A banned account. A ban deletes no characters.
    struct Ban
    {
        int32_t account = 0;
        int32_t with = 0; // banned account on the same network prefix that caused this ban; 0: none
        std::string from; // network prefix of the last visit; empty: unknown, or older than a week
        DateTime came;

        FIELDS(account, with, from, came)
    };
    /// The latest sign-in of an account.
    struct Visit
    {
        int32_t id = 0; // account id
        std::string from;
        DateTime came;

        FIELDS(id, from, came)
    };
    std::vector<Ban> bans; // saved with the players, as are `visits`
    std::vector<Visit> visits;
    /// Whether only players with an account can sign in from other computers. Saved with the players.
    bool keepsStrangersOut = false;
    AuditLog auditLog;

    bool isBanned(int32_t account) const;
    /// Bans the account. `with`: the banned account that causes this ban, or 0.
    void ban(int32_t account, int32_t with = 0);
    /// Lifts the account's ban, and the bans whose `with` is this account.
    void unban(int32_t account);
    /// Returns the network prefix of the account's last sign-in. Empty if unknown, as for connections through a tunnel.
    std::string lastFrom(int32_t account) const;
    /// Returns the other accounts with the same last network prefix.
    std::vector<int32_t> accountsFromSameNetwork(int32_t account) const;

    /// Records a sign-in from the network prefix `from`. Bans a new account if a ban contains this prefix.
    void came(int32_t account, bool isNew, const std::string& from);
    /// Migration: shortens saved IPv6 addresses to the network prefix, since earlier versions saved more bits.
    void shortenAddresses();
    /// Removes network prefixes after a week, since providers reassign addresses. Call regularly.
    void forgetAddresses();
    /// Throws Refusal if new players from the network prefix `from` are not admitted. Clients on this computer always are.
    void demandAdmission(const std::string& from) const;
    /// Counts the registration of a sign-in name towards the rate limit of the network prefix `from`. Throws Refusal above the
    /// limit, or if `name` is too long.
    void newSignIn(const std::string& name, const std::string& from);
    /// Counts a new character towards the rate limit of the network prefix `from`. Throws Refusal above the limit.
    void newCharacter(const std::string& from);
    /// Counts a public message from the network prefix `from` to the player `to`. False if the message exceeds the chat rate
    /// limit.
    bool mayWrite(const std::string& from, uint32_t to);

private:
    void limit(std::map<std::string, RateLimiter>& limiters, const std::string& from, std::string_view events);

    std::map<std::string, RateLimiter> signInLimiters_, characterLimiters_; // by network prefix
    std::map<std::pair<std::string, uint32_t>, RateLimiter> messageLimiters_;
};
} // namespace server
