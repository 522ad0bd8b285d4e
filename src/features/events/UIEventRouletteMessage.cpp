/*
 * Shows the text and icon of a prize and replays the tweens, with a delay before the fade.
 */
#include "features/events/UIEventRouletteMessage.h"

#include "engine/GameObject.h"
#include "engine/LayoutBuilder.h"
#include "ui/AtlasLink.h"

namespace
{
COMPONENT(UIEventRouletteMessage)
}

void UIEventRouletteMessage::SetMessage(const std::string& message, uint32_t dwIcon_index)
{
    constexpr float toRead = 1.5f;
    object()->setActive(true);
    labelMessage->setText(message);
    AtlasLink::UISprite(spriteIcon, dwIcon_index);
    // Set before the replay, so that the restarted tween uses it.
    tweenAlpha->delay = toRead;
    Tweener::replay(object());
}

void UIEventRouletteMessage::disabled() { object()->setActive(false); }
