#pragma once

#include "net/protocol/records/Values.h"

#include <cstdint>
#include <map>
#include <optional>

namespace server
{
class Player;

/// Movement validation against speed hacks: rejects positions that a player cannot have reached yet by running or riding.
class MovementCheck
{
public:
    /// Forgets the last rejected move. Call after a teleport or a zone change.
    void enter(const Player& player);
    /// Moves the player. False if the speed is too high. Lag compensation: delayed packets may arrive all at once.
    bool tryMove(Player& player, const _VECTOR3& to);
    /// Repeats the last rejected move, which may be possible by now. Call before an attack: clients do not resend positions.
    void confirmPosition(Player& player);

private:
    struct Way
    {
        double until = 0;             // earliest arrival at the current position, in Time::real()
        std::optional<_VECTOR3> goal; // last rejected position
    };
    std::map<uint32_t, Way> ways_;
};
} // namespace server
