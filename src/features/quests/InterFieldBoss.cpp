/*
 * Refreshes the boss panel after a rejoin if the window is active, and calls EnableNGUIDestroy()
 * on closing.
 */
#include "features/quests/InterFieldBoss.h"

#include "engine/LayoutBuilder.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterFieldBoss.prefab", InterFieldBoss)
}

void InterFieldBoss::Rejoined()
{
    if (IsActive()) uiFieldBoss->Opening();
}

void InterFieldBoss::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}
