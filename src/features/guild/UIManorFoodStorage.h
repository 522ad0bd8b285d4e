#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>

struct _MUNPA_AGIT_FOOD_DATA;

/// Panel of the manor's food storage, from which guild members eat dishes that give buffs.
class UIManorFoodStorage : public UIInternalBase
{
public:
    static constexpr int32_t maxAura = 3, places = 9;

    std::array<Ref<Toggle>, places> toggle;
    std::array<Ref<Sprite>, places> iconFood;
    std::array<Ref<Label>, places> labelFoodCount;
    Ref<Sprite> spriteFood;
    Ref<Label> labelFood;
    std::array<Ref<Label>, 3> labelFoodInfo; // portions of a pot; minutes until expiry; minutes of the buff
    std::array<Ref<Label>, maxAura> labelFoodAura, labelFoodAuraValue;
    Ref<Button> btnDinner;
    int32_t selectedFood = 0; // index; the dish id is one higher
    std::array<int32_t, places> foodCount{};
    std::array<DateTime, places> foodTime; // expiry time

    void OnClose() override;
    void ReqMunpaAgitFoodInfo();

    LAYOUT_FIELDS(toggle, iconFood, labelFoodCount, spriteFood, labelFood, labelFoodInfo, labelFoodAura,
                  labelFoodAuraValue, btnDinner)
    LAYOUT_HANDLERS(On(toggle, OnFood, OnFood, OnFood, OnFood, OnFood, OnFood, OnFood, OnFood, OnFood),
                    On(btnDinner, OnDinner))

protected:
    void created() override;

private:
    void OnFood();
    void Take(const _MUNPA_AGIT_FOOD_DATA& data);
    void ShowCounts();
    void SetFood(int32_t place);
    void SetButton();
    void SetTime();
    void ShowTime();
    void OnDinner();
};
