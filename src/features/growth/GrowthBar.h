#pragma once

#include "engine/ui/Sprite.h"

/// Progress bar with six marks, for one aspect of the character's growth.
class GrowthBar : public Component
{
public:
    static constexpr size_t GROWTH_BAR = 6;
    std::array<Ref<Sprite>, GROWTH_BAR> spriteMark;

    /// Shows the first `grade` + 1 marks. Negative: none.
    void SetGrowthBar(int32_t grade);

    LAYOUT_FIELDS(spriteMark)
};
