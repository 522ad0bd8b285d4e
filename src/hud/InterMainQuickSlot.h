#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The skills and potions at hand.
class InterMainQuickSlot : public NGUIBehaviour
{
public:
    void UpdateEquipSkill() { UNBUILT(); }
};
