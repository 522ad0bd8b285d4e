#include "features/guild/UIGuildQuest.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/UIGuildQuest.json", UIGuildQuest)
}
