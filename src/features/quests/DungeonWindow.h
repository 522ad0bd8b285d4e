#pragma once

#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Base of the dungeon windows, with a title bar.
class DungeonWindow : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;

    void OnClose(bool bBack) override;
    /// Selects the dungeon with this zone id. Does nothing by default.
    virtual void Choose(int32_t) {}

    LAYOUT_FIELDS(uiTitlebar)
};
