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
    /// Requests the manor data, then updates the current tab, even if the request fails. If `open` is true, also opens the tab
    /// if it is closed.
    void UpdateData(bool open);

    /// Reloads the manor data in the background, for example after a change by another member.
    static void Changed();

    LAYOUT_FIELDS(uiTitlebar, uiManor)

protected:
    void started() override;
};
