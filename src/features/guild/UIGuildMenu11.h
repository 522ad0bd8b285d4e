#pragma once

#include "engine/ui/Input.h"
#include "features/guild/UIGuildMenu.h"

/// Dialog for changing the guild notice.
class UIGuildMenu11 : public UIGuildMenu
{
public:
    Ref<Label> labelName; // current notice
    Ref<Input> inputName;
    Ref<Button> btnOk;

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(labelName, inputName, btnOk)
    LAYOUT_HANDLERS(On(btnOk, OnOk))

private:
    void OnOk();
};
