#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

/// A tab for each difficulty of a dungeon: each is a zone of its own.
class UIDungeonDifficultTab : public Toggle
{
public:
    int32_t ZONEID = 0;

    void Set(bool state, bool notify);
    void SetName(const std::string& text) { lbName->setText(text); }
    /// 0: none shows.
    void SetLevel(int32_t level);
    /// Whether the player has reached it.
    void SetLevelColor(bool enable);
    /// A lock lies over one that the player cannot enter yet. He can look at it all the same.
    void SetEnable(bool enable) { goBlock->setActive(!enable); }

    Ref<Label> lbName, lbLevel;
    Ref<GameObject> goBlock;

    LAYOUT_FIELDS(lbName, lbLevel, goBlock)
};
LAYOUT_COMPILED_ONCE(UIDungeonDifficultTab)
