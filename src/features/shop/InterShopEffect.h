#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The shop of effects.
class InterShopEffect : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
    void UpdatEquipEffect() { UNBUILT(); }
};
