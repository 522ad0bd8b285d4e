#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Who has killed whom in the war of the factions. Who is of order stands on the left.
class InterMessageFactionKill : public NGUIBehaviour
{
public:
    std::array<Ref<Label>, 2> labelName;
    std::array<Ref<GameObject>, 2> spriteBlood; // on the victim
    Ref<GameObject> spriteSword;                // points to him

    /// From the start, also when it still shows another one.
    void SetMessage(const UserText& attacker, const UserText& victim, eFACTION faction);
    void HideMessage();

    LAYOUT_FIELDS(labelName, spriteBlood, spriteSword)
    LAYOUT_HANDLERS(HideMessage)
};
