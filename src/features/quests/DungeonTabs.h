#pragma once

#include "engine/ui/Table.h"
#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonDifficultTab.h"
#include "net/protocol/Enums.h"

#include <vector>

struct _TABLE_ZONE;

/// Base of the windows in which the player chooses one of the difficulties of a dungeon: a panel beside the tabs shows
/// the chosen one.
class DungeonTabs : public DungeonWindow
{
public:
    Ref<Table> uiTable; // has the tabs
    Template<UIDungeonDifficultTab> uiBaseDifficultTab;
    std::vector<Ref<UIDungeonDifficultTab>> uiDifficultTab;

    /// The chosen one, with what has changed meanwhile.
    void Repaint() override;
    void Choose(int32_t zone) override;

    /// Shows a zone in the panel; 0: none.
    virtual void DungeonInfoInit(int32_t zoneid) = 0;
    void ClickDifficult(int32_t zoneid) { DungeonInfoInit(zoneid); }
    /// A tab was switched on or off.
    virtual void OnClickDifficult();

    LAYOUT_FIELDS(uiTable, uiBaseDifficultTab)

protected:
    /// A tab for each zone, and chooses the hardest that the player can enter.
    void ShowTabs(const std::vector<const _TABLE_ZONE*>& zones);
    /// For all zones of a type.
    void ShowTabs(eZONETYPE type);
};
