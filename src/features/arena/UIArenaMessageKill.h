#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"

#include <array>
#include <deque>

/// Message about a kill: blue team on the left, red team on the right. Several messages appear one after the other.
class UIArenaMessageKill : public Component
{
public:
    using TeamColor = ArenaManager::TeamColor;

    std::array<Ref<Label>, 2> labelName;
    std::array<Ref<Widget>, 2> spriteBlood; // marks the killed fighter
    Ref<Sprite> spriteSword;                // points at the killed fighter

    void SetMessage(const UserText& kill, const UserText& die, TeamColor color);
    /// Hides the message at the end of its animation, and shows the next waiting one.
    void HideMessage();
    void Clear();

    LAYOUT_FIELDS(labelName, spriteBlood, spriteSword)
    LAYOUT_HANDLERS(HideMessage)

private:
    struct KillInfo
    {
        UserText killName, dieName;
        TeamColor killColor{};
    };
    void ShowMessage();

    std::deque<KillInfo> queueKillInfo;
};
