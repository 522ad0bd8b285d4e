#pragma once

#include "engine/ui/Table.h"
#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonDifficultTab.h"
#include "net/protocol/Enums.h"

#include <vector>

struct _TABLE_ZONE;

/// Base of the dungeon windows with a tab for each difficulty, and a panel for the selected one.
class DungeonTabs : public DungeonWindow
{
public:
    Ref<Table> uiTable; // parent of the tabs
    Template<UIDungeonDifficultTab> uiBaseDifficultTab;
    std::vector<Ref<UIDungeonDifficultTab>> uiDifficultTab;

    /// Updates the panel of the selected tab.
    void Repaint() override;
    void Choose(int32_t zone) override;

    /// Shows a zone in the panel. 0 disables the buttons of the panel.
    virtual void DungeonInfoInit(int32_t zoneid) = 0;
    void ClickDifficult(int32_t zoneid) { DungeonInfoInit(zoneid); }
    /// Shows the zone of a newly selected tab in the panel.
    virtual void OnClickDifficult();

    LAYOUT_FIELDS(uiTable, uiBaseDifficultTab)

protected:
    /// Creates a tab for each zone, and selects the last unlocked one, or else the first.
    void ShowTabs(const std::vector<const _TABLE_ZONE*>& zones);
    void ShowTabs(eZONETYPE type);
};
