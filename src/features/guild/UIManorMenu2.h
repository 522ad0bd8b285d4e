#pragma once

#include "engine/ui/Toggle.h"
#include "features/guild/UIGuildMenu.h"

#include <array>

/// Dialog for replacing a manor keeper (an NPC) by one of a higher grade, until the next change of keepers.
class UIManorMenu2 : public UIGuildMenu
{
public:
    std::array<Ref<Toggle>, 2> toggle; // grades 2 and 3
    Ref<Label> labelCost;
    Ref<Button> btnOK;
    int32_t group = 1, grade = 2; // keeper's group and new grade

    /// Opens the dialog. `type`: index of the keeper, from 0 to 2.
    void OnOpen(int32_t type, int32_t curGrade, Action update);

    LAYOUT_FIELDS(toggle, labelCost, btnOK)
    LAYOUT_HANDLERS(On(toggle, OnGrade2, OnGrade3), On(btnOK, OnOk))

private:
    int32_t Wanted() const { return group * 1000 + grade; }
    void SetToggles();
    void SetCost();
    void OnGrade2() { Choose(2); }
    void OnGrade3() { Choose(3); }
    void Choose(int32_t wanted);
    void OnOk();
};
