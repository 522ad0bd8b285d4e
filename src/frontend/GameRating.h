#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "ui/NGUIBehaviour.h"

/// Age rating of the game, shown for a few seconds with each activation. Empty without a rating.
class GameRating : public NGUIBehaviour
{
public:
    Ref<Table> uiTable;
    Opt<Sprite> spriteAgeAll, spriteAge15, spriteViolence;

    LAYOUT_FIELDS(uiTable, spriteAgeAll, spriteAge15, spriteViolence)

protected:
    void created() override;
    void enabled() override;

private:
    void Hide();
};
