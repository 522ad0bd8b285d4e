#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/Creatures.h"
#include "ui/NGUIBehaviour.h"

/// What strengthens the player for a while.
class InterBuff : public NGUIBehaviour
{
public:
    void SetData() { UNBUILT(); }
    void AddAuraData(const _AURA_DATA& AuraData) { UNBUILT(); }
    void DelAuraData(const _AURA_DATA& AuraData) { UNBUILT(); }
};
