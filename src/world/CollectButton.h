#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The button to gather with.
class CollectButton : public Component
{
public:
    static Ref<CollectButton> Get() { UNBUILT(); }
    void ReceiveCollect(int32_t player, int32_t target) { UNBUILT(); }
};
