#include "server/features/social/InvitationGuard.h"

#include "engine/Time.h"
#include "net/protocol/Constants.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Names.h"
#include "server/features/social/Groups.h"
#include "server/GameService.h"
#include "server/player/Player.h"

#include <algorithm>

namespace server
{
namespace
{
constexpr double secondsToAnswer = 10; // from the moment it is shown
constexpr double secondsToRead = 0.4;  // faster refusals come from a client setting, not from the player

/// Whether a refusal that arrives `seconds` after the invitation may be a timeout, which earlier clients report as a refusal.
bool mayBeSilence(double seconds) { return seconds > secondsToAnswer - 0.5 && seconds < secondsToAnswer + 2; }

std::pair<uint32_t, uint32_t> both(const Player& from, const Player& to)
{
    return {from.record.dwPlayerID, to.record.dwPlayerID};
}

/// Returns the key for the rate limit: the sender's network prefix, the receiver, and whether the request is an invitation to a
/// group. The sender's account replaces an unknown prefix.
std::tuple<std::string, uint32_t, bool> limiterKey(const Player& from, const Player& to, int32_t group)
{
    const std::string address = from.service.accessControl->lastFrom(from.account);
    return {address.empty() ? std::to_string(from.account) : address, to.record.dwPlayerID, group != 0};
}

/// Whether the sender is a stranger to the receiver, and has no known network prefix. Such senders share a limit, since they
/// may be one person.
bool isUnknown(const Player& from, const Player& to)
{
    return from.service.accessControl->lastFrom(from.account).empty() && !knowEachOther(from, to);
}

auto isAbout(int32_t group, uint32_t to)
{
    return [=](const InvitationGuard::Invitation& each) { return each.group == group && each.to == to; };
}
} // namespace

void InvitationGuard::ask(const Player& from, const Player& to, int32_t group)
{
    demandReach(from, to);
    const double now = Time::real();
    const auto [asks, asked] = both(from, to);
    std::erase_if(invitations,
                  [now](const Invitation& each) { return each.until == 0 && now >= each.since + secondsToBeAsked; });
    const bool hasAnother = std::ranges::any_of(invitations, [&](const Invitation& each) {
        return each.from == asks && each.to == asked && (each.until != 0 || now < each.since + secondsToAnswer);
    });
    const auto refusals = refusals_.find({asks, asked});
    const bool hasPeace = refusals != refusals_.end() && now < refusals->second.peace;
    if (hasPeace || (group != 0 && hasAnother)) throw Refusal{ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE};
    std::erase_if(invitationLimiters_, [](const auto& asked) { return asked.second.isIdle(); });
    const int32_t most = group != 0 ? 5 : Define::MAX_FRIEND_REQUEST;
    const auto isUnknowns = [&](const Invitation& each) {
        const Player* const other = each.to == asked && each.until != 0 ? from.service.player(each.from) : nullptr;
        return other && isUnknown(*other, to);
    };
    if ((isUnknown(from, to) && std::ranges::count_if(invitations, isUnknowns) >= most) ||
        (!knowEachOther(from, to) && !invitationLimiters_[limiterKey(from, to, group)].allow(30, most)))
        throw Refusal{ErrorCode::ERROR_VERSION_WAITING};
    refusals_.erase(both(to, from));
    if (group == 0) return;
    std::erase_if(invitations, isAbout(group, asked)); // an earlier invitation that may still be shown
    invitations.push_back({asks, asked, group, now, now + secondsToBeAsked});
}

bool InvitationGuard::call(const Player& from, const Player& to)
{
    std::erase_if(callLimiters_, [](const auto& calls) { return calls.second.isIdle(); });
    return callLimiters_[both(from, to)].allow(5, 3);
}

void InvitationGuard::refuse(const Player& from, const Player& to)
{
    refuse(from.record.dwPlayerID, to.record.dwPlayerID);
}

void InvitationGuard::refuse(uint32_t from, uint32_t to)
{
    constexpr int32_t enough = 2; // the first refusal may be a mistake
    constexpr double minute = 60;
    Refusals& last = refusals_[{from, to}];
    if (++last.count >= enough) last.peace = Time::real() + (last.count == enough ? 1 : 10) * minute;
}

std::vector<uint32_t> InvitationGuard::invited(int32_t group) const
{
    std::vector<uint32_t> invited;
    for (const Invitation& each : invitations)
        if (each.group == group && each.until != 0) invited.push_back(each.to);
    return invited;
}

bool InvitationGuard::answer(const Player& to, int32_t group, std::optional<bool> agrees)
{
    const auto found = std::ranges::find_if(invitations, isAbout(group, to.record.dwPlayerID));
    if (found == invitations.end()) return false;
    const Invitation answered = *found;
    invitations.erase(found);
    const Player* const from = to.service.player(answered.from);
    const double taken = Time::real() - answered.since;
    if (agrees == true) refusals_.erase({answered.from, answered.to});
    if (from && agrees == true) invitationLimiters_.erase(limiterKey(*from, to, group));
    if (from && agrees == false && taken > secondsToRead && !mayBeSilence(taken)) refuse(*from, to);
    return answered.until != 0;
}

bool InvitationGuard::end(int32_t group, uint32_t to)
{
    const auto found = std::ranges::find_if(invitations, isAbout(group, to));
    return found != invitations.end() && std::exchange(found->until, 0) != 0;
}

void InvitationGuard::forget(const Player& to)
{
    std::erase_if(invitations, [id = to.record.dwPlayerID](const Invitation& each) { return each.to == id; });
}
} // namespace server
