#pragma once

#include <cstdint>
#include <string>

/// What a character looks like.
class BaseCharBuildInfo
{
public:
    std::string nickname;
    uint8_t wclass = 0, gender = 0, faction = 0, grade = 0;
};
