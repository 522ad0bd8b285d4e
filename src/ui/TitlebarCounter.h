#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

/// Counter on a title bar, such as for a currency.
class TitlebarCounter : public Button
{
public:
    Opt<Sprite> spriteIcon;
    Ref<Button> buttonAdd; // leads to a source of the currency; null without one

    int32_t value = -1; // as last drawn
    /// Shows an amount; -1: no number.
    void Draw(int32_t value);
    /// Plays the highlight animation.
    void Replay();

    LAYOUT_FIELDS(spriteIcon, buttonAdd)

protected:
    void created() override;
};
