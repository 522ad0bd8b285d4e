#pragma once

#include "engine/Unbuilt.h"
#include "features/items/UIItemUpgradeBase.h"

/// Raises the enchantment of an item by one, if luck is with the player.
class UIItemUpgradeEnchnat : public UIItemUpgradeBase
{
public:
    bool IsOpenCheck() const override { UNBUILT(); }

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEnchnat)
