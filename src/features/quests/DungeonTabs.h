#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/quests/UIDungeonDifficultTab.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <vector>

struct _TABLE_ZONE;

/// Base of the windows in which the player chooses one of the difficulties of a dungeon: a panel beside the tabs shows
/// the chosen one.
class DungeonTabs : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<Table> uiTable; // has the tabs
    Template<UIDungeonDifficultTab> uiBaseDifficultTab;
    std::vector<Ref<UIDungeonDifficultTab>> uiDifficultTab;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;

    /// Shows a zone in the panel; 0: none.
    virtual void DungeonInfoInit(int32_t zoneid) = 0;
    void ClickDifficult(int32_t zoneid) { DungeonInfoInit(zoneid); }
    /// A tab was switched on or off.
    virtual void OnClickDifficult();

    LAYOUT_FIELDS(uiTitlebar, uiTable, uiBaseDifficultTab)

protected:
    /// A tab for each zone, and chooses the hardest that the player can enter.
    void ShowTabs(const std::vector<const _TABLE_ZONE*>& zones);
};
