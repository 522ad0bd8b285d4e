#include "features/quests/DungeonWindow.h"

#include "engine/LayoutBuilder.h"

void DungeonWindow::OnOpen()
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData(false);
}

void DungeonWindow::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void DungeonWindow::UpdateRubyGold() { uiTitlebar->UpdateData(true); }
