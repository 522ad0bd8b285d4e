#include "features/guild/UIGuildHistory.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/UIGuildHistory.json", UIGuildHistory)
}
