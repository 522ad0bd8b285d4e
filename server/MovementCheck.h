#pragma once

#include "net/protocol/records/Values.h"

#include <cstdint>
#include <map>
#include <optional>

namespace server
{
class Player;

/// What players say of where they are. Nobody gets anywhere sooner than he can run or ride there.
class MovementCheck
{
public:
    /// He comes into a zone, or somewhere else in it at once.
    void enter(const Player& player);
    /// False when he cannot be there yet. A slow line keeps his steps back, and then brings them all at once.
    bool tryMove(Player& player, const _VECTOR3& to);
    /// He strikes. By now he may be where he could not be before: who stands there does not say it again.
    void confirmPosition(Player& player);

private:
    struct Way
    {
        double until = 0;             // he would have taken so long for it, by Time::real()
        std::optional<_VECTOR3> goal; // that he says he has reached
    };
    std::map<uint32_t, Way> ways_;
};
} // namespace server
