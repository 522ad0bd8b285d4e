#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

/// Filter panel of the crafting window: by faction, gender and grade.
class UIItemMakingSort : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 2> toggleFaction; // order, chaos
    std::array<Ref<Toggle>, 2> toggleGender;
    std::array<Ref<Toggle>, 6> toggleGrade; // from grade D
    int32_t bitFaction = 3, bitGender = 3, bitGrade = 127;
    Callback<void(int32_t, int32_t, int32_t)> onResult; // when the player applies the filters

    void OnOpen(int32_t bitFaction, int32_t bitGender, int32_t bitGrade);
    void OnToggleFactionOrder() { Set(bitFaction, 1); }
    void OnToggleFactionChaos() { Set(bitFaction, 2); }
    void OnToggleGenderMale() { Set(bitGender, 1); }
    void OnToggleGenderFemale() { Set(bitGender, 2); }
    void OnToggleGradeD() { Set(bitGrade, 1); }
    void OnToggleGradeC() { Set(bitGrade, 2); }
    void OnToggleGradeB() { Set(bitGrade, 4); }
    void OnToggleGradeA() { Set(bitGrade, 8); }
    void OnToggleGradeS() { Set(bitGrade, 16); }
    void OnToggleGradeSR() { Set(bitGrade, 32); }
    void OnButton();

    LAYOUT_FIELDS(toggleFaction, toggleGender, toggleGrade)
    LAYOUT_HANDLERS(On(toggleFaction, OnToggleFactionOrder, OnToggleFactionChaos),
                    On(toggleGender, OnToggleGenderMale, OnToggleGenderFemale),
                    On(toggleGrade, OnToggleGradeD, OnToggleGradeC, OnToggleGradeB, OnToggleGradeA, OnToggleGradeS,
                       OnToggleGradeSR),
                    OnButton, OnClose)

private:
    using UIInternalBase::OnOpen;
    /// Sets `bit` if the toggle that has just changed is on, otherwise clears it.
    static void Set(int32_t& bits, int32_t bit);
};
