#include "features/guild/UIGuildWar.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/UIGuildWar.json", UIGuildWar)
}
