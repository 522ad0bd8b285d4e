#pragma once

#include "engine/ui/Sprite.h"

/// How far the character has come with something: marks from 0 to 5, as a line of its own with the way to it.
class GrowthBar : public Component
{
public:
    static constexpr size_t GROWTH_BAR = 6;
    std::array<Ref<Sprite>, GROWTH_BAR> spriteMark;

    /// Each mark up to the grade; below 0 none.
    void SetGrowthBar(int32_t grade);

    LAYOUT_FIELDS(spriteMark)
};
