#include "features/quests/InterFieldBoss.h"

#include "engine/LayoutBuilder.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterFieldBoss.prefab", InterFieldBoss)
}

void InterFieldBoss::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}
