/*
 * Holds the widgets of the panel that closes a single match, which SetData fills in one go.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"

/// Result panel of the single arena.
class UIArenaGameResult : public Component
{
public:
    Ref<GameObject> goSpriteWin, gospriteLost;
    Ref<Sprite> spriteGrade;
    Ref<Label> labelWin; // number of wins
    Ref<Label> labelRanking, labelRankingChange;
    Ref<Label> labelHonor, labelHonorChange;
    Ref<Button> btnConfirm;

    // `newData` is the state after the match and `data` the one before it. A draw shows neither
    // the win nor the lose sprite.
    void SetData(const _ARENA_DATA& newData, const _ARENA_DATA& data, eGAME_RESULT win);
    /// Leaves the arena.
    void OnClickConfirm();

    LAYOUT_FIELDS(goSpriteWin, gospriteLost, spriteGrade, labelWin, labelRanking, labelRankingChange, labelHonor,
                  labelHonorChange, btnConfirm)
    LAYOUT_HANDLERS(On(btnConfirm, OnClickConfirm))
};
