/*
 * Shows one window for several dungeon types. The stored `dungeontype` selects the tabs, title and
 * picture.
 */
#include "features/quests/InterDungeonNormal.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterDungeon_normal.prefab", InterDungeonNormal)
}

void InterDungeonNormal::OnOpen(eZONETYPE type)
{
    // Must be set before OnOpen(), which reads it. Calling OnOpen() without a type shows the last
    // one again.
    dungeontype = type;
    OnOpen();
}

void InterDungeonNormal::OnOpen()
{
    DungeonTabs::OnOpen();
    ShowTabs(dungeontype);
    const auto show = [this](uint32_t title, const char* picture) {
        uiTitlebar->SetTitle(TableHelper::GetString(title));
        // The default case passes null and so keeps the current picture.
        if (picture) spriteDungeon->setSpriteName(picture);
    };
    switch (dungeontype) {
    case eZONETYPE::ZONETYPE_GOLD_DUNGEON: return show(210, "map_007");
    case eZONETYPE::ZONETYPE_EXP_DUNGEON: return show(211, "map_004");
    case eZONETYPE::ZONETYPE_ELITE_DUNGEON: return show(212, "map_005");
    default: return show(207, nullptr);
    }
}
