#pragma once

#include "features/ranking/UIRank.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Rankings window (leaderboards) of characters and guilds.
class InterRank : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIRank> uiRank;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void UpdateLanguage() override;
    void UpdateData();

    LAYOUT_FIELDS(uiTitlebar, uiRank)

protected:
    void started() override;
};
