#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

/// What the panel of pets shows of one.
struct UIPetInfo
{
    struct abInfo
    {
        std::string szname, szbefore, szafter; // an ability now, and on the next level
    };

    int32_t nPetID = 0;
    int32_t nLevel = 0; // 0: the player does not have it
    std::string szName;
    std::string addABName, addABValue;         // the one thing that counts most of it
    float sliderValue = 0, sliderMaxValue = 0; // essences that it has had, and needs, for the next level
    std::array<std::optional<abInfo>, 3> ablist;
    bool spriteArrow = false; // there is a next level
};
