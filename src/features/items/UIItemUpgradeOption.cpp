#include "features/items/UIItemUpgradeOption.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeOption)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeOption)
}
