#pragma once

#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Base of the windows about dungeons: their title bar, and when they are unloaded.
class DungeonWindow : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;

    void OnClose(bool bBack) override;
    /// Shows this one of its dungeons.
    virtual void Choose(int32_t) {}

    LAYOUT_FIELDS(uiTitlebar)
};
