#pragma once

// Displays and applies guild auras (buffs).

#include "engine/ui/Label.h"
#include "hud/InterBuff.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "ui/Windows.h"

#include <span>

/// Shows names and values of an aura's abilities, and hides unused lines. `format`: text id for the values, or 0.
void ShowAbilities(int32_t aura, std::span<const Ref<Label>> names, std::span<const Ref<Label>> values,
                   uint32_t format = 0);

/// Applies the abilities and auras of a reply to the player.
template <class Reply> void TakeAuras(const Reply& reply)
{
    user().fAbility = reply.fAbility;
    user().AuraData = reply.AuraData;
    if (const auto buffs = window<InterBuff>(NGType::Buff)) buffs->SetData();
}
