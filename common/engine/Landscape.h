#pragma once

#include "engine/Layout.h"

/// Parameters of a zone's procedural ground, from the scene file. Lengths are in metres; positions are relative to the zone's
/// corner. See Terrain.
struct Landscape
{
    struct Hills
    {
        float height = 0, width = 30;
        FIELDS(height, width)
    };
    struct Flat // a square, a clearing, a chamber
    {
        Vec2 at;
        float radius = 10, height = 0;
        FIELDS(at, radius, height)
    };
    struct River
    {
        float width = 8, depth = 2;
        std::vector<Vec2> points;
        FIELDS(width, depth, points)
    };
    struct Road
    {
        float width = 4;
        std::vector<Vec2> points;
        FIELDS(width, points)
    };
    struct Colors
    {
        Color grass = Color::rgb(0x93A552), meadow = Color::rgb(0xB9AE5C), road = Color::rgb(0xD0A871),
              shore = Color::rgb(0xC9B284), rock = Color::rgb(0x978A86), water = Color::rgb(0x4F8A96);
        FIELDS(grass, meadow, road, shore, rock, water)
    };

    /// Pattern that is painted on the ground. Cracks cover everything; the others cover the flats, in the colour of roads.
    MEMBER_ENUM(Pattern, int32_t, None, Cracks, Slabs, Tiles, Planks)

    float size = 200;
    int seed = 1;
    float water = -100;   // height of the water surface
    bool indoors = false; // solid rock up to the height of the rim, except for flats and roads
    Hills hills;
    Hills rim; // around the zone, with gaps for roads and rivers. Indoors, a height below 0: models form the floor
    std::vector<Flat> flats;
    std::vector<River> rivers;
    std::vector<Road> roads;
    Colors colors;
    Pattern pattern = Pattern::None;

    FIELDS(size, seed, water, indoors, hills, rim, flats, rivers, roads, colors, pattern)
};

/// Returns a pseudo-random number from 0 to 1 that depends only on the arguments.
float noiseAt(int x, int z, int seed);

/// Heightmap and colours of a landscape. Can be used on any thread, and without a display.
class Ground
{
public:
    static constexpr float beyond = 120; // metres around the zone in which the ground is defined

    /// Clamps the landscape to ContentLimits.
    explicit Ground(const Landscape& landscape);
    /// Returns the ground of a scene whose root object has a Terrain; null if there is no such scene.
    static std::shared_ptr<const Ground> ofScene(const std::string& name);

    const Landscape& landscape() const { return landscape_; }
    float height(Vec2 place) const;
    /// Returns the colour of the ground. `steepness`: 0 is level, 1 is vertical.
    Color color(Vec2 place, float height, float steepness) const;

    // Distance to the nearest edge in metres; negative inside.
    float toRoad(Vec2 place) const { return roads_.at(place); }
    float toRiver(Vec2 place) const { return rivers_.at(place); }
    float toFlat(Vec2 place) const;
    /// Distance to the floor of a cave, which consists of roads and flats.
    float toFloor(Vec2 place) const { return std::min(toRoad(place), toFlat(place)); }

    /// Returns the height of a cave's rock above the floor; 0 on the floor, and outdoors.
    float rock(Vec2 place) const { return landscape_.indoors ? rise(place) * landscape_.rim.height : 0; }
    /// Returns the nearest point of the floor's edge for a place in a cave's rock.
    Vec2 wallFoot(Vec2 place) const;
    /// Whether the flats are paved with slabs, tiles or planks.
    bool isPaved() const { return landscape_.pattern > Landscape::Pattern::Cracks; }
    /// Returns the brightness of the ground's pattern, up to about 1.
    float pattern(Vec2 place) const;
    /// Returns how clearly the pattern shows at a place, from 0 to 1.
    float patternStrength(Vec2 place) const;
    /// Smooth noise from 0 to 1, with patches of this width. `kind` selects the pattern.
    float patches(Vec2 place, float width, int kind) const;

private:
    /// Values on a grid, interpolated between its points.
    struct Grid
    {
        static constexpr float step = 2;
        float from = 0;
        int count = 0;
        std::vector<float> values;
        float at(Vec2 place) const;
    };
    struct Line
    {
        float width;
        std::vector<Vec2> points;
        std::vector<float> heights;
    };
    void measure(Grid& distances, Grid* heights, const std::vector<Line>& lines) const;
    float rolling(Vec2 place) const;
    float rise(Vec2 place) const;

    Landscape landscape_;
    Grid roads_, rivers_, roadHeights_;
};
