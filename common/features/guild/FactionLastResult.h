#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>
#include <string>

/// How a war of the factions has ended, as the web API has it.
struct FactionLastResult
{
    int32_t faction = 0; // eFACTION; none: nobody won
    int32_t level = 0;   // of the best fighter
    UserText nickName;
    std::string date; // yyyyMMdd

    FIELDS(faction, level, nickName, date)
};
