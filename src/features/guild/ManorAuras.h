#pragma once

// What makes the members of a guild stronger, and what it gives.

#include "engine/ui/Label.h"
#include "hud/InterBuff.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "ui/Windows.h"

#include <span>

/// Names and values of an aura's abilities, as many as there are lines; the others do not show. `format`: a text's number
/// that the values stand in, or 0.
void ShowAbilities(int32_t aura, std::span<const Ref<Label>> names, std::span<const Ref<Label>> values,
                   uint32_t format = 0);

/// A reply tells what the player can do now, and which auras he has.
template <class Reply> void TakeAuras(const Reply& reply)
{
    user().fAbility = reply.fAbility;
    user().AuraData = reply.AuraData;
    if (const auto buffs = window<InterBuff>(NGType::Buff)) buffs->SetData();
}
