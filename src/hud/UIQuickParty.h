#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The player's party beside the quests, or the ways to get into one.
class UIQuickParty : public UIInternalBase
{
public:
    void SuccessAutoPartyMatch() { UNBUILT(); }
    void UpdateData() { UNBUILT(); }
    void UpdateMember() { UNBUILT(); }
};
