#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

/// The shortest way from one zone to another.
class ShortestWarp : public SingletonBase<ShortestWarp>
{
public:
    void Build() { UNBUILT(); }
};
