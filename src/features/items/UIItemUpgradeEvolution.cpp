#include "features/items/UIItemUpgradeEvolution.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeEvolution)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeEvolution)
}
