#include "features/items/UIItemUpgradeBreakDown.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeBreakDown)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeBreakDown)
}
