/*
 * Switches marks by index up to and including the grade, so 2 shows three.
 */
#include "features/growth/GrowthBar.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/GrowthBar.json", GrowthBar)
}

void GrowthBar::SetGrowthBar(int32_t grade)
{
    for (int32_t i = 0; i < std::ssize(spriteMark); ++i) spriteMark[i]->object()->setActive(i <= grade);
}
