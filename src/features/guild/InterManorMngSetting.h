/*
 * Declares the dialog for booking manor keepers. Each group has three toggles and one selected
 * index, and the twelve small handlers feed the same logic with their own group and position.
 */
#pragma once

#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <map>

struct _MUNPA_AGIT_ADMIN_RESERVE;

/// Dialog for booking the manor keepers of the following weeks.
class InterManorMngSetting : public NGUIBehaviour
{
public:
    // Groups count from 1 and are multiplied by `groupValue` in the key, which leaves the last
    // digit for the grade.
    static constexpr int32_t groupQuest = 1, groupFood = 2, groupPotion = 3, groupValue = 10;
    // Id and wages of a keeper. The zeros stand for a key without a keeper, so it adds nothing to
    // the price.
    struct AgitAdmin
    {
        int32_t dwID = 0, dwConsumeValue = 0;
    };

    std::array<Ref<Toggle>, 3> toggleQuest, toggleFood, togglePotion; // one for each grade
    Ref<Label> labelCost;
    Ref<Button> btnOK;
    // Positions from 0 to 2, one less than the grade. They keep their values when the dialog is
    // closed and opened again.
    int32_t selectedQuest = 0, selectedFood = 0, selectedPotion = 0;
    std::map<int32_t, AgitAdmin> dicAgitAdmin; // by group * 10 + grade

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Returns the key in `dicAgitAdmin` of the selected keeper of a group, or 0 for an unknown group.
    int32_t CurDicAgitAdminKey(int32_t group) const;

    LAYOUT_FIELDS(toggleQuest, toggleFood, togglePotion, labelCost, btnOK)
    LAYOUT_HANDLERS(On(toggleQuest, OnQuest1, OnQuest2, OnQuest3), On(toggleFood, OnFood1, OnFood2, OnFood3),
                    On(togglePotion, OnPotion1, OnPotion2, OnPotion3), On(btnOK, OnOk))

protected:
    void created() override;

private:
    void Booked(const _MUNPA_AGIT_ADMIN_RESERVE& booking);
    // Takes `selected` by reference, so that one method can update the index of whichever group
    // was clicked.
    void OnToggle(const std::array<Ref<Toggle>, 3>& toggles, int32_t& selected, int32_t index);
    void OnQuest1() { OnToggle(toggleQuest, selectedQuest, 0); }
    void OnQuest2() { OnToggle(toggleQuest, selectedQuest, 1); }
    void OnQuest3() { OnToggle(toggleQuest, selectedQuest, 2); }
    void OnFood1() { OnToggle(toggleFood, selectedFood, 0); }
    void OnFood2() { OnToggle(toggleFood, selectedFood, 1); }
    void OnFood3() { OnToggle(toggleFood, selectedFood, 2); }
    void OnPotion1() { OnToggle(togglePotion, selectedPotion, 0); }
    void OnPotion2() { OnToggle(togglePotion, selectedPotion, 1); }
    void OnPotion3() { OnToggle(togglePotion, selectedPotion, 2); }
    void OnOk();
};
