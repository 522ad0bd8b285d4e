#pragma once

#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Base of the windows about dungeons: what they do with their title bar, and when they close.
class DungeonWindow : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;

    LAYOUT_FIELDS(uiTitlebar)
};
