#include "features/guild/UIGuildDungeon.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/UIGuildDungeon.json", UIGuildDungeon)
}
