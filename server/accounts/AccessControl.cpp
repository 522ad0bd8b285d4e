#include "server/accounts/AccessControl.h"

#include "engine/Time.h"
#include "server/net/Answer.h"

#include <algorithm>
#include <arpa/inet.h>
#include <array>

namespace server
{
bool AccessControl::isBanned(int32_t account) const
{
    return std::ranges::find(bans, account, &Ban::account) != bans.end();
}

void AccessControl::ban(int32_t account, int32_t with)
{
    std::erase_if(bans, [&](const Ban& each) { return each.account == account; });
    const auto last = std::ranges::find(visits, account, &Visit::id);
    const Visit visit = last == visits.end() ? Visit{.came = Time::now()} : *last;
    bans.push_back({.account = account, .with = with, .from = visit.from, .came = visit.came});
}

void AccessControl::unban(int32_t account)
{
    std::erase_if(bans, [&](const Ban& each) { return each.account == account || each.with == account; });
}

std::string AccessControl::lastFrom(int32_t account) const
{
    const auto last = std::ranges::find(visits, account, &Visit::id);
    return last == visits.end() ? "" : last->from;
}

std::vector<int32_t> AccessControl::accountsFromSameNetwork(int32_t account) const
{
    std::vector<int32_t> found;
    const std::string from = lastFrom(account);
    for (const Visit& visit : visits)
        if (visit.from == from && visit.id != account) found.push_back(visit.id);
    return found;
}

void AccessControl::came(int32_t account, bool isNew, const std::string& from)
{
    forgetAddresses();
    std::erase_if(visits, [&](const Visit& visit) { return visit.id == account; });
    if (!from.empty()) visits.push_back({account, from, Time::now()});
    if (const auto known = std::ranges::find(bans, account, &Ban::account); known != bans.end()) {
        known->from = from;
        known->came = Time::now();
    }
    const auto mayBeHim = [&](const Ban& each) { return !from.empty() && each.from == from; };
    const auto other = isNew ? std::ranges::find_if(bans, mayBeHim) : bans.end();
    if (other == bans.end()) return;
    bans.push_back({account, other->with != 0 ? other->with : other->account, from, Time::now()});
}

void AccessControl::shortenAddresses()
{
    const auto shorten = [](auto& each) {
        in6_addr address{};
        if (inet_pton(AF_INET6, each.from.c_str(), &address) != 1) return;
        address.s6_addr[7] = 0; // earlier versions saved 64 bits, a network prefix has 56
        std::array<char, INET6_ADDRSTRLEN> text{};
        each.from = inet_ntop(AF_INET6, &address, text.data(), text.size());
    };
    std::ranges::for_each(bans, shorten);
    std::ranges::for_each(visits, shorten);
}

void AccessControl::forgetAddresses()
{
    std::erase_if(messageLimiters_, [](const auto& lines) { return lines.second.isIdle(); });
    const auto isLongAgo = [](const auto& each) { return each.came + TimeSpan::days(7) < Time::now(); };
    std::erase_if(visits, isLongAgo);
    for (Ban& each : bans)
        if (isLongAgo(each)) each.from.clear();
}

/// Counts an action of the network prefix `from` towards `limiters`. Above the limit, reports `events` to the audit log and
/// throws Refusal. Tunnel connections have no prefix and share one limit.
void AccessControl::limit(std::map<std::string, RateLimiter>& limiters, const std::string& from,
                          std::string_view events)
{
    const double each = from.empty() ? 30 : 30 * 60;
    constexpr int32_t mostAtOnce = 300; // a whole school on its first day
    std::erase_if(limiters, [](const auto& limiter) { return limiter.second.isIdle(); });
    if (limiters[from].allow(each, mostAtOnce)) return;
    auditLog.count(from, events);
    throw Refusal{ErrorCode::ERROR_NEED_TIME};
}

void AccessControl::demandAdmission(const std::string& from) const
{
    if (keepsStrangersOut && !from.empty()) throw Refusal{ErrorCode::ERROR_VERSION_REGIST};
}

void AccessControl::newSignIn(const std::string& name, const std::string& from)
{
    constexpr size_t longestName = 200;
    demand(name.size() <= longestName);
    limit(signInLimiters_, from, "new accounts above the limit");
}

void AccessControl::newCharacter(const std::string& from)
{
    limit(characterLimiters_, from, "new characters above the limit");
}

bool AccessControl::mayWrite(const std::string& from, uint32_t to)
{
    const double each = from.empty() ? 0.1 : 0.2; // all tunnel connections share a limit
    return messageLimiters_[{from, to}].allow(each, 50);
}
} // namespace server
