#pragma once

#include "engine/Unbuilt.h"
#include "features/arena/UIArenaPopupMember.h"
#include "ui/NGUIBehaviour.h"

/// The team arena.
class InterArenaTeam : public NGUIBehaviour
{
public:
    Ref<UIArenaPopupMember> uiArenaPopupMember;

    void UpdateData() { UNBUILT(); }
    void UpdateParty() { UNBUILT(); }
    LAYOUT_FIELDS(uiArenaPopupMember)
};
