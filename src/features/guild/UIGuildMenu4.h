#pragma once

#include "features/guild/UIGuildMenu.h"

/// Dialog for raising the guild level, with the price.
class UIGuildMenu4 : public UIGuildMenu
{
public:
    Ref<Label> labelCurrent, labelAfter, labelPoint, labelGold;
    Ref<Label> labelHighest; // replaces the other labels at the highest level
    Ref<Button> btnLevelUp;

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(labelCurrent, labelAfter, labelPoint, labelGold, labelHighest, btnLevelUp)
    LAYOUT_HANDLERS(On(btnLevelUp, OnLevelUp))

private:
    void SetData();
    void OnLevelUp();

    bool bReqPont = false, bReqGold = false; // enough points; enough gold
    int32_t next_ = 0;                       // offered level
};
