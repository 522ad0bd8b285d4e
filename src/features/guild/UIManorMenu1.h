#pragma once

#include "features/guild/UIGuildMenu.h"

/// Confirmation dialog for raising the manor level.
class UIManorMenu1 : public UIGuildMenu
{
public:
    Ref<Label> labelLevel;
    Ref<Button> btnOK;

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(labelLevel, btnOK)
    LAYOUT_HANDLERS(On(btnOK, OnOk))

private:
    void OnOk();

    int32_t level_ = 0; // manor level when the dialog was opened
};
