/*
 * Follows the base class's closing of a window with EnableNGUIDestroy(60).
 */
#include "features/quests/DungeonWindow.h"

#include "engine/LayoutBuilder.h"

void DungeonWindow::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}
