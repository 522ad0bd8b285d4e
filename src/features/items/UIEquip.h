#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

struct _CREATURE_PC;

/// A character with what it wears, as a part of several windows.
class UIEquip : public UIInternalBase
{
public:
    void UpdateData() { UNBUILT(); }
    void SetCreaturePC(const Held<_CREATURE_PC>& creaturePC) { UNBUILT(); }
};
