#pragma once

#include "engine/Landscape.h"
#include "engine/Navigation.h"
#include "net/protocol/records/Values.h"

#include <future>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace server
{
class GameService;

/// Terrain heights, spawn points and navmeshes of the zones. Without Options::usesNavmesh, all places are reachable in a
/// straight line.
class Terrain
{
public:
    explicit Terrain(GameService& service) : service_(service) {}

    /// Returns the position at the height of the zone's ground.
    _VECTOR3 onGround(int32_t zone, float x, float z);
    /// Returns the first spawn point of the zone. Throws Refusal if there is none.
    _VECTOR3 entryOf(int32_t zone);
    /// Whether pathfinding finds a way from entryOf() to `place`. True without a navmesh.
    bool isReachable(int32_t zone, const _VECTOR3& place);
    /// Returns the end position of a walk on the navmesh from `from` towards `to`, sliding along walls.
    _VECTOR3 slideAlongNavmesh(int32_t zone, const _VECTOR3& from, const _VECTOR3& to);
    /// Pathfinding: returns the corners of a path towards `to`.
    std::vector<_VECTOR3> findPath(int32_t zone, const _VECTOR3& from, const _VECTOR3& to);
    /// Starts building the navmeshes of the field zones in the background, if navmeshes are on. Later calls do nothing.
    void update();

private:
    using Navmesh = std::shared_future<std::shared_ptr<Navigation::Built>>;

    const Ground* groundOf(int32_t zone);
    Navmesh navmeshOf(int32_t zone);
    std::shared_ptr<Navigation::Built> navigationOf(int32_t zone);
    std::shared_ptr<Navigation::Built> awaitNavigationOf(int32_t zone);

    GameService& service_;
    std::map<std::string, std::shared_ptr<const Ground>> grounds_; // by scene, as is `navmeshes_`: many zones share one
    std::map<std::string, Navmesh> navmeshes_;
    bool isPrepared_ = false; // update() has begun
};
} // namespace server
