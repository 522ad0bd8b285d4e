#pragma once

#include "features/growth/TitleIcon.h"
#include "net/protocol/Enums.h"
#include "ui/NameValue.h"

class FilterComponent;

/// A row of the list of titles: what the title is, what it is good for, and what the player can do with it.
class TitleItem : public Component
{
public:
    Ref<TitleIcon> titleIcon;
    Opt<Label> labelComment;
    std::array<Ref<NameValue>, 2> nameValue; // the first of its abilities
    /// One of them shows: it is not earned yet; nor is this one, but there is a way to it; it can be activated, put on,
    /// or taken off.
    std::array<Ref<GameObject>, 5> goState;
    Ref<FilterComponent> filterComponent; // its grade
    eTITLE_STATE titleState{};
    const _TABLE_TITLE* tblTitle = nullptr;
    int32_t TitleID() const;

    void SetData(const _TABLE_TITLE& title);
    void UpdateState(eTITLE_STATE state);
    /// Shows it in the list of this grade; `except`: unless it cannot be earned any more.
    void CheckEnable(int32_t type, bool except);

    // ---- For buttons
    void OnClickActive();
    void OnClickEquip(); // takes it off, too
    void OnClickMove();  // to the achievement that earns it

    LAYOUT_FIELDS(titleIcon, labelComment, nameValue, goState)
    LAYOUT_HANDLERS(OnClickActive, OnClickEquip, OnClickMove)

private:
    void ShowAbilities();
};
