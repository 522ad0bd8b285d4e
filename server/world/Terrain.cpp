#include "server/world/Terrain.h"

#include "engine/TerrainBuilder.h"
#include "engine/Time.h"
#include "net/protocol/ErrorCode.h"
#include "player/Creatures.h"
#include "server/GameService.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"

#include <chrono>

namespace server
{
_VECTOR3 Terrain::onGround(int32_t zone, float x, float z)
{
    const Ground* const ground = groundOf(zone);
    return {x, ground ? ground->height({x, z}) : 0, z};
}

_VECTOR3 Terrain::entryOf(int32_t zone)
{
    const auto places = service_.tables.Query("dwZone_Number = {0}", service_.tables.mTableRegen, zone);
    if (places.empty()) throw Refusal{ErrorCode::ERROR_ZONE_NOT_EXIST};
    return onGround(zone, places[0]->fcoordinatex, places[0]->fcoordinatez);
}

bool Terrain::isReachable(int32_t zone, const _VECTOR3& place)
{
    const auto known = awaitNavigationOf(zone);
    return !known || Navigation::path(*known, Vector3(entryOf(zone)), Vector3(place)).status == WalkPath::Complete;
}

_VECTOR3 Terrain::slideAlongNavmesh(int32_t zone, const _VECTOR3& from, const _VECTOR3& to)
{
    const auto known = awaitNavigationOf(zone);
    if (!known) return to;
    const Vec3 end = Navigation::slide(*known, Vector3(from), Vector3(to));
    return {end.x, end.y, end.z};
}

std::vector<_VECTOR3> Terrain::findPath(int32_t zone, const _VECTOR3& from, const _VECTOR3& to)
{
    const auto known = navigationOf(zone);
    if (!known) return {to};
    std::vector<_VECTOR3> corners;
    for (const Vec3 corner : Navigation::path(*known, Vector3(from), Vector3(to)).corners)
        corners.push_back({corner.x, corner.y, corner.z});
    if (corners.size() < 2) return {to};
    corners.erase(corners.begin());
    return corners;
}

/// Returns the ground of a zone, or null without one.
const Ground* Terrain::groundOf(int32_t zone)
{
    const _TABLE_ZONE* const row = service_.tables.mTableZone.Find(zone);
    if (!row) return nullptr;
    const auto [entry, isNew] = grounds_.try_emplace(row->szScene);
    if (isNew) entry->second = Ground::ofScene(row->szScene);
    return entry->second.get();
}

/// Returns the future of the zone's navmesh, which is built in the background. Invalid if navmeshes are off.
Terrain::Navmesh Terrain::navmeshOf(int32_t zone)
{
    const _TABLE_ZONE* const row = service_.options.usesNavmesh ? service_.tables.mTableZone.Find(zone) : nullptr;
    if (!row) return {};
    const auto [entry, isNew] = navmeshes_.try_emplace(row->szScene);
    if (isNew) entry->second = std::async(std::launch::async, &TerrainBuilder::navigationOf, row->szScene);
    return entry->second;
}

/// Returns the navmesh of a zone, or null until it is built in the background.
std::shared_ptr<Navigation::Built> Terrain::navigationOf(int32_t zone)
{
    const Navmesh navmesh = navmeshOf(zone);
    const std::chrono::seconds timeout(Time::isSimulated() ? 60 : 0); // simulated time can wait
    const bool isThere = navmesh.valid() && navmesh.wait_for(timeout) == std::future_status::ready;
    return isThere ? navmesh.get() : nullptr;
}

/// Returns the navmesh of a zone, and waits until it is built. Null if navmeshes are off.
std::shared_ptr<Navigation::Built> Terrain::awaitNavigationOf(int32_t zone)
{
    const Navmesh navmesh = navmeshOf(zone);
    return navmesh.valid() ? navmesh.get() : nullptr;
}

void Terrain::update()
{
    if (std::exchange(isPrepared_, true)) return;
    for (const _TABLE_ZONE* field :
         service_.tables.Query("dwZoneType = {0}", service_.tables.mTableZone, +eZONETYPE::ZONETYPE_FIELD))
        navmeshOf(field->dwID);
}
} // namespace server
