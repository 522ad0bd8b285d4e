/*
 * Ties the help window about manor keepers to its prefab and handles closing.
 */
#include "features/guild/InterManorMngInfo.h"

#include "engine/LayoutBuilder.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterManagerInfo.prefab", InterManorMngInfo)
}

void InterManorMngInfo::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}
