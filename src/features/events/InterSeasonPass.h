#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The season pass and its rewards.
class InterSeasonPass : public NGUIBehaviour
{
public:
    void BuySeasonpass() { UNBUILT(); }
};
