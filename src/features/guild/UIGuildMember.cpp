#include "features/guild/UIGuildMember.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/UIGuildMember.json", UIGuildMember)
}
