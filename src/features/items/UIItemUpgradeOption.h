#pragma once

#include "engine/Unbuilt.h"
#include "features/items/UIItemUpgradeBase.h"

/// Gives an item other random options.
class UIItemUpgradeOption : public UIItemUpgradeBase
{
public:
    bool IsOpenCheck() const override { UNBUILT(); }

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeOption)
