#pragma once

#include "features/guild/UIManor.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Guild manor window.
class InterManor : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIManor> uiManor;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void UpdateLanguage() override;
    /// Requests the manor data, and shows it. `open`: also opens the last tab. Without a reply, shows the known data.
    void UpdateData(bool open);

    /// Updates the manor data after a change by another member, or for a new member.
    static void Changed();

    LAYOUT_FIELDS(uiTitlebar, uiManor)

protected:
    void started() override;
};
