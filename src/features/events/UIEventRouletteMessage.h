#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"

/// Message about a won prize. Fades out.
class UIEventRouletteMessage : public Component
{
public:
    Ref<Label> labelMessage;
    Ref<Sprite> spriteIcon;
    Ref<TweenAlpha> tweenAlpha;

    void SetMessage(const std::string& message, uint32_t dwIcon_index);

    LAYOUT_FIELDS(labelMessage, spriteIcon, tweenAlpha)

protected:
    void disabled() override; // otherwise the message would reappear with the window
};
