#pragma once

#include "features/guild/UIManor.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The guild's manor.
class InterManor : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIManor> uiManor;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;
    void UpdateLanguage() override;
    /// Asks how the manor is now, and shows it: with `open`, from the tab on that was open last. Without an answer it
    /// shows what is known.
    void UpdateData(bool open);

    /// Somebody has changed something in the manor, or the player is new in the guild. He knows it from then on, and
    /// sees it if he looks at the manor.
    static void Changed();

    LAYOUT_FIELDS(uiTitlebar, uiManor)

protected:
    void started() override;
};
