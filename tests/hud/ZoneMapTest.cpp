/*
 * Checks the stored map picture of each zone against its terrain. Points three metres apart are
 * classed as water or road from the ground data, then the pixel at the same place is tested for
 * the matching tint. A zone passes when over nine tenths of its points agree, and at least four
 * zones must have enough points to compare.
 */
#include "hud/ZoneMap.h"

#include "../server/LocalService.h"
#include "engine/Landscape.h"
#include "engine/render/Picture.h"

#include <gtest/gtest.h>

/// If this test fails after the terrain of a zone was edited, render the zone pictures again: ./play --headless --maps
TEST(ZoneMapTest, PicturesMatchTerrainOfZones)
{
    LocalService service;
    int seen = 0;
    for (const _TABLE_ZONE* zone : service.tables.Query("dwID > {0}", service.tables.mTableZone, 0)) {
        SCOPED_TRACE(zone->szScene);
        const auto picture = Assets::load<Picture>(ZoneMap::pictureOf(*zone));
        const auto ground = Ground::ofScene(zone->szScene);
        ASSERT_TRUE(picture && ground);
        // Cross-multiplied, so the proportions are compared exactly, without the rounding of a
        // division.
        EXPECT_EQ(picture->width() * zone->dwMapSize_Y, picture->height() * zone->dwMapSize_X);

        const float perMetre = static_cast<float>(picture->height()) / static_cast<float>(zone->dwMapSize_Y);
        const Landscape& land = ground->landscape();
        const bool hasWater = !land.rivers.empty() || land.water > -1;
        // Red minus blue measures tint: shading that shifts both channels equally cancels out.
        const auto tone = [](const Color& color) { return 120 * (color.r - color.b); }; // the picture is muted
        int places = 0, asShown = 0;
        for (int x = 2; x < zone->dwMapSize_X; x += 3)
            for (int z = 2; z < zone->dwMapSize_Y; z += 3) {
                const Vec2 place{static_cast<float>(x), static_cast<float>(z)};
                const bool isRiver = ground->toRiver(place) < -2, isRoad = ground->toRoad(place) < -1;
                const float depth = ground->landscape().water - ground->height(place); // roads may be flooded
                if (isRiver == isRoad || std::abs(depth) < 0.3f) continue;             // neither, a bridge, or a shore
                const bool isWater = isRiver || depth > 0;
                // Rows count down from the top while y counts up: with 2 pixels per metre and a
                // height of 512, y = 2 gives row 508.
                const auto column = static_cast<size_t>(place.x * perMetre),
                           row = static_cast<size_t>(static_cast<float>(picture->height()) - place.y * perMetre);
                const uint32_t pixel = picture->pixels()[row * static_cast<size_t>(picture->width()) + column];
                const auto red = static_cast<float>(pixel & 0xFF), blue = static_cast<float>(pixel >> 16 & 0xFF);
                ++places;
                const bool isLikeWater =
                    std::abs(red - blue - tone(land.colors.water)) < std::abs(red - blue - tone(land.colors.road));
                if (hasWater ? isWater == isLikeWater : std::max(red, blue) > 50) ++asShown; // rock is dark
            }
        if (places < 50) continue; // too little water and roads to compare
        EXPECT_GT(asShown, places * 9 / 10);
        ++seen;
    }
    // Skipped zones don't count, so the test can't pass by comparing nothing.
    EXPECT_GE(seen, 4);
}
