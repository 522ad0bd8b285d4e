#pragma once

#include "engine/ui/Sprite.h"

/// Progress bar with marks from 0 to 5, for one part of the character's growth, with a button to the matching window.
class GrowthBar : public Component
{
public:
    static constexpr size_t GROWTH_BAR = 6;
    std::array<Ref<Sprite>, GROWTH_BAR> spriteMark;

    /// Shows the marks up to `grade`. Negative: none.
    void SetGrowthBar(int32_t grade);

    LAYOUT_FIELDS(spriteMark)
};
