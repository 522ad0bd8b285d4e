#pragma once

#include "engine/Unbuilt.h"
#include "features/items/UIItemUpgradeBase.h"

/// Makes a stone of the bag into one of the next grade.
class UIItemUpgradeStonEvolution : public UIItemUpgradeBase
{
public:
    bool IsOpenCheck() const override { UNBUILT(); }

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeStonEvolution)
