/*
 * Remembers which household an account last came from, and keeps out accounts together with new
 * ones that turn up from the same household. came() takes in an arrival and updates `visits` and
 * `keptOut`, which keepOut(), letIn() and the lookups share. Households are compared as plain
 * address text, and an empty one ties nobody to a kept-out account.
 */
#include "server/Guests.h"

#include "engine/Time.h"
#include "server/Answer.h"

#include <algorithm>
#include <arpa/inet.h>
#include <array>

namespace server
{
namespace
{
/// Refuses what one household does too often. Whoever comes through a tunnel has none: they are many, and count together.
void count(std::map<std::string, double>& until, const std::string& from)
{
    const double each = from.empty() ? 30 : 30 * 60;
    constexpr int32_t mostAtOnce = 300;
    // Entries whose time is over go first, so a household that returns later starts at 0 again in
    // the lookup below.
    std::erase_if(until, [](const auto& household) { return household.second < Time::real(); });
    if (!countUnlessTooFast(until[from], each, mostAtOnce)) throw Refusal{ErrorCode::ERROR_NEED_TIME};
}
} // namespace

bool Guests::isKeptOut(int32_t account) const
{
    return std::ranges::find(keptOut, account, &KeptOut::account) != keptOut.end();
}

void Guests::keepOut(int32_t account, int32_t with)
{
    std::erase_if(keptOut, [&](const KeptOut& each) { return each.account == account; });
    const auto last = std::ranges::find(visits, account, &Visit::id);
    // Without a remembered visit the address stays empty until came() fills it in, and no newcomer
    // is matched with this entry before that.
    const Visit visit = last == visits.end() ? Visit{.came = Time::now()} : *last;
    keptOut.push_back({.account = account, .with = with, .from = visit.from, .came = visit.came});
}

void Guests::letIn(int32_t account)
{
    // One pass is enough because came() hands on the first account: if 5 is kept out and 8, then
    // 9, follow from there, both have 5 in `with`. Letting in 5 frees all three, letting in 8 only
    // 8.
    std::erase_if(keptOut, [&](const KeptOut& each) { return each.account == account || each.with == account; });
}

std::string Guests::lastFrom(int32_t account) const
{
    const auto last = std::ranges::find(visits, account, &Visit::id);
    return last == visits.end() ? "" : last->from;
}

std::vector<int32_t> Guests::household(int32_t account) const
{
    std::vector<int32_t> found;
    const std::string from = lastFrom(account);
    for (const Visit& visit : visits)
        if (visit.from == from && visit.id != account) found.push_back(visit.id);
    return found;
}

void Guests::came(int32_t account, bool isNew, const std::string& from)
{
    forgetAddresses();
    std::erase_if(visits, [&](const Visit& visit) { return visit.id == account; });
    if (!from.empty()) visits.push_back({account, from, Time::now()});
    if (const auto known = std::ranges::find(keptOut, account, &KeptOut::account); known != keptOut.end()) {
        known->from = from;
        known->came = Time::now();
    }
    const auto mayBeHim = [&](const KeptOut& each) { return !from.empty() && each.from == from; };
    const auto other = isNew ? std::ranges::find_if(keptOut, mayBeHim) : keptOut.end();
    if (other == keptOut.end()) return;
    // The new entry is complete before push_back can move the vector, so `other` is still valid
    // when it is read.
    keptOut.push_back({account, other->with != 0 ? other->with : other->account, from, Time::now()});
}

void Guests::shortenAddresses()
{
    const auto shorten = [](auto& each) {
        in6_addr address{};
        if (inet_pton(AF_INET6, each.from.c_str(), &address) != 1) return;
        // Clears the eighth byte: a fourth group of 12ab becomes 1200. Text that is no IPv6
        // address has already been left as it was.
        address.s6_addr[7] = 0; // the last one of those that they saved
        std::array<char, INET6_ADDRSTRLEN> text{};
        each.from = inet_ntop(AF_INET6, &address, text.data(), text.size());
    };
    std::ranges::for_each(keptOut, shorten);
    std::ranges::for_each(visits, shorten);
}

void Guests::forgetAddresses()
{
    std::erase_if(linesUntil_, [](const auto& lines) { return lines.second < Time::real(); });
    const auto isLongAgo = [](const auto& each) { return each.came + TimeSpan::days(7) < Time::now(); };
    std::erase_if(visits, isLongAgo);
    // The entry itself stays, so the account is still kept out; only newcomers are no longer tied
    // to it.
    for (KeptOut& each : keptOut)
        if (isLongAgo(each)) each.from.clear();
}

void Guests::newSignIn(const std::string& name, const std::string& from)
{
    constexpr size_t longestName = 200;
    demand(name.size() <= longestName);
    count(signInsUntil_, from);
}

void Guests::newCharacter(const std::string& from) { count(charactersUntil_, from); }

bool Guests::mayWrite(const std::string& from, uint32_t to)
{
    const double each = from.empty() ? 0.1 : 0.2; // through tunnels come many, who count together
    // Each pair of `from` and `to` has its own entry, which forgetAddresses() drops once its time
    // is over.
    return countUnlessTooFast(linesUntil_[{from, to}], each, 50);
}
} // namespace server
