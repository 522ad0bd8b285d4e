#pragma once

#include "engine/Unbuilt.h"
#include "features/growth/UITreasureUpgrade.h"
#include "ui/NGUIBehaviour.h"

/// The treasures.
class InterTreasure : public NGUIBehaviour
{
public:
    Opt<UITreasureUpgrade> uiTreasureUpgrade;
    // ---- Stones that gather experience: 2 is one that does, 1 one that does not
    static void Send_ReqGiboExpStoneActiveInfo(Action actionResponse) { UNBUILT(actionResponse); }
    static void Send_ReqGiboExpStoneActiveChange(int32_t nSerial, int32_t nActive, Action actionResponse)
    {
        UNBUILT(actionResponse);
    }
};
