#include "features/items/UIItemUpgradeCombine.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeCombine)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeCombine)
}
