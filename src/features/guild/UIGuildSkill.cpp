#include "features/guild/UIGuildSkill.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/UIGuildSkill.json", UIGuildSkill)
}
