#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/quests/UIDungeonIcon.h"
#include "ui/UIInternalBase.h"

struct _TABLE_ARENA2_LEAGUE;

class UIArenaTabRewardItem2 : public Component
{
public:
    Ref<Label> labelName;
    Ref<Sprite> spriteIcon;
    Ref<UIDungeonIcon> uiDungeonIcon;
    Opt<Label> labelPoint;                 // required rating
    Opt<UIDungeonIcon> uiDungeonIconDaily; // daily maximum of arena coins

    void SetReward(const _TABLE_ARENA2_LEAGUE& row, bool league);

    LAYOUT_FIELDS(labelName, spriteIcon, uiDungeonIcon, labelPoint, uiDungeonIconDaily)
};

/// Rewards for reaching a league, or for the league at the end of the season.
class UIArenaTabReward2 : public UIInternalBase
{
public:
    Ref<Table> uiTable;
    Template<UIArenaTabRewardItem2> uiRewardItem;
    bool League = false;

    LAYOUT_FIELDS(uiTable, uiRewardItem, League)

protected:
    void enabled() override;
    void started() override;
};
