/*
 * Keeps the members, leaders and invitations of parties and arena teams in one template. Groups
 * own their member lists, while pending invitations lie in the InvitationGuard that both kinds
 * share, matched by group id. Joining first leaves the old group, and a group that loses its last
 * member is dissolved along with its invitations. Changes of members or invitations end in
 * changed(), which by default sends the group's state to its members.
 */
#include "server/features/social/Groups.h"

#include "engine/Time.h"
#include "server/features/arena/TeamArena.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"

#include <algorithm>

namespace server
{
static bool isOnline(const Player* player) { return player && player->connection; }

bool isAwaited(const Player* asked, double since, double& until)
{
    constexpr double longest = 1800; // some players hunt in a dungeon all night
    if (!isOnline(asked)) return false;
    // Each check in a dungeon moves the deadline, until 1800 s after the invitation. Asked at 0
    // and checked at 1000, the player has until 1300; no deadline can pass 2100.
    if (asked->isInDungeon() && Time::real() < since + longest) until = Time::real() + secondsToBeAsked;
    return until >= Time::real();
}

template <class Kind> Kind* Groups<Kind>::of(const Player& player)
{
    const auto found = std::ranges::find_if(groups_, [id = player.record.dwPlayerID](const Kind& group) {
        return std::ranges::count(group.members, id) > 0;
    });
    return found == groups_.end() ? nullptr : &*found;
}

template <class Kind> Kind* Groups<Kind>::find(int32_t id)
{
    const auto found = std::ranges::find(groups_, id, &Kind::id);
    return found == groups_.end() ? nullptr : &*found;
}

template <class Kind> Kind& Groups<Kind>::ofMember(const Player& player)
{
    if (Kind* const group = of(player)) return *group;
    throw Refusal{ErrorCode::ERROR_PARTY_NOT_MEMBER};
}

template <class Kind> Kind& Groups<Kind>::ledBy(const Player& player)
{
    Kind& group = ofMember(player);
    if (group.leader() != player.record.dwPlayerID) throw Refusal{ErrorCode::ERROR_PARTY_NOT_LEADER};
    return group;
}

template <class Kind> std::vector<Player*> Groups<Kind>::members(const Kind& group) const
{
    std::vector<Player*> members;
    for (const uint32_t id : group.members)
        if (Player* const member = service.player(id)) members.push_back(member);
    return members;
}

template <class Kind> bool Groups<Kind>::isFull(const Kind& group) const
{
    // With room for 4, three members and one pending invitation make a full group.
    return group.members.size() + invited(group).size() >= Kind::room;
}

// ---- Members

static int32_t lastID = 0; // shared by all kinds, since invitations store only the id

template <class Kind> Kind& Groups<Kind>::found(Kind group, const Player& player)
{
    // Ids start at 1, because InvitationGuard takes group 0 to mean a request that concerns no
    // group.
    group.id = ++lastID;
    groups_.push_back(std::move(group));
    join(groups_.back(), player);
    return groups_.back();
}

template <class Kind> void Groups<Kind>::join(Kind& group, const Player& player)
{
    leave(player);
    group.members.push_back(player.record.dwPlayerID);
    // A founder who is still alone keeps invitations from other groups.
    if (group.members.size() > 1) endInvitations(player);
    changed(group);
}

template <class Kind> void Groups<Kind>::leave(const Player& player)
{
    Kind* const group = of(player);
    if (!group) return;
    // Must be read before the erase, which puts another member in front.
    const bool hasLed = group->leader() == player.record.dwPlayerID;
    std::erase(group->members, player.record.dwPlayerID);
    if (group->members.empty()) return dissolve(group->id);
    const auto next =
        std::ranges::find_if(group->members, [this](uint32_t member) { return isOnline(service.loaded(member)); });
    // Moves the new leader to the front and keeps the order of the rest: if 1 leaves [1,2,3,4] and
    // only 4 is online, [2,3,4] becomes [4,2,3].
    if (hasLed && next != group->members.end()) std::rotate(group->members.begin(), next, next + 1);
    changed(*group);
}

template <class Kind> void Groups<Kind>::dissolve(int32_t id)
{
    const auto group = std::ranges::find(groups_, id, &Kind::id);
    if (group == groups_.end()) return;
    group->members.clear(); // the remaining members need no updates
    // Runs before the group is erased, since endInvitation() still uses it.
    for (const uint32_t guest : invited(*group)) endInvitation(*group, guest);
    groups_.erase(group);
}

template <class Kind> void Groups<Kind>::lead(Kind& group, uint32_t player)
{
    const auto place = std::ranges::find(group.members, player);
    if (place == group.members.end()) throw Refusal{ErrorCode::ERROR_PARTY_MEMEBER_NULL};
    std::rotate(group.members.begin(), place, place + 1);
    tell(group);
}

// ---- Invitations

template <class Kind> InvitationGuard& Groups<Kind>::invitationGuard() const
{
    return service.sharedState->invitationGuard;
}
template <class Kind> std::vector<uint32_t> Groups<Kind>::invited(const Kind& group) const
{
    return invitationGuard().invited(group.id);
}

template <class Kind> void Groups<Kind>::answer(const Player& guest, int32_t id, std::optional<bool> joins)
{
    Kind* const group = find(id);
    // The guard is asked first, so the answer uses up the invitation even if the group is gone. It
    // returns false for an invitation that was already withdrawn.
    if (!invitationGuard().answer(guest, id, joins) || !group) throw Refusal{ErrorCode::ERROR_PARTY_NOT_EXIST};
    if (joins == true && canJoin(guest)) return join(*group, guest);
    // The guest no longer counts as invited, so members need the new state even after a refusal or
    // a timeout.
    changed(*group);
    if (joins == true) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_PARTY};
}

template <class Kind> bool Groups<Kind>::endInvitation(Kind& group, uint32_t guest)
{
    // The guard only marks the invitation as ended, so a second call returns false and the guest
    // is notified once.
    if (!invitationGuard().end(group.id, guest)) return false;
    if (Player* const player = service.loaded(guest)) takeBack(*player, group.id);
    if (!group.members.empty()) changed(group);
    return true;
}

template <class Kind> void Groups<Kind>::endInvitations(const Player& guest)
{
    for (Kind& group : groups_) endInvitation(group, guest.record.dwPlayerID);
}

template <class Kind> void Groups<Kind>::dropOldInvitations()
{
    for (InvitationGuard::Invitation& each : invitationGuard().invitations)
        if (Kind* const group = each.until ? find(each.group) : nullptr)
            if (!isAwaited(service.loaded(each.to), each.since, each.until)) endInvitation(*group, each.to);
}

template <class Kind> void Groups<Kind>::removeInactive(double timeout)
{
    // Collected first, because leave() changes member lists and may erase a group during the loop.
    std::vector<const Player*> gone;
    for (const Kind& group : groups_)
        for (const Player* member : members(group))
            if (!member->connection && member->leftAt + timeout < Time::real()) gone.push_back(member);
    for (const Player* member : gone) leave(*member);
}

template class Groups<Party>;
template class Groups<ArenaParty>;
} // namespace server
