#pragma once

#include <cstdint>
#include <list>
#include <optional>
#include <vector>

namespace server
{
class GameService;
class Player;
class InvitationGuard;

/// Players who fight together: a party or an arena team.
struct Group
{
    int32_t id = 0;                // unique among groups of all kinds
    std::vector<uint32_t> members; // the first one is the leader

    uint32_t leader() const { return members.front(); }
};

/// Groups of one kind, parties or arena teams: members, leaders and invitations. A group has at most `Kind::room` members.
template <class Kind> class Groups
{
public:
    explicit Groups(GameService& service) : service(service) {}
    virtual ~Groups() = default;

    /// Returns the player's group, or null.
    Kind* of(const Player& player);
    Kind* find(int32_t id);
    /// Returns the player's group. Throws Refusal without one.
    Kind& ofMember(const Player& player);
    /// Returns the group that the player leads. Throws Refusal if there is none.
    Kind& ledBy(const Player& player);
    const std::list<Kind>& all() const { return groups_; }
    /// Returns the group's members. Omits deleted characters.
    std::vector<Player*> members(const Kind& group) const;
    /// Whether the group is full. Invited players count as members.
    bool isFull(const Kind& group) const;

    /// Moves the player into `group`. If `group` has other members, withdraws pending invitations to the player from all groups
    /// of this kind.
    void join(Kind& group, const Player& player);
    /// Removes the player from its group. A leader is replaced by the first member online or, if all others are offline, by the
    /// next member.
    virtual void leave(const Player& player);
    /// Ends the group and its invitations.
    void dissolve(int32_t id);
    virtual void lead(Kind& group, uint32_t player);

    std::vector<uint32_t> invited(const Kind& group) const;
    /// Answers an invitation to the group `id`. `joins`: empty if the guest has made no choice, for example after a timeout.
    /// Throws Refusal if the invitation has ended, or if the guest accepts but can no longer join.
    void answer(const Player& guest, int32_t id, std::optional<bool> joins);
    /// Withdraws a pending invitation, and notifies the guest. Returns false if there was none.
    bool endInvitation(Kind& group, uint32_t guest);
    void endInvitations(const Player& guest);

    /// Sends the group's state to its members.
    virtual void tell(const Kind& group) = 0;

protected:
    /// Creates a group with this player as its only member.
    Kind& found(Kind group, const Player& player);
    void dropOldInvitations();
    /// Removes members who have been offline for `timeout` seconds.
    void removeInactive(double timeout);
    InvitationGuard& invitationGuard() const;

    /// Whether the player can join another group.
    virtual bool canJoin(const Player& player) = 0;
    /// Tells the guest's client that the invitation has ended.
    virtual void takeBack(Player& guest, int32_t id) const = 0;
    /// Handles a change of members, or the end of an invitation. By default, sends the group's state to its members.
    virtual void changed(Kind& group) { tell(group); }

    GameService& service;
    std::list<Kind> groups_;
};

constexpr double secondsToBeAsked = 300; // clients show an invitation for 10 s, but only when the screen is free
/// Whether a player who was asked at `since` can still answer: online, and not after `until`. While the player is in a dungeon,
/// extends `until`, up to a limit.
bool isAwaited(const Player* asked, double since, double& until);
} // namespace server
