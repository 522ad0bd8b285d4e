#pragma once

#include "engine/Math.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/arena/ArenaLogs.h"
#include "ui/UIInternalBase.h"

#include <array>

/// List item of a past match in the team arena, with the player's result.
class UIArenaTabLogLeagueItem : public Component
{
public:
    Ref<Sprite> spriteResultWin, spriteResultLose, spriteResultDraw;
    Ref<Label> labelKill, labelDie, labelGiveDamage, labelGetDamage;
    Ref<Sprite> spriteNoLeague, spriteLeague;
    Ref<Label> labelPointEqual;           // unchanged rating
    std::array<Ref<Label>, 2> labelPoint; // lower and higher rating
    Ref<Sprite> spriteRankingup;          // arrow, upside down after a loss; its parent contains both labels
    Ref<Label> labelArrangement;          // placement match
    std::array<Color, 3> colorPoint;      // old rating, new rating after a gain, and after a loss
    ArenaLogLeagueData arenaLogData;

    void SetData(const ArenaLogLeagueData& log);

    LAYOUT_FIELDS(spriteResultWin, spriteResultLose, spriteResultDraw, labelKill, labelDie, labelGiveDamage,
                  labelGetDamage, spriteNoLeague, spriteLeague, labelPointEqual, labelPoint, spriteRankingup,
                  labelArrangement, colorPoint)
};

/// Match history of the team arena, latest first.
class UIArenaTabLogLeague : public UIInternalBase
{
public:
    Template<UIArenaTabLogLeagueItem> baseLogItem;
    Ref<Table> uiTable;
    Opt<Label> labelNoLog;

    /// Requests the match history.
    void SetData();

    LAYOUT_FIELDS(baseLogItem, uiTable, labelNoLog)

protected:
    void created() override;
    void enabled() override;
};
