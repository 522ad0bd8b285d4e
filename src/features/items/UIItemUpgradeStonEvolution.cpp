#include "features/items/UIItemUpgradeStonEvolution.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeStonEvolution)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeStonEvolution)
}
