#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// Parties that the player can join.
class UIPartySearch : public UIInternalBase
{
public:
    /// Those of this zone.
    void UpdatePartySearch(int32_t zoneID) { UNBUILT(); }
};
