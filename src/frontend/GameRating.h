#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "ui/NGUIBehaviour.h"

/// For whom the game is, for some seconds each time that it is shown. There is nothing to see unless somebody has rated it.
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
