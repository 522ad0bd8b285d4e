/*
 * Opening sets GameData::EmptyUI and turns off entity text; closing reverses both.
 */
#include "ui/InterEmpty.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterEmpty.prefab", InterEmpty)

void showNames(bool show)
{
    GameData::EmptyUI = !show;
    // The flag changes even without an entity manager; only the text call depends on one.
    if (const auto entities = EntityMgr::Get()) entities->ShowEntityText(show);
}
} // namespace

void InterEmpty::OnOpen()
{
    NGUIBehaviour::OnOpen();
    showNames(false);
}

void InterEmpty::OnClose(bool)
{
    NGUIBehaviour::OnClose(false);
    EnableNGUIDestroy(60);
    showNames(true);
}
