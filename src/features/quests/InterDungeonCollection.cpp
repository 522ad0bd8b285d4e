/*
 * Titles the herb dungeon window when it starts and refreshes its entrance panel after the base
 * window has opened.
 */
#include "features/quests/InterDungeonCollection.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterDungeon_collection.prefab", InterDungeonCollection)
}

void InterDungeonCollection::started() { uiTitlebar->SetTitle(TableHelper::GetString(213)); }

void InterDungeonCollection::OnOpen()
{
    DungeonWindow::OnOpen();
    UpdateData();
}
