#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"

#include <map>
#include <vector>

/// One zone on the way.
struct ShortestWarpNode
{
    int32_t ZoneNumber = 0;
    Vec2 PortalPos; // the gate to the next one: x and z in the world. None in the last
};

/// The shortest way from one zone to another: through as few gates as possible.
class ShortestWarp : public SingletonBase<ShortestWarp>
{
public:
    /// Of the tables. Once.
    void Build();
    /// Both zones included; empty when there is no way.
    std::vector<ShortestWarpNode> CalculateNode(int32_t startZoneID, int32_t endZoneID) const;
    /// One can walk there: it has a gate, and one of another zone leads to it.
    bool LeadsTo(int32_t zone) const;

private:
    using Gates = std::map<int32_t, Vec2, std::greater<>>; // by the zone that they lead to
    std::map<int32_t, Gates> gates_;                       // of each zone that has any
};
