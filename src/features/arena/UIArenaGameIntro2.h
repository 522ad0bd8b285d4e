#pragma once

#include "features/arena/UIArenaPlayerInfo.h"

#include <span>

/// Intro of a match in the team arena, with all fighters.
class UIArenaGameIntro2 : public UIInternalBase
{
public:
    std::array<Ref<UIArenaPlayerInfo>, 3> uiTeamBlue, uiTeamRed;
    std::array<Ref<Label>, 2> labelScore; // blue, red

    void Opening() override;

    LAYOUT_FIELDS(uiTeamBlue, uiTeamRed, labelScore)

private:
    void SetData(std::span<const _ARENA_DATA> dataBlue, std::span<const _ARENA_DATA> dataRed);
};
