#pragma once

#include "server/net/RateLimiter.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

struct _ITEM_DATA;

namespace server
{
struct Character;
class Player;

/// Audit log for the host: sign-ins, bans, developer commands and the like. Summarizes floods. Never pass chat, pass phrases or
/// tokens.
class AuditLog
{
public:
    AuditLog() = default;
    AuditLog(const AuditLog&) = delete;
    ~AuditLog() { sumUp(); }

    /// Logs an event of a player, such as "Lin, account 3: signed in".
    void add(const Player& player, std::string_view event);
    /// Logs the loss of equipment that is improved or above the lowest grade. `loss`: such as "sold". Limited separately from
    /// other events, since players sell many items at once.
    void addLoss(const Player& player, const _ITEM_DATA& item, std::string_view loss);
    /// Logs what the host has done to a player. Unlike add(), without a rate limit.
    static void addByHost(const Character& character, std::string_view event);
    /// Counts events that anyone can cause, such as "many connections", and logs them if there are `least` or more in a minute.
    /// The number of log lines is limited. `from`: network prefix of the client; empty for clients on this computer, which may
    /// be a tunnel or proxy.
    void count(const std::string& from, std::string_view events, int32_t least = 1);
    /// Logs ongoing floods once a minute. Call continuously.
    void update();

private:
    struct Flood
    {
        int32_t count = 0; // events since the last line
        int32_t least = 1;
        bool isLogged = false;
    };
    static constexpr size_t mostLines = 50; // for floods in a minute: the attackers may have many addresses

    void countAs(const std::string& source, std::string_view events, int32_t least);
    void sumUp();

    std::map<int32_t, RateLimiter> limiters_, lossLimiters_; // by account
    std::map<std::string, Flood> floods_;                    // by source and events
    size_t newFloods_ = 0;                                   // in this minute
    double nextMinute_ = 0;                                  // in Time::real()
};

/// Returns the name and account of a player for the log: "Lin, account 3".
std::string nameForLog(const Player& player);
std::string nameForLog(const Character& character);
} // namespace server
