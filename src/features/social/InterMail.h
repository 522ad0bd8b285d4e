#pragma once

#include "features/social/UIMail.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The mail.
class InterMail : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIMail> uiMail;

    /// Whether something new is in it; not told when the server does not answer.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Rejoined() override;

    LAYOUT_FIELDS(uiTitlebar, uiMail)

protected:
    void created() override;
    void started() override;
};
