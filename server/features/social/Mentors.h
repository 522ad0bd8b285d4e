#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

struct _SAJE_INFO;

namespace server
{
class GameService;
class Player;

/// A mentor with disciples and applicants.
struct MentorGroup
{
    static constexpr ptrdiff_t mostDisciples = 3, places = 5; // places include those of applicants

    struct Member
    {
        uint32_t player = 0;
        eSAJEMEMBERSTATE state = eSAJEMEMBERSTATE::SAJEMEMBERSTATE_INVITE;
        int32_t likeability = 0;
        DateTime since;

        bool isDisciple() const { return state == eSAJEMEMBERSTATE::SAJEMEMBERSTATE_JEJA; }

        FIELDS(player, state, likeability, since)
    };
    uint32_t id = 0;
    bool isListed = false;       // in the list for players without a mentor
    std::vector<Member> members; // the mentor first

    ptrdiff_t disciples() const { return std::ranges::count_if(members, &Member::isDisciple); }
    bool hasRoom() const;
    /// Returns the player's entry, or null.
    const Member* find(const Player& player) const;
    const Member* find(uint32_t player) const;

    _SAJE_INFO describe(GameService& service) const;
    /// Updates the mentor data in the record of a member or applicant.
    void remember(Player& player) const;
    /// Updates the records of members and applicants, and sends them the group's state.
    void tell(GameService& service) const;
    /// Updates the members' abilities after a change of the group, and notifies members and applicants.
    void tellStrength(GameService& service) const;
    /// Removes the mentor data from the player's record. Notifies the player if `wasRefused`.
    static void release(Player& player, bool wasRefused);

    FIELDS(id, isListed, members)
};

/// All mentor groups of the service, saved with its players.
struct Mentors
{
    std::vector<MentorGroup> groups;
    uint32_t lastId = 0;

    /// Returns the group that the player belongs to or has applied to, or null.
    MentorGroup* of(const Player& player);
    MentorGroup* of(uint32_t player);
    /// Adds a group with this mentor, and returns it.
    MentorGroup& add(const Player& mentor);
    /// Removes deleted players from all groups.
    void removeDeletedPlayers(GameService& service);

    FIELDS(groups, lastId)
};

Mentors& mentorsOf(const Player& player);
/// Whether the player is the mentor of the group. False if `group` is null.
bool isMentor(const MentorGroup* group, uint32_t player);
bool isMentor(const MentorGroup* group, const Player& player);

/// Returns the passive skills that the player has as a mentor or disciple.
std::array<_PASSIVE_DATA, 6> passivesOfMentors(const Player& player);
/// Raises the likeability in the killer's mentor group, if the mentor and a disciple are in the zone.
void huntedTogether(Player& killer);
/// Gives a sample character a mentor, and adds other mentors to the list of available ones.
void findMentor(Player& player);
} // namespace server
