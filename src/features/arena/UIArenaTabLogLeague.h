#pragma once

#include "engine/Math.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/arena/ArenaLogs.h"
#include "ui/UIInternalBase.h"

#include <array>

/// A match of the player, and how it has changed his points.
class UIArenaTabLogLeagueItem : public Component
{
public:
    Ref<Sprite> spriteResultWin, spriteResultLose, spriteResultDraw;
    Ref<Label> labelKill, labelDie, labelGiveDamage, labelGetDamage;
    Ref<Sprite> spriteNoLeague, spriteLeague;
    Ref<Label> labelPointEqual;           // they are the same as before
    std::array<Ref<Label>, 2> labelPoint; // the lower and the higher ones
    Ref<Sprite> spriteRankingup;          // between them, upside down for a loss; what it is in shows all three
    Ref<Label> labelArrangement;          // it was one of the first fights
    std::array<Color, 3> colorPoint;      // of the old ones, and of the new ones after a gain and a loss
    ArenaLogLeagueData arenaLogData;

    void SetData(const ArenaLogLeagueData& log);

    LAYOUT_FIELDS(spriteResultWin, spriteResultLose, spriteResultDraw, labelKill, labelDie, labelGiveDamage,
                  labelGetDamage, spriteNoLeague, spriteLeague, labelPointEqual, labelPoint, spriteRankingup,
                  labelArrangement, colorPoint)
};

/// The player's matches in the team arena, the latest first.
class UIArenaTabLogLeague : public UIInternalBase
{
public:
    Template<UIArenaTabLogLeagueItem> baseLogItem;
    Ref<Table> uiTable;
    Opt<Label> labelNoLog;

    /// Asks for them.
    void SetData();

    LAYOUT_FIELDS(baseLogItem, uiTable, labelNoLog)

protected:
    void created() override;
    void enabled() override;
};
