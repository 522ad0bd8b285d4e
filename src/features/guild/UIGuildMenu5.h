#pragma once

#include "engine/ui/Toggle.h"
#include "features/guild/UIGuildMenu.h"

/// Dialog for choosing whether players can join the guild directly or have to apply.
class UIGuildMenu5 : public UIGuildMenu
{
public:
    Ref<Toggle> toggleAuto, togglemanual;
    Ref<Button> btnOk;

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(toggleAuto, togglemanual, btnOk)
    LAYOUT_HANDLERS(On(btnOk, OnOk))

private:
    void OnOk();
};
