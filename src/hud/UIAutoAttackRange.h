#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

/// Options of automatic play: range, and return to the start.
class UIAutoAttackRange : public UIInternalBase
{
public:
    Ref<Button> btnClose;
    Ref<Slider> slider;
    Ref<Toggle> toggle; // return to the start
    Ref<Label> label;

    static constexpr int32_t maxCount = 30; // metres
    int32_t nAmount = 1;

    void Opening() override;
    void Closing() override;
    void UpdateAmount();
    void OnSlider();
    void OnToggle();

    LAYOUT_FIELDS(btnClose, slider, toggle, label)
    LAYOUT_HANDLERS(On(btnClose, OnClose), On(slider, OnSlider), On(toggle, OnToggle))
};
