/*
 * Declares a form that shows the current guild name, an input for a new one and a cost, with one
 * button that leads to OnOk.
 */
#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Sprite.h"
#include "features/guild/UIGuildMenu.h"

/// Dialog for renaming the guild.
class UIGuildMenu6 : public UIGuildMenu
{
public:
    Ref<Label> labelName; // current name
    Ref<Input> inputName;
    Ref<Sprite> spriteCost;
    Ref<Label> labelCost;
    Ref<Button> btnOk;

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(labelName, inputName, spriteCost, labelCost, btnOk)
    LAYOUT_HANDLERS(On(btnOk, OnOk))

protected:
    void created() override;

private:
    void OnOk();
};
