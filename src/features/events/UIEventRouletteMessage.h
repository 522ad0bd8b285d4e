#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"

/// Says what the player has won, and fades away.
class UIEventRouletteMessage : public Component
{
public:
    Ref<Label> labelMessage;
    Ref<Sprite> spriteIcon;
    Ref<TweenAlpha> tweenAlpha;

    void SetMessage(const std::string& message, uint32_t dwIcon_index);

    LAYOUT_FIELDS(labelMessage, spriteIcon, tweenAlpha)

protected:
    void disabled() override; // it does not come back with the window
};
