#pragma once

#include "engine/Fields.h"

#include <cstdint>
#include <vector>

/// What the player has seen in the tabs of a window, as the settings keep it.
struct BadgeTabData
{
    struct BadgeData
    {
        std::vector<uint32_t> data;
        FIELDS(data)
    };
    std::vector<BadgeData> tab;
    FIELDS(tab)
};
