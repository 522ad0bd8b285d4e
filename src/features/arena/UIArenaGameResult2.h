#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

/// Result panel of the team arena.
class UIArenaGameResult2 : public Component
{
public:
    Ref<GameObject> goSpriteWin, goSpriteLose, goSpriteDraw;
    Ref<Sprite> spriteLeague;
    Ref<Label> labelPoint, labelPointIncrease;
    Ref<GameObject> goIncrease, goDecrease;
    Ref<Label> labelPvpPoint;

    void SetData(const _ARENA_DATA& newData, const _ARENA_DATA& data, eGAME_RESULT result);
    /// Leaves the arena.
    void OnClickConfirm();
    /// Opens the statistics of all fighters.
    void OnClickDetail();

    LAYOUT_FIELDS(goSpriteWin, goSpriteLose, goSpriteDraw, spriteLeague, labelPoint, labelPointIncrease, goIncrease,
                  goDecrease, labelPvpPoint)
    LAYOUT_HANDLERS(OnClickConfirm, OnClickDetail)
};
