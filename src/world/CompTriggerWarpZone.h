#pragma once

#include "engine/Component.h"

/// Zone gate: trigger that takes the player's character to another zone.
class CompTriggerWarpZone : public Component
{
public:
    int32_t warp = 0; // row of the gate table, with the destination

protected:
    void triggerEntered(const Ref<Collider>& other) override;
};
