#pragma once

#include "features/growth/UITreasure4Stone.h"
#include "features/items/UIISocketStone.h"

/// Raises a treasure, and puts stones into it.
class UITreasureUpgrade : public UIInternalBase
{
public:
    Opt<UITreasure4Stone> uiTreasure4Stone;
    Opt<UIISocketStone> uiISocketStone;
};
