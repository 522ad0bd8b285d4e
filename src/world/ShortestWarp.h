#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"

#include <map>
#include <vector>

/// A zone on a route.
struct ShortestWarpNode
{
    int32_t ZoneNumber = 0;
    Vec2 PortalPos; // gate to the next zone: world x and z; 0 in the last zone
};

/// Pathfinding between zones: finds the route with the fewest gates.
class ShortestWarp : public SingletonBase<ShortestWarp>
{
public:
    /// Reads the gates from the tables, once.
    void Build();
    /// Returns the zones of the route, including start and end; empty if no route is found.
    std::vector<ShortestWarpNode> CalculateNode(int32_t startZoneID, int32_t endZoneID) const;
    /// Whether a zone can be reached on foot: it has a gate, and a gate of another zone leads to it.
    bool LeadsTo(int32_t zone) const;

private:
    using Gates = std::map<int32_t, Vec2, std::greater<>>; // by target zone
    std::map<int32_t, Gates> gates_;                       // by zone
};
