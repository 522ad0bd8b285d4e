/*
 * Switches the attendance window between its three pages. Opening the window shows the page of
 * curTab again, and a tab click takes the same path through OpenToggleTab().
 */
#include "features/guild/InterGuildAttend.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/ToggledObjects.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/Inter_GuildAttend.prefab", InterGuildAttend)
}

void InterGuildAttend::created()
{
    NGUIBehaviour::created();
    for (const auto& each : toggle) // OpenToggleTab() opens the pages
        if (const auto objects = each->object()->get<ToggledObjects>()) objects->activate.clear();
}

void InterGuildAttend::OnOpen()
{
    NGUIBehaviour::OnOpen();
    OpenToggleTab(curTab);
}

void InterGuildAttend::SetToggleTab(int32_t tab)
{
    // Ignores the notice of a toggle that has gone off.
    if (Toggle::current()->value()) OpenToggleTab(tab);
}

void InterGuildAttend::OpenToggleTab(int32_t tab)
{
    curTab = tab;
    // Tabs count from 1 and indices from 0, so tab 3 uses index 2.
    toggle.at(static_cast<size_t>(tab - 1))->setWithoutNotice(true);
    const std::array<Ref<UIInternalBase>, 3> pages{uiCondtion, uiToday, uiReward};
    for (const auto& page : pages) page->OnClose();
    pages.at(static_cast<size_t>(tab - 1))->OnOpen();
}
