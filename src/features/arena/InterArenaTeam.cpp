#include "features/arena/InterArenaTeam.h"

#include "engine/LayoutBuilder.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterArenaTeam.prefab", InterArenaTeam)
COMPONENT(UIArenaPopupMember)
} // namespace
