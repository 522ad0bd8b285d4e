#pragma once

#include "engine/Layout.h"

/// What the ground of a zone is like, as the scene's file describes it: in metres from its corner. See Terrain.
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

    float size = 200;
    int seed = 1;
    float water = -100;   // as high as this it stands
    bool indoors = false; // all is rock, as high as the rim, but for flats and roads
    Hills hills;
    Hills rim; // closes the zone all around; roads and rivers cut gaps into it. Indoors, below 0: things are the floor
    std::vector<Flat> flats;
    std::vector<River> rivers;
    std::vector<Road> roads;
    Colors colors;

    FIELDS(size, seed, water, indoors, hills, rim, flats, rivers, roads, colors)
};

/// The same numbers everywhere, for a place or a counter, from 0 to 1.
float noiseAt(int x, int z, int seed);

/// The shape and the colours of a landscape. Any thread can ask it, also without a display.
class Ground
{
public:
    static constexpr float beyond = 120; // metres around the zone that are still asked for

    /// Of as much as ContentLimits allows.
    explicit Ground(const Landscape& landscape);
    /// Of a scene that has a Terrain; none when there is no such scene.
    static std::shared_ptr<const Ground> ofScene(const std::string& name);

    const Landscape& landscape() const { return landscape_; }
    float height(Vec2 place) const;
    /// `steepness` from 0, level, to 1, upright.
    Color color(Vec2 place, float height, float steepness) const;

    // How far it is to the next edge, in metres; below 0 inside.
    float toRoad(Vec2 place) const { return roads_.at(place); }
    float toRiver(Vec2 place) const { return rivers_.at(place); }
    float toFlat(Vec2 place) const;
    /// From 0 to 1 and back, in patches as large as that.
    float patches(Vec2 place, float width, int kind) const;

private:
    /// Values on a grid, and between its points.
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
