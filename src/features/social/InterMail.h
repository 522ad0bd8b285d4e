#pragma once

#include "features/social/UIMail.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Mail window.
class InterMail : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIMail> uiMail;

    /// Reports whether there is new mail, apart from hearts from friends. `actionResult` does not run if the request fails.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Rejoined() override;

    LAYOUT_FIELDS(uiTitlebar, uiMail)

protected:
    void created() override;
    void started() override;
};
