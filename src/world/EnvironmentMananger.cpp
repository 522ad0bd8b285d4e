/*
 * Blends the fog of the zone towards the settings of the region under the player's character.
 * LoadMapInfo() must run first for a zone: it loads the region image, or leaves it null, and then
 * ProcessFog() does nothing. ProcessFog() acts on a change of region, and hands the blend to a
 * task that runs once per frame.
 */
#include "world/EnvironmentMananger.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "engine/Light.h"
#include "engine/render/Picture.h"
#include "engine/Time.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

void EnvironmentMananger::LoadMapInfo(int32_t zoneid)
{
    changing_.stop(); // stops the fog change of the last zone
    texMapInfo = nullptr;
    // Makes the first region of the new zone count as a change, even if it has the same number as
    // the last one.
    region_ = 0;
    const auto tables = TableManager::instance();
    const _TABLE_ZONE* const zone = tables->mTableZone.Find(zoneid);
    if (!zone || tables->Query("dwZoneNumber = {0}", tables->mTableEnvironment, zoneid).empty()) return;
    const std::string path = StringMng::Format("Images/{0}.png", "MapInfo_" + zone->szScene);
    texMapInfo = ResourceManager::instance()->Load<Picture>(path);
}

/// Returns the region at a position; 0 outside the map image. The bottom row of the image is at z = 0.
uint8_t EnvironmentMananger::RegionAt(const Vec3& place) const
{
    const int x = static_cast<int>(place.x), y = static_cast<int>(place.z);
    if (x < 0 || x >= texMapInfo->width() || y < 0 || y >= texMapInfo->height()) return 0;
    // The first row of pixels is the top of the image. With a height of 100, z = 0 reads row 99
    // and z = 99 reads row 0.
    const int row = texMapInfo->height() - 1 - y;
    return static_cast<uint8_t>(texMapInfo->pixels()[static_cast<size_t>(row * texMapInfo->width() + x)]);
}

void EnvironmentMananger::ProcessFog(bool isStart)
{
    const auto own = EntityMgr::instance()->_MyChar;
    const auto game = GameData::Inst();
    if (!texMapInfo || !own || !own->entityGO) return;
    if (game->isMyCharZoneEntering && !isStart) return; // the character is still being moved to its start position
    const uint8_t region = RegionAt(own->entityGO->worldPosition());
    if (region == 0 || region == region_) return;
    // Stored before the query, so a region without a row is not looked up again while the
    // character stays there.
    region_ = region;
    const auto tables = TableManager::instance();
    const auto rows =
        tables->Query("dwZoneNumber = {0} and dwMapInfoR = {1}", tables->mTableEnvironment, game->curZoneID, region);
    if (rows.empty()) return;

    const _TABLE_ENVIRONMENT& row = *rows.front();
    const Atmosphere& air = Atmosphere::current();
    auto part = [](int32_t value) { return static_cast<float>(value) / 255; };
    // Starts from the fog as it is now, so a change that interrupts another one continues without
    // a jump.
    src = {air.fog, air.fogStart, air.fogEnd};
    dest = {{part(row.dwFogColorR), part(row.dwFogColorG), part(row.dwFogColorB), part(row.dwFogColorA)},
            row.fFogStart,
            row.fFogEnd};
    changing_.stop();
    constexpr float atOnce = 0.01f;
    changing_ = startTask(ChangeFog(isStart ? atOnce : row.fLerpTime));
}

Task EnvironmentMananger::ChangeFog(float duration)
{
    for (float elapsed = 0, t = 0; t < 1;) {
        elapsed += Time::step();
        // Ends at exactly 1, also for a duration of 0. With a duration of 2 s, t is 0.25 after 0.5
        // s.
        t = elapsed < duration ? elapsed / duration : 1;
        Atmosphere& air = Atmosphere::current();
        air.hasFog = true;
        air.fog = lerp(src.color, dest.color, t);
        air.fogStart = lerp(src.start, dest.start, t);
        air.fogEnd = lerp(src.end, dest.end, t);
        co_await NextFrame();
    }
}
