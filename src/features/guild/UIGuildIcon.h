#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"

/// Selectable guild mark.
class UIGuildIcon : public UIInternalBase
{
public:
    Ref<Button> button;
    Ref<Sprite> sprite;

    /// Shows a mark. `callbackClick` receives its name after a tap.
    void SetData(const std::string& mark, Callback<void(const std::string&)> callbackClick);
    /// Shows the guild marks, one in each icon.
    static void SetMarks(std::span<const Ref<UIGuildIcon>> icons,
                         const Callback<void(const std::string&)>& callbackClick);

    LAYOUT_FIELDS(button, sprite)
    LAYOUT_HANDLERS(On(button, OnClick))

private:
    void OnClick() { _callbackClick(sprite->spriteName()); }

    Callback<void(const std::string&)> _callbackClick;
};
