#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

#include <span>

/// Who has done how much of the damage to a boss.
class UIQuickDamage : public UIInternalBase
{
public:
    void SetData(std::span<const _DAMAGE_METER> DamageMeter) { UNBUILT(); }
    void SetFieldData(std::span<const _BOSS_DAMAGE_DATA> DamageMeter, const _BOSS_DAMAGE_DATA& myDamageMeter)
    {
        UNBUILT();
    }
    void DestroyActiveChild() { UNBUILT(); }
};
