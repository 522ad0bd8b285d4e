/*
 * Finds the ground and navmesh of a zone by its scene, so that zones with the same scene share one
 * entry. Grounds are loaded during the first request. Navmeshes are built by background tasks,
 * which update() starts once for all field zones and wayOf() on demand for others.
 */
#include "server/Grounds.h"

#include "engine/TerrainBuilder.h"
#include "engine/Time.h"
#include "server/GameService.h"
#include "tables/rows/ZoneRows.h"

#include <chrono>

namespace server
{
const Ground* Grounds::groundOf(int32_t zone)
{
    const _TABLE_ZONE* const row = service_.tables.mTableZone.Find(zone);
    if (!row) return nullptr;
    const auto [entry, isNew] = grounds_.try_emplace(row->szScene);
    // A null result stays in the map too, so the scene is not tried again.
    if (isNew) entry->second = Ground::ofScene(row->szScene);
    return entry->second.get();
}

Grounds::Way Grounds::wayOf(int32_t zone)
{
    const _TABLE_ZONE* const row = service_.options.usesNavmesh ? service_.tables.mTableZone.Find(zone) : nullptr;
    if (!row) return {};
    const auto [entry, isNew] = ways_.try_emplace(row->szScene);
    if (isNew) entry->second = std::async(std::launch::async, &TerrainBuilder::navigationOf, row->szScene);
    return entry->second;
}

std::shared_ptr<Navigation::Built> Grounds::navigationOf(int32_t zone)
{
    const Way way = wayOf(zone);
    const std::chrono::seconds timeout(Time::isSimulated() ? 60 : 0); // simulated time can wait
    // wait_for() needs a valid future, so valid() comes first. A timeout of 0 only polls.
    const bool isThere = way.valid() && way.wait_for(timeout) == std::future_status::ready;
    return isThere ? way.get() : nullptr;
}

std::shared_ptr<Navigation::Built> Grounds::awaitNavigationOf(int32_t zone)
{
    const Way way = wayOf(zone);
    return way.valid() ? way.get() : nullptr;
}

void Grounds::update()
{
    if (std::exchange(isPrepared_, true)) return;
    for (const _TABLE_ZONE* field :
         service_.tables.Query("dwZoneType = {0}", service_.tables.mTableZone, +eZONETYPE::ZONETYPE_FIELD))
        wayOf(field->dwID);
}
} // namespace server
