#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>
#include <string>

/// Result of a faction war, as in the web API.
struct FactionLastResult
{
    int32_t faction = 0; // eFACTION of the winner; 0: a draw
    int32_t level = 0;   // level of the best fighter
    UserText nickName;
    std::string date; // yyyyMMdd

    FIELDS(faction, level, nickName, date)
};
