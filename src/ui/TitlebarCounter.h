#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

/// How much the player has of one currency, on a title bar. A click tells what it is.
class TitlebarCounter : public Button
{
public:
    Opt<Sprite> spriteIcon;
    Ref<Button> buttonAdd; // leads to where there are more, if there is such a place

    int32_t value = -1; // as drawn last
    /// Nothing for -1.
    void Draw(int32_t value);
    /// Draws attention to it.
    void Replay();

    LAYOUT_FIELDS(spriteIcon, buttonAdd)

protected:
    void created() override;
};
