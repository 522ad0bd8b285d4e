/*
 * Logs what players do and keeps floods of events from filling the log. Events beyond an account's
 * limit, and those passed to `count`, are only tallied by source and kind. `update` has to be
 * called regularly: at most once a minute, it writes the sums and starts the tallies anew.
 */
#include "server/AuditLog.h"

#include "engine/Log.h"
#include "engine/Time.h"
#include "server/Names.h"
#include "server/Player.h"

#include <algorithm>
#include <vector>

namespace server
{
std::string nameForLog(const Player& player)
{
    return readable(player.record.szNickName.view()) + ", account " + std::to_string(player.account);
}

void AuditLog::add(const Player& player, std::string_view event)
{
    constexpr double interval = 60;
    constexpr int32_t burst = 20;
    // Past the limit, the text of the event is dropped. With 1 as the least, even a single such
    // event shows up in the sums.
    if (limiters_[player.account].allow(interval, burst))
        Log::information(nameForLog(player) + ": " + std::string(event));
    else
        countAs("account " + std::to_string(player.account), "more events", 1);
}

void AuditLog::addByHost(const Player& player, std::string_view event)
{
    Log::information(nameForLog(player) + ": " + std::string(event) + " by the host");
}

void AuditLog::count(const std::string& from, std::string_view events, int32_t least)
{
    countAs(from.empty() ? "this machine, or a tunnel" : from, events, least);
}

void AuditLog::countAs(const std::string& source, std::string_view events, int32_t least)
{
    constexpr size_t mostSources = 10'000; // limits the memory
    std::pair key(source, std::string(events));
    // Known sources keep their own entry; new ones share one for each kind of event.
    if (floods_.size() >= mostSources && !floods_.contains(key)) key.first = "other sources";
    Flood& flood = floods_[key];
    ++flood.count;
    flood.least = least;
}

void AuditLog::update()
{
    constexpr double minute = 60;
    if (Time::real() < nextMinute_) return;
    nextMinute_ = Time::real() + minute;
    sumUp();
    // Otherwise, the map would keep an entry for every account that ever did something.
    std::erase_if(limiters_, [](const auto& limiter) { return limiter.second.isIdle(); });
}

void AuditLog::sumUp()
{
    constexpr size_t mostLines = 100;
    std::vector<std::pair<std::pair<std::string, std::string>, Flood>> floods(floods_.begin(), floods_.end());
    floods_.clear();
    // With a least of 5, a count of 4 is dropped and does not carry over into the next minute.
    std::erase_if(floods, [](const auto& flood) { return flood.second.count < flood.second.least; });
    std::ranges::stable_sort(floods, std::greater(), [](const auto& flood) { return flood.second.count; });
    for (size_t i = 0; i < std::min(floods.size(), mostLines); ++i) {
        const auto& [key, flood] = floods[i];
        Log::information(key.first + ": " + std::to_string(flood.count) + ' ' + key.second + " within a minute");
    }
    // Of 130 entries, the 100 largest get a line each, and this one tells of the other 30.
    if (floods.size() > mostLines)
        Log::information(std::to_string(floods.size() - mostLines) + " more sources: fewer of these events each");
}
} // namespace server
