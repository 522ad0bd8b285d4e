#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"

#include <array>
#include <deque>

/// Who has felled whom: the fighter of the blue team stands left, that of the red one right. One after the other.
class UIArenaMessageKill : public Component
{
public:
    using TeamColor = ArenaManager::TeamColor;

    std::array<Ref<Label>, 2> labelName;
    std::array<Ref<Widget>, 2> spriteBlood; // of who has fallen
    Ref<Sprite> spriteSword;                // points at him

    void SetMessage(const UserText& kill, const UserText& die, TeamColor color);
    /// For its animation, at the end.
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
