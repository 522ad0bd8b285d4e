#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// What somebody who is there for an event gives and sells.
class InterEventBox : public NGUIBehaviour
{
public:
    /// Opens it for this one, who has the row `tableID`.
    void SetEventNPC(int32_t tableID, int32_t sequenceID) { UNBUILT(); }
};
