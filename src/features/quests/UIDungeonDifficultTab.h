#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

/// Tab for a difficulty of a dungeon. Each difficulty is a zone.
class UIDungeonDifficultTab : public Toggle
{
public:
    int32_t ZONEID = 0;

    void Set(bool state, bool notify);
    void SetName(const std::string& text) { lbName->setText(text); }
    /// Shows the required level; 0 hides it.
    void SetLevel(int32_t level);
    /// Sets the colour of the level. `enable`: the player has reached it.
    void SetLevelColor(bool enable);
    /// Shows a lock on a dungeon that the player cannot enter yet. The tab can still be selected.
    void SetEnable(bool enable) { goBlock->setActive(!enable); }

    Ref<Label> lbName, lbLevel;
    Ref<GameObject> goBlock;

    LAYOUT_FIELDS(lbName, lbLevel, goBlock)
};
LAYOUT_COMPILED_ONCE(UIDungeonDifficultTab)
