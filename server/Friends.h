#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"

#include <array>
#include <cstdint>

namespace server
{
/// Two players who are friends, or of whom one wants that.
struct Friendship
{
    std::array<uint32_t, 2> players{}; // the first one has asked
    bool isMutual = false;             // the other one has agreed
    DateTime since;
    std::array<DateTime, 2> lastGifts; // of each to the other

    FIELDS(players, isMutual, since, lastGifts)
};
} // namespace server
