/*
 * Computes the shape and colour of a zone's ground from its Landscape description. The constructor
 * limits the values, turns rivers and roads into dense curves and stores the distance to them in
 * grids; the query methods then combine these grids with noise and do not change the object.
 * height() starts from rolling(), then applies roads, the rim and rivers in this order, so that
 * later steps override earlier ones. The noise depends only on position and seed, so the same
 * description gives the same ground each time.
 */
#include "engine/Landscape.h"

#include "engine/ContentLimits.h"
#include "engine/Log.h"

namespace
{
constexpr float beyond = Ground::beyond;

// ---- Limits for untrusted scene files

void limit(float& metres, float most) { metres = within(metres, -most, most); }
void limit(Vec2& place)
{
    limit(place.x, ContentLimits::farthest);
    limit(place.y, ContentLimits::farthest);
}

Landscape limited(Landscape land)
{
    land.size = within(land.size, 1, ContentLimits::widestZone);
    land.seed %= 1'000'000; // avoids an overflow when it is multiplied
    for (float* metres : {&land.water, &land.hills.height, &land.rim.height}) limit(*metres, ContentLimits::highest);
    // The minimum keeps divisors away from zero: rolling() divides by the width of the hills, and
    // rise() passes the width of the rim to between() as a range.
    for (float* width : {&land.hills.width, &land.rim.width}) *width = within(*width, 0.1f, ContentLimits::farthest);

    if (land.flats.size() > ContentLimits::mostFlats) {
        Log::warning("A zone has too many flattened areas: some are ignored.");
        land.flats.resize(ContentLimits::mostFlats);
    }
    for (auto& flat : land.flats) {
        limit(flat.at);
        limit(flat.height, ContentLimits::highest);
        // A radius of zero would leave between() an empty range in rolling().
        flat.radius = within(flat.radius, 0.1f, ContentLimits::farthest);
    }
    auto limitLine = [](auto& line) {
        line.width = within(line.width, 0, ContentLimits::widestLine);
        for (Vec2& point : line.points) limit(point);
    };
    for (auto& river : land.rivers) {
        limitLine(river);
        limit(river.depth, ContentLimits::highest);
    }
    for (auto& road : land.roads) limitLine(road);
    return land;
}

/// Smoothstep from 0 at `from` to 1 at `to`.
float between(float from, float to, float value)
{
    // `from` may be greater than `to`, which gives a falling curve: between(4, 2, 3) is 0.5, and a
    // value of 2 or less gives 1. The two must differ, because their difference is the divisor.
    const float t = within((value - from) / (to - from), 0, 1);
    return t * t * (3 - 2 * t);
}

// Blends the random values at the four surrounding whole-numbered points. The smoothstep weights
// level out at the cell borders, which avoids visible creases there.
float smoothNoise(Vec2 place, int seed)
{
    // Rounds down rather than towards zero, so that negative places work too: -0.25 lies in cell
    // -1 with the fraction 0.75.
    const float left = std::floor(place.x), low = std::floor(place.y);
    const int x = static_cast<int>(left), z = static_cast<int>(low);
    const float u = between(0, 1, place.x - left), v = between(0, 1, place.y - low);
    return std::lerp(std::lerp(noiseAt(x, z, seed), noiseAt(x + 1, z, seed), u),
                     std::lerp(noiseAt(x, z + 1, seed), noiseAt(x + 1, z + 1, seed), u), v);
}

/// Fractal noise of three octaves.
float roughNoise(Vec2 place, int seed)
{
    // The weights add up to 1, so the result stays between 0 and 1 like the single octaves. Uses
    // `seed` to `seed` + 2; callers that want unrelated noise must keep their seeds further apart.
    return smoothNoise(place, seed) * 0.6f + smoothNoise(place * 2.1f, seed + 1) * 0.28f +
           smoothNoise(place * 4.3f, seed + 2) * 0.12f;
}

/// Interpolates a smooth curve through `points`, with a point every few metres. `left`: remaining number of points that may be
/// interpolated; the function reduces it.
std::vector<Vec2> curve(const std::vector<Vec2>& points, int& left)
{
    // A single point has no direction. It is returned as it is, and later yields no segment.
    if (points.size() < 2) return points;
    std::vector<Vec2> all{points.front()};
    for (size_t i = 0; i + 1 < points.size() && left > 0; ++i) {
        const Vec2 b = points[i], c = points[i + 1];
        // `a` and `d` are the neighbours of the segment from `b` to `c` (Catmull-Rom spline). At
        // the ends of the line they are missing, and are replaced by continuing the segment
        // straight on.
        const Vec2 a = i ? points[i - 1] : b * 2 - c, d = i + 2 < points.size() ? points[i + 2] : c * 2 - b;
        // A segment of 18 m gets 4 parts of about 4.5 m. The loop condition guarantees that `left`
        // is at least 1 here, as std::clamp requires. Once `left` is used up, the rest of the line
        // is dropped.
        const int parts = std::clamp(static_cast<int>((c - b).length() / 4), 1, left);
        left -= parts;
        for (int part = 1; part <= parts; ++part) {
            const float t = static_cast<float>(part) / static_cast<float>(parts), t2 = t * t, t3 = t2 * t;
            // At t = 1 the terms cancel out to exactly `c`, so the curve passes through the given
            // points.
            all.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) *
                          0.5f);
        }
    }
    return all;
}

/// Extends a road or river straight ahead at each end that lies at the zone's border.
void goOnBeyond(std::vector<Vec2>& points, float size)
{
    auto extend = [&](Vec2 last, Vec2 before) -> std::optional<Vec2> {
        const bool atBorder = std::min({last.x, last.y, size - last.x, size - last.y}) < 1;
        const Vec2 way = last - before;
        // Two equal points at the end give no direction, and would cause a division by zero below.
        if (!atBorder || way.length() == 0) return std::nullopt;
        return last + way * (beyond * 1.5f / way.length());
    };
    if (points.size() < 2) return;
    const auto first = extend(points.front(), points[1]), last = extend(points.back(), points[points.size() - 2]);
    if (first) points.insert(points.begin(), *first);
    if (last) points.push_back(*last);
}

/// Returns the brightness of cracked ground: dark lines between irregular cells (Voronoi diagram).
float cracks(Vec2 place, int seed)
{
    constexpr float cell = 2.6f, wide = 0.14f; // metres
    const Vec2 at = place * (1 / cell);
    const int column = static_cast<int>(std::floor(at.x)), row = static_cast<int>(std::floor(at.y));
    // Greater than the distances that can occur among the nine cells, which are measured in cell
    // widths and stay below 3.
    float nearest = 9, second = 9;
    int nearestX = 0, nearestZ = 0;
    for (int x = column - 1; x <= column + 1; ++x)
        for (int z = row - 1; z <= row + 1; ++z) {
            // Each cell has one random point. The point nearest to a place may lie in an adjacent
            // cell, hence the search through 3 × 3 cells.
            const Vec2 middle{static_cast<float>(x) + noiseAt(x, z, seed),
                              static_cast<float>(z) + noiseAt(x, z, seed + 1)};
            const float distance = (at - middle).length();
            if (distance < nearest) {
                // The former nearest point becomes the second nearest.
                second = std::exchange(nearest, distance);
                nearestX = x;
                nearestZ = z;
            } else {
                second = std::min(second, distance);
            }
        }
    const float tone = 0.94f + 0.1f * noiseAt(nearestX, nearestZ, seed + 2);
    // Halfway between two points both distances are equal, so half their difference grows from 0
    // at the border of a cell. Multiplying by `cell` gives metres; the dark line fades out over
    // 0.14 m.
    return std::lerp(0.62f, tone, between(0, wide, (second - nearest) * cell / 2));
}

/// Returns the brightness of rows of stones or boards, each `length` × `width` metres. `contrast`: difference between them.
float rows(Vec2 place, float length, float width, float contrast, int seed)
{
    constexpr float joint = 0.16f; // metres
    const int row = static_cast<int>(std::floor(place.y / width));
    // Counted in pieces, with a random shift for each row so that the joints of adjacent rows do
    // not line up.
    const float along = place.x / length + noiseAt(row, 0, seed);
    const int piece = static_cast<int>(std::floor(along));
    const float inX = (along - static_cast<float>(piece)) * length, inZ = place.y - static_cast<float>(row) * width;
    const float toEdge = std::min({inX, length - inX, inZ, width - inZ});
    // Darkest at the edge, and 0.16 m further in the piece has its own tone: with a contrast of
    // 0.14, between 0.86 and 1.
    return std::lerp(0.66f, 1 - contrast * noiseAt(piece, row, seed + 1), between(0, joint, toEdge));
}

Color mix(Color a, Color b, float t) { return lerp(a, b, std::clamp(t, 0.0f, 1.0f)); }
Color darker(Color color, float by) { return {color.r * by, color.g * by, color.b * by, color.a}; }
} // namespace

float noiseAt(int x, int z, int seed)
{
    // Calculates with unsigned numbers, where negative coordinates and overflows wrap around in a
    // defined way.
    auto number = static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(z) * 0x85EBCA77u ^
                  static_cast<uint32_t>(seed) * 0xC2B2AE3Du;
    number = (number ^ number >> 15) * 0x2C1B3C6Du;
    number = (number ^ number >> 12) * 0x297A2D39u;
    // Keeps the upper 24 bits, which a float represents exactly, and divides them by 2^24. The
    // result is at least 0 and always less than 1.
    return static_cast<float>((number ^ number >> 15) >> 8) / 16777216.0f;
}

float Ground::Grid::at(Vec2 place) const
{
    // Without lines the grid is empty, and they count as far away.
    if (values.empty()) return 1000;
    // Stays just below the last index, because the next column and row are read too: with a count
    // of 5, the maximum is 3.999, which reads columns 3 and 4. Places outside the grid get the
    // value at its edge.
    auto clamped = [&](float value) { return within((value - from) / step, 0, static_cast<float>(count) - 1.001f); };
    const float x = clamped(place.x), z = clamped(place.y);
    const auto left = static_cast<size_t>(x), low = static_cast<size_t>(z), width = static_cast<size_t>(count);
    const float u = x - static_cast<float>(left), v = z - static_cast<float>(low);
    const float* const corner = &values[low * width + left];
    return std::lerp(std::lerp(corner[0], corner[1], u), std::lerp(corner[width], corner[width + 1], u), v);
}

void Ground::measure(Grid& distances, Grid* heights, const std::vector<Line>& lines) const
{
    // Leaves the grids empty, which Grid::at() handles.
    if (lines.empty()) return;
    constexpr float reach = 32; // metres: beyond this distance, a line does not affect the ground
    distances.from = -beyond;
    distances.count = static_cast<int>((landscape_.size + 2 * beyond) / Grid::step) + 1;
    distances.values.assign(static_cast<size_t>(distances.count * distances.count), reach);
    // Copies the layout. The copied values are no heights, but they are replaced wherever a line
    // is closer than `reach`.
    if (heights) *heights = distances;
    // Clamped, because goOnBeyond() extends lines past the edge of the grid.
    auto at = [&](float place) {
        return std::clamp(static_cast<int>((place + beyond) / Grid::step), 0, distances.count - 1);
    };
    for (const Line& line : lines)
        for (size_t i = 0; i + 1 < line.points.size(); ++i) {
            const Vec2 from = line.points[i], to = line.points[i + 1], way = to - from;
            // `length` is squared, as the projection below needs it. Its minimum avoids a division
            // by zero if both points coincide. Cells further away than `around` could not get
            // below `reach`, so they are not visited.
            const float length = std::max(way.x * way.x + way.y * way.y, 0.01f), around = reach + line.width / 2;
            const int firstX = at(std::min(from.x, to.x) - around), lastX = at(std::max(from.x, to.x) + around),
                      firstZ = at(std::min(from.y, to.y) - around), lastZ = at(std::max(from.y, to.y) + around);
            for (int z = firstZ; z <= lastZ; ++z)
                for (int x = firstX; x <= lastX; ++x) {
                    const Vec2 place{-beyond + static_cast<float>(x) * Grid::step,
                                     -beyond + static_cast<float>(z) * Grid::step};
                    const Vec2 off = place - from;
                    // Finds the closest point of the segment, then subtracts half the width, so
                    // the distance is negative on the line itself. From (0, 0) to (10, 0) with
                    // width 4, the place (5, 6) gives t = 50 / 100 = 0.5 and the distance 6 - 2 =
                    // 4.
                    const float t = within((off.x * way.x + off.y * way.y) / length, 0, 1);
                    const float distance = (off - way * t).length() - line.width / 2;
                    const auto cell = static_cast<size_t>(z * distances.count + x);
                    // Where lines overlap, the closest one determines both distance and height.
                    if (distance >= distances.values[cell]) continue;
                    distances.values[cell] = distance;
                    if (heights) heights->values[cell] = std::lerp(line.heights[i], line.heights[i + 1], t);
                }
        }
}

Ground::Ground(const Landscape& landscape) : landscape_(limited(landscape))
{
    std::vector<Line> rivers, roads;
    // Shared by all lines. Rivers take their points first, then roads in their order.
    int left = ContentLimits::mostLinePoints;
    for (const auto& river : landscape_.rivers) rivers.push_back({river.width, curve(river.points, left), {}});
    for (const auto& road : landscape_.roads) roads.push_back({road.width, curve(road.points, left), {}});
    // Done after curve(), so that the extensions stay straight and do not use up points.
    for (auto* const lines : {&rivers, &roads})
        for (Line& line : *lines) goOnBeyond(line.points, landscape_.size);
    // Must happen before the road heights are calculated: rolling() lowers the ground near rivers.
    measure(rivers_, nullptr, rivers);

    // Roads are level across, and climb more gently than the ground around them.
    for (Line& road : roads) {
        std::vector<float> natural;
        for (const Vec2 point : road.points) natural.push_back(rolling(point));
        for (size_t i = 0; i < natural.size(); ++i) {
            float sum = 0;
            int count = 0;
            // Averages up to two points on either side: points 3 to 7 for i = 5, but only 0 to 2
            // for i = 0. Each point gets a height, as measure() reads both lists with the same
            // index.
            for (size_t near = i < 2 ? 0 : i - 2; near < std::min(i + 3, natural.size()); ++near, ++count)
                sum += natural[near];
            road.heights.push_back(sum / static_cast<float>(count));
        }
    }
    measure(roads_, &roadHeights_, roads);
}

std::shared_ptr<const Ground> Ground::ofScene(const std::string& name)
{
    const auto file = Assets::file("scenes/" + name + ".json");
    // Null means that the scene has no file or no terrain. Unusable terrain values throw a
    // JsonError instead.
    if (!file) return nullptr;
    const Json scene = readLayout(*file);
    const Json& terrain = scene["components"]["Terrain"];
    return terrain.isNull() ? nullptr : std::make_shared<const Ground>(fromJson<Landscape>(terrain));
}

float Ground::patches(Vec2 place, float width, int kind) const
{
    // The offset separates these seeds from those of rolling(), which start at 0 in the same block
    // of 100, and those of pattern(), which start at 90.
    return roughNoise(place * (1 / width), landscape_.seed * 100 + 50 + kind);
}

float Ground::toFlat(Vec2 place) const
{
    // Also the result without flats. Inside a flat the distance is negative.
    float nearest = 1000;
    for (const auto& flat : landscape_.flats) nearest = std::min(nearest, (place - flat.at).length() - flat.radius);
    return nearest;
}

Vec2 Ground::wallFoot(Vec2 place) const
{
    constexpr float step = 0.5f;
    // The differences span 1 m, so this vector is the slope of the distance and points away from
    // the floor.
    const Vec2 away{toFloor(place + Vec2{step, 0}) - toFloor(place - Vec2{step, 0}),
                    toFloor(place + Vec2{0, step}) - toFloor(place - Vec2{0, step})};
    const float length = away.length(), distance = toFloor(place);
    // Goes back against the slope by the whole distance: with a distance of 3 and the slope (1,
    // 0), 3 m towards smaller x. This is one straight step, hence an estimate at bends. Places on
    // the floor, or without a slope, stay as they are.
    return length > 0 && distance > 0 ? place - away * (distance / length) : place;
}

/// Returns the height of the ground before roads, riverbeds and the zone's rim change it.
float Ground::rolling(Vec2 place) const
{
    const Landscape& land = landscape_;
    float height = 0.3f + land.hills.height * roughNoise(place * (1 / land.hills.width), land.seed * 100);
    const float river = toRiver(place);
    // The ground approaches 0.25 m towards the river and is level from 3 m on. The limit of 26 m
    // lies below the 32 m at which the grid stops measuring.
    if (river < 26) height = std::lerp(0.25f, height, between(3, 26, river));
    for (const auto& flat : land.flats) {
        const float distance = (place - flat.at).length();
        // With a radius of 10 m, the ground is level up to 10 m and natural again from 17 m. Where
        // flats overlap, the later one in the list prevails.
        if (distance < flat.radius * 1.7f)
            height = std::lerp(flat.height, height, between(flat.radius, flat.radius * 1.7f, distance));
    }
    return height;
}

/// Returns the height of the zone's rim (the hills around it) at a place, as a share of the rim's full height. Indoors, the rim
/// is the rock around flats and roads.
float Ground::rise(Vec2 place) const
{
    const Landscape& land = landscape_;
    if (land.rim.height <= 0) return 0;
    // Makes the border irregular: by up to 1.25 m either way indoors, otherwise by up to a quarter
    // of the rim's width.
    const float edge = (patches(place, 14, 1) - 0.5f) * (land.indoors ? 2.5f : land.rim.width * 0.5f);
    if (land.indoors) return between(0.4f, 2, std::min(toRoad(place), toFlat(place)) + edge);

    // Rounds the corners of the valley.
    const float half = land.size / 2, corner = half * 0.45f;
    // For a size of 200, `corner` is 45. Near the middle of a side, at (190, 100), `out` is (35,
    // 0) and 10 m remain to the border. At the corner (200, 200) it is (45, 45), about 64 m long,
    // which is already 19 m outside.
    const Vec2 out{std::max(std::abs(place.x - half) - half + corner, 0.0f),
                   std::max(std::abs(place.y - half) - half + corner, 0.0f)};
    const float inside = corner - out.length() + edge; // metres to the border
    // Leaves a gap in the rim where a road or river passes through.
    const float gap = between(3, 15, toRoad(place) + edge * 0.4f) * between(5, 20, toRiver(place) + edge * 0.4f);
    // The rim begins at its width from the border, and reaches full height at 45 % of it.
    return gap * between(land.rim.width, land.rim.width * 0.45f, inside);
}

float Ground::height(Vec2 place) const
{
    const Landscape& land = landscape_;
    float height = rolling(place);
    // On the road itself only the road's height counts; the next 5 m lead over to the natural
    // ground.
    if (const float road = toRoad(place); road < 5)
        height = std::lerp(roadHeights_.at(place), height, between(0, 5, road));
    if (const float rim = rise(place); rim > 0)
        height += rim * land.rim.height * (land.indoors ? 1 : 0.55f + 0.75f * patches(place, 26, 2));
    if (const float river = toRiver(place); river < 3) { // a flat shore, then a steep drop
        float depth = 0;
        // The grid does not tell which river is near, so the deepest one determines the bed of
        // all.
        for (const auto& each : land.rivers) depth = std::max(depth, each.depth);
        // Squaring keeps the shore flat: halfway, `down` is 0.5, but only a quarter of the drop is
        // applied. The full depth needs 4 m to the bank, so a river 4 m wide reaches about 64 % of
        // the drop in its middle.
        const float down = 1 - between(-4, 3, river);
        height = std::lerp(height, -depth, down * down);
    }
    return height;
}

float Ground::pattern(Vec2 place) const
{
    const int seed = landscape_.seed * 100 + 90;
    switch (landscape_.pattern) {
    case Landscape::Pattern::Cracks: return cracks(place, seed);
    case Landscape::Pattern::Slabs: return rows(place, 2.8f, 1.7f, 0.14f, seed);
    // Swapped coordinates turn the rows by 90 degrees.
    case Landscape::Pattern::Planks: return rows({place.y, place.x}, 5.2f, 0.9f, 0.2f, seed);
    case Landscape::Pattern::Tiles: {
        constexpr float side = 2;
        const int x = static_cast<int>(std::floor(place.x / side)), z = static_cast<int>(std::floor(place.y / side));
        // For negative odd sums the remainder is -1, which also counts as true, so the pattern
        // continues across zero.
        return (x + z) % 2 ? 0.72f : 1;
    }
    default: return 1;
    }
}

float Ground::patternStrength(Vec2 place) const
{
    if (landscape_.pattern == Landscape::Pattern::None) return 0;
    // Full strength inside the flats, fading out within 0.3 m on both sides of their edge.
    if (isPaved()) return between(0.3f, -0.3f, toFlat(place));
    return landscape_.indoors ? between(4, 2, toFloor(place)) : 1; // not on top of the rock
}

Color Ground::color(Vec2 place, float height, float steepness) const
{
    const Landscape::Colors& colors = landscape_.colors;
    // `wide` chooses between large areas, while `fine` frays the borders in the steps below. Each
    // step paints over the previous ones, so their order decides what stays visible.
    const float fine = patches(place, 2.2f, 3), wide = patches(place, 28, 4);
    Color color = mix(colors.grass, colors.meadow, between(0.42f, 0.62f, wide + (fine - 0.5f) * 0.25f));

    const float aboveWater = height - landscape_.water;
    color = mix(colors.shore, color, between(0.35f, 1.1f, aboveWater + (fine - 0.5f) * 0.5f));
    // Gets darker with depth: 0.75 at 1 m below the surface, and no less than 0.55, reached at 1.8
    // m.
    if (aboveWater < 0) color = darker(color, std::max(0.55f, 1 + aboveWater * 0.25f));

    const float road = (isPaved() ? toFloor(place) : toRoad(place)) + (fine - 0.5f) * 1.6f;
    // Roads are not painted under water. The noise moves their edge by up to 0.8 m.
    if (aboveWater > 0) color = mix(colors.road, color, between(-0.35f, 0.35f, road));
    // Comes after the road, so that steep places show rock even there.
    color = mix(color, colors.rock, between(0.24f, 0.36f, steepness + (fine - 0.5f) * 0.12f));
    // Rock gets darker towards the top, down to half its brightness.
    if (landscape_.indoors) color = darker(color, 1 - 0.5f * between(1.5f, landscape_.rim.height * 0.9f, height));
    return darker(color, 0.96f + 0.08f * fine);
}
