#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"

/// A mark to choose.
class UIGuildIcon : public UIInternalBase
{
public:
    Ref<Button> button;
    Ref<Sprite> sprite;

    /// The callback gets the name of the mark, when the player touches it.
    void SetData(const std::string& mark, Callback<void(const std::string&)> callbackClick);
    /// All that there are.
    static void SetMarks(std::span<const Ref<UIGuildIcon>> icons,
                         const Callback<void(const std::string&)>& callbackClick);

    LAYOUT_FIELDS(button, sprite)
    LAYOUT_HANDLERS(On(button, OnClick))

private:
    void OnClick() { _callbackClick(sprite->spriteName()); }

    Callback<void(const std::string&)> _callbackClick;
};
