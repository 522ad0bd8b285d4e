#pragma once

#include "engine/Unbuilt.h"
#include "features/items/UIItemUpgradeBase.h"

/// Makes one new item of two.
class UIItemUpgradeCombine : public UIItemUpgradeBase
{
public:
    bool IsOpenCheck() const override { UNBUILT(); }

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeCombine)
