#pragma once

#include "features/guild/UIStab.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Bounty window: the guild's targets, and the kill records of its members.
class InterStab : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIStab> uiStab;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void UpdateLanguage() override;

    LAYOUT_FIELDS(uiTitlebar, uiStab)

protected:
    void started() override;
};
