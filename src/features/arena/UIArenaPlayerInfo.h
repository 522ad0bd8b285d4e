#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"
#include "ui/UIInternalBase.h"

/// Panel with the name, level and rank of an arena player. All widgets are optional.
class UIArenaPlayerInfo : public UIInternalBase
{
public:
    uint32_t playerid = 0;

    Opt<Sprite> spriteJobFace, spriteJobIcon;
    Opt<Label> labelName, labelLevel, labelBattlePower, labelRanking;
    Opt<Sprite> spriteLeague, spriteNoLeague;
    bool iconCircle = false; // round icon for `spriteJobFace`

    /// Shows a player. `league`: with the rank in the league instead of the overall rank.
    void SetData(const _ARENA_DATA& data, bool league);
    /// Shows the attacker or the defender of a past match.
    void SetData(const ArenaLogData& data, bool attacker);
    /// Opens the character info of the displayed player.
    void OnClickInfo();

    LAYOUT_FIELDS(spriteJobFace, spriteJobIcon, labelName, labelLevel, labelBattlePower, labelRanking, spriteLeague,
                  spriteNoLeague, iconCircle)
    LAYOUT_HANDLERS(OnClickInfo)

private:
    void Show(const UserText& name, int32_t level, eCLASS job, eGENDER gender, int32_t ranking);
};
