#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <cstdint>

/// The party's members, its goal, and what its leader can do.
class UIPartyManagement : public Component
{
public:
    void SetPartyGoalText(int32_t nZoneID, int32_t nTargetID) { UNBUILT(); }
};

/// The player's party, and the search for another one.
class InterParty : public NGUIBehaviour
{
public:
    Opt<UIPartyManagement> _uiPartyManagement;

    void OpenManagementWnd() { UNBUILT(); }
    void OpenSearchWnd() { UNBUILT(); }
    void OnCloseWnd() { UNBUILT(); }
    void UpdateData() { UNBUILT(); }
};
