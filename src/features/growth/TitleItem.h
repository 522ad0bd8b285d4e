#pragma once

#include "features/growth/TitleIcon.h"
#include "net/protocol/Enums.h"
#include "ui/NameValue.h"

class FilterComponent;

/// List item of a title: name, abilities and state.
class TitleItem : public Component
{
public:
    Ref<TitleIcon> titleIcon;
    Opt<Label> labelComment;
    std::array<Ref<NameValue>, 2> nameValue; // first abilities
    /// One widget for each state of the title: not earned; not earned, with a button to the achievement; can be activated; can
    /// be worn; is worn.
    std::array<Ref<GameObject>, 5> goState;
    Ref<FilterComponent> filterComponent; // filters by grade
    eTITLE_STATE titleState{};
    const _TABLE_TITLE* tblTitle = nullptr;
    int32_t TitleID() const;

    void SetData(const _TABLE_TITLE& title);
    void UpdateState(eTITLE_STATE state);
    /// Shows the item if the title has grade `type` and has not expired. `except`: hides titles that are no longer awarded.
    void CheckEnable(int32_t type, bool except);

    // ---- Widget handlers
    void OnClickActive();
    void OnClickEquip(); // wears the title, or takes it off
    void OnClickMove();  // opens the achievement that gives the title

    LAYOUT_FIELDS(titleIcon, labelComment, nameValue, goState)
    LAYOUT_HANDLERS(OnClickActive, OnClickEquip, OnClickMove)

private:
    void ShowAbilities();
};
