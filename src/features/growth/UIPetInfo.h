#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

/// Data of a pet for the UIPet panel.
struct UIPetInfo
{
    struct abInfo
    {
        std::string szname, szbefore, szafter; // name of the ability, value at the current and at the next level
    };

    int32_t nPetID = 0;
    int32_t nLevel = 0; // 0: not owned
    std::string szName;
    std::string addABName, addABValue;         // main ability
    float sliderValue = 0, sliderMaxValue = 0; // essences used and required for the next level
    std::array<std::optional<abInfo>, 3> ablist;
    bool spriteArrow = false; // there is a next level
};
