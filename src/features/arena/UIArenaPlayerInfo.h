#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"
#include "ui/UIInternalBase.h"

/// A fighter, in the lists of the arenas and before a match. Any widget may be left out of a layout.
class UIArenaPlayerInfo : public UIInternalBase
{
public:
    uint32_t playerid = 0;

    Opt<Sprite> spriteJobFace, spriteJobIcon;
    Opt<Label> labelName, labelLevel, labelBattlePower, labelRanking;
    Opt<Sprite> spriteLeague, spriteNoLeague;
    bool iconCircle = false; // the face

    /// `league`: his place in his league, rather than in the arena.
    void SetData(const _ARENA_DATA& data, bool league);
    /// One side of a fight.
    void SetData(const ArenaLogData& data, bool attacker);
    /// Opens this player.
    void OnClickInfo();

    LAYOUT_FIELDS(spriteJobFace, spriteJobIcon, labelName, labelLevel, labelBattlePower, labelRanking, spriteLeague,
                  spriteNoLeague, iconCircle)
    LAYOUT_HANDLERS(OnClickInfo)

private:
    void Show(const UserText& name, int32_t level, eCLASS job, eGENDER gender, int32_t ranking);
};
