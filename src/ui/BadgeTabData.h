#pragma once

#include "engine/Fields.h"

#include <cstdint>
#include <vector>

/// Seen entries in the tabs of a window, as the settings store them.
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
