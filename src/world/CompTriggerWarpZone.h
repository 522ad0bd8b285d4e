#pragma once

#include "engine/Component.h"

/// Zone gate: the player's character changes the zone when it walks in.
class CompTriggerWarpZone : public Component
{
public:
    int32_t warp = 0; // row of the gate table, with the destination

protected:
    void triggerEntered(const Ref<Collider>& other) override;
};
