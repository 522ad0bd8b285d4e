#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The skills and potions at hand.
class InterMainQuickSlot : public NGUIBehaviour
{
public:
    /// Calls the companion, if the player wants one.
    void SetSummon() { UNBUILT(); }
    void UpdateEquipSkill() { UNBUILT(); }
};
