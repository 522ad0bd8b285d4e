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

/// Players who fight together: a party, or a team for the arena.
struct Group
{
    int32_t id = 0;                // no other one has it, of whatever kind
    std::vector<uint32_t> members; // the first one leads it

    uint32_t leader() const { return members.front(); }
};

/// What parties and teams have in common: who is in one, who leads it, who is invited. One of a `Kind` has `Kind::room`.
template <class Kind> class Groups
{
public:
    explicit Groups(GameService& service) : service(service) {}
    virtual ~Groups() = default;

    /// None for who is in none.
    Kind* of(const Player& player);
    Kind* find(int32_t id);
    /// These refuse it when he is in none, or does not lead it.
    Kind& ofMember(const Player& player);
    Kind& ledBy(const Player& player);
    const std::list<Kind>& all() const { return groups_; }
    /// Those of its members whom the service knows; a character can have been deleted.
    std::vector<Player*> members(const Kind& group) const;
    /// Who is invited has a place.
    bool isFull(const Kind& group) const;

    /// His own one, in which he was alone, ends, and so do his other invitations.
    void join(Kind& group, const Player& player);
    /// When the leader leaves, somebody leads who is playing, if anybody is.
    virtual void leave(const Player& player);
    /// It ends.
    void dissolve(int32_t id);
    virtual void lead(Kind& group, uint32_t player);

    std::vector<uint32_t> invited(const Kind& group) const;
    /// Refuses it when he is not invited any more. `joins`: none when he has not seen the question.
    void answer(const Player& guest, int32_t id, std::optional<bool> joins);
    /// Every other end of an invitation: it is taken back or has run out, the guest has joined others or signs in anew, the
    /// group needs the place or is no more. False when there was none.
    bool endInvitation(Kind& group, uint32_t guest);
    void endInvitations(const Player& guest);

    /// It has changed.
    virtual void tell(const Kind& group) = 0;

protected:
    /// He is alone in it.
    Kind& found(Kind group, const Player& player);
    void dropOldInvitations();
    /// Whoever has been away for so long leaves his group.
    void removeInactive(double timeout);
    InvitationGuard& invitationGuard() const;

    /// Also who is alone in his own one.
    virtual bool canJoin(const Player& player) = 0;
    /// To the guest's client, news of it without him are the end of his invitation.
    virtual void takeBack(Player& guest, int32_t id) const = 0;
    /// It has other members or guests.
    virtual void changed(Kind& group) { tell(group); }

    GameService& service;
    std::list<Kind> groups_;
};

constexpr double secondsToBeAsked = 300; // clients ask their player for ten, as soon as he can see it
/// He can still answer. While he is in a dungeon he cannot, and his time does not pass, for half an hour at most.
bool isAwaited(const Player* asked, double since, double& until);
} // namespace server
