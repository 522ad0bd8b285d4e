#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

/// All effects that models fire.
class FxObjectManager : public MonoSingleton<FxObjectManager>
{
public:
    void ClearLoadingFx() { UNBUILT(); }
};
