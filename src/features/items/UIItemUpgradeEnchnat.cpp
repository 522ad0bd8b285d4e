#include "features/items/UIItemUpgradeEnchnat.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeEnchnat)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeEnchnat)
}
