#pragma once

#include "engine/Component.h"

/// A gate: the own character goes to another zone when it walks in.
class CompTriggerWarpZone : public Component
{
public:
    int32_t warp = 0; // the row that says where it leads

protected:
    void triggerEntered(const Ref<Collider>& other) override;
};
