#pragma once

#include "engine/Unbuilt.h"
#include "features/items/UIItemUpgradeBase.h"

/// Makes an item into the same one of the next grade.
class UIItemUpgradeEvolution : public UIItemUpgradeBase
{
public:
    bool IsOpenCheck() const override { UNBUILT(); }

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEvolution)
