#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "ui/NGUIBehaviour.h"

/// Window with the age rating of the game. Hides itself a few seconds after it is shown.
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
