#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

/// The places of a zone where something happens to whoever walks into them.
class TriggerEventManager : public SingletonBase<TriggerEventManager>
{
public:
    void Build(int32_t sceneID) { UNBUILT(); }
};
