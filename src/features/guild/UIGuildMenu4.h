#pragma once

#include "features/guild/UIGuildMenu.h"

/// The guild's next level, and what it costs.
class UIGuildMenu4 : public UIGuildMenu
{
public:
    Ref<Label> labelCurrent, labelAfter, labelPoint, labelGold;
    Ref<Label> labelHighest; // in the place of all these
    Ref<Button> btnLevelUp;

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(labelCurrent, labelAfter, labelPoint, labelGold, labelHighest, btnLevelUp)
    LAYOUT_HANDLERS(On(btnLevelUp, OnLevelUp))

private:
    void SetData();
    void OnLevelUp();

    bool bReqPont = false, bReqGold = false; // the guild has enough
    int32_t next_ = 0;                       // the level that it offers
};
