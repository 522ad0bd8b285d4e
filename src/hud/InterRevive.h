#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The own character has died, or a dungeon has ended.
class InterRevive : public NGUIBehaviour
{
public:
    inline static int32_t RateOffset = 0; // how much experience that has cost, in percent of a level; below 0

    using NGUIBehaviour::OnOpen;
    /// `timer`: seconds until the player has to decide, or 0.
    void OnOpen(int32_t nType, const std::string& message, float timer) { UNBUILT(); }
};
