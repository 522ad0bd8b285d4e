#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

namespace server
{
class GameService;
class Player;

/// A mentor with those who learn from him, or have asked to.
struct MentorGroup
{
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
    bool isListed = false;       // where players look for a mentor
    std::vector<Member> members; // the mentor first

    ptrdiff_t disciples() const { return std::ranges::count_if(members, &Member::isDisciple); }
    bool hasRoom() const;
    /// Null for who is not among them.
    const Member* find(const Player& player) const;

    FIELDS(id, isListed, members)
};

/// All of a service. They are saved with its players.
struct Mentors
{
    std::vector<MentorGroup> groups;
    uint32_t lastId = 0;

    /// Null for who neither belongs to one nor has asked.
    MentorGroup* of(const Player& player);
    /// Of players who no longer exist, nothing is left.
    void removeDeletedPlayers(const GameService& service);

    FIELDS(groups, lastId)
};

/// What the mentor and the disciples have from each other.
std::array<_PASSIVE_DATA, 6> passivesOfMentors(const Player& player);
/// The killer of a monster, and those of his group who are in the same place, come to like each other more.
void huntedTogether(Player& killer);
/// A sample character finds a mentor, and others who would be one.
void findMentor(Player& player);
} // namespace server
