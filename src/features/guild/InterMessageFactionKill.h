#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Kill message of the faction war. The player of the order faction is on the left.
class InterMessageFactionKill : public NGUIBehaviour
{
public:
    std::array<Ref<Label>, 2> labelName;
    std::array<Ref<GameObject>, 2> spriteBlood; // on the victim's side
    Ref<GameObject> spriteSword;                // points at the victim

    /// Shows that `attacker` has killed `victim`, and restarts the animation. `faction` is the attacker's.
    void SetMessage(const UserText& attacker, const UserText& victim, eFACTION faction);
    void HideMessage();

    LAYOUT_FIELDS(labelName, spriteBlood, spriteSword)
    LAYOUT_HANDLERS(HideMessage)
};
