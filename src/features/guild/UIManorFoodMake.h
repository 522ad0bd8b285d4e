#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "ui/BaseIconSlot.h"
#include "ui/UIInternalBase.h"

#include <array>

/// Cooking panel of the manor: three dinners in three grades, from ingredients in the player's inventory.
class UIManorFoodMake : public UIInternalBase
{
public:
    static constexpr int32_t maxAura = 3;

    std::array<Ref<Toggle>, 3> toggleDinner, toggleGrade;
    std::array<Ref<Sprite>, 3> spriteGrade;
    std::array<Ref<Label>, 3> labelGrade;
    std::array<Ref<Label>, 3> labelFoodInfo; // portions, shelf life in minutes, duration of the buff in minutes
    std::array<Ref<Label>, maxAura> labelFoodAura, labelFoodAuraValue;
    std::array<Ref<BaseIconSlot>, 3> slotMake; // dish, ingredients
    Ref<Button> btnMake;
    Ref<Label> labelCost, labelKeeper;    // labelKeeper: the cook's grade is too low
    std::array<int32_t, 3> foodTableID{}; // dish ids of the selected dinner, by grade
    int32_t selectedDinner = 0, selectedGrade = 0;

    void UpdateDinner() { SetDinner(selectedDinner); }

    LAYOUT_FIELDS(toggleDinner, toggleGrade, spriteGrade, labelGrade, labelFoodInfo, labelFoodAura, labelFoodAuraValue,
                  slotMake, btnMake, labelCost, labelKeeper)
    LAYOUT_HANDLERS(On(toggleDinner, OnDinner1, OnDinner2, OnDinner3), On(toggleGrade, OnGrade1, OnGrade2, OnGrade3),
                    On(btnMake, OnMake))

private:
    void OnDinner1() { OnDinner(0); }
    void OnDinner2() { OnDinner(1); }
    void OnDinner3() { OnDinner(2); }
    void OnGrade1() { OnGrade(0); }
    void OnGrade2() { OnGrade(1); }
    void OnGrade3() { OnGrade(2); }
    void OnDinner(int32_t dinner);
    void OnGrade(int32_t grade);
    void SetDinner(int32_t dinner);
    void SetGrade(int32_t grade);
    void OnMake();
};
