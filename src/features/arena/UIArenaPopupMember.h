#pragma once

#include "engine/Layout.h"
#include "engine/Unbuilt.h"

/// The members of the arena party.
class UIArenaPopupMember : public Component
{
public:
    void ReceiveArenaLiaise() { UNBUILT(); }
    void ReceiveArenaMatchDone() { UNBUILT(); }
    void CancelMatch() { UNBUILT(); }
    void PartyDisperse() { UNBUILT(); }
    LAYOUT_FIELDS()
};
