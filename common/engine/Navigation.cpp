/*
 * Builds a navmesh of square tiles from triangles with Recast, searches it with Detour, and moves
 * agents along the paths found. One shared `state` holds the current navmesh, the enabled
 * obstacles and the boxes where obstacles have changed. A change only queues a box and raises the
 * version; the tiles concerned are rebuilt when a query on the current navmesh next calls
 * ground(). Agents compare versions to notice that their path may be outdated, then search again.
 * Queries that are given a Built use it as it is, without applying queued changes.
 */
#include "engine/Navigation.h"

#include "engine/LayoutBuilder.h"
#include "engine/Parallel.h"
#include "engine/Physics.h"
#include "engine/Time.h"

#include <bit>
#include <cstring>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

namespace
{
COMPONENT(NavAgent)
COMPONENT(NavObstacle)

// The navmesh consists of square tiles: paths stay straight, and an obstacle rebuilds only the tiles that it touches.
constexpr float cell = 0.3f, step = 0.2f; // metres: width and height of a voxel
constexpr int squareCells = 32;
constexpr float square = cell * squareCells;
// A tile is 32 * 0.3 = 9.6 metres wide, so 128 tiles cover about 1229 metres.
constexpr int mostSquares = 128; // per side; there are no paths beyond them
constexpr int radiusCells = 1;
constexpr int border = radiusCells + 3; // cells around a tile that its construction needs
constexpr float bodyHeight = 1.7f, climb = 0.45f, steepest = 46;

struct Flat
{
    float x, z;
};

// Lets std::unique_ptr release Recast objects with Recast's own free functions, which have to
// match its allocator. The function is a template argument, so the pointer stays as small as a
// plain one.
template <class T, void (*freeIt)(T*)> struct Freer
{
    void operator()(T* object) const { freeIt(object); }
};
template <class T, void (*freeIt)(T*)> using Held_ = std::unique_ptr<T, Freer<T, freeIt>>;

/// Throws std::bad_alloc if `isDone` is false. For Recast and Detour calls that fail only when out of memory.
void require(bool isDone)
{
    if (!isDone) throw std::bad_alloc();
}

/// Whether the regions in each row of a tile fit into Recast's buffer, which holds one region per cell of the row. Recast does
/// not check this, and many floors above each other can need more.
bool hasRoomForRegions(const rcCompactHeightfield& open)
{
    constexpr int toLeft = 0;
    for (int z = border; z < open.height - border; ++z) {
        // Starts at 1 because Recast numbers regions from 1 and leaves slot 0 of the buffer
        // unused. In a field 40 cells wide, 39 regions still fit; the 40th raises the count to 41,
        // and the tile is refused.
        int regions = 1;
        for (int x = border; x < open.width - border; ++x) {
            const rcCompactCell& cell = open.cells[x + z * open.width];
            for (unsigned i = cell.index, end = i + cell.count; i < end; ++i) {
                // A span continues the region of a connected left neighbour.
                const int left = rcGetCon(open.spans[i], toLeft);
                // The first column inside the border has no left neighbour to continue, so each
                // walkable span there starts a region.
                const bool goesOn =
                    x > border && left != RC_NOT_CONNECTED &&
                    open.areas[open.cells[x - 1 + z * open.width].index + static_cast<unsigned>(left)] == open.areas[i];
                if (open.areas[i] != RC_NULL_AREA && !goesOn) ++regions;
            }
        }
        if (regions > open.width) return false;
    }
    return true;
}
} // namespace

// ---- Navmesh

class Navigation::Built
{
public:
    explicit Built(const Source& source);

    /// Rebuilds a tile with these obstacles.
    void rebuild(int x, int z, const std::vector<NavObstacle::Prism>& obstacles);
    /// Calls visit(x, z) for each tile that a change in `box` can affect.
    template <class Visit> void squaresIn(const Box& box, Visit visit) const
    {
        auto at = [](float place, int count) { return std::clamp(static_cast<int>(std::floor(place)), 0, count - 1); };
        // A tile also reads the ground in its border, so the box grows by 4 * 0.3 = 1.2 metres. If
        // low_.x is 0, a box that ends at x = 8.5 lies in tile 0, but (8.5 + 1.2) / 9.6 = 1.01
        // makes tile 1 affected too.
        constexpr float more = border * cell;
        for (int z = at((box.low.z - more - low_.z) / square, rows_);
             z <= at((box.high.z + more - low_.z) / square, rows_); ++z)
            for (int x = at((box.low.x - more - low_.x) / square, columns_);
                 x <= at((box.high.x + more - low_.x) / square, columns_); ++x)
                visit(x, z);
    }

    // Keeps a pointer to mesh_, so a Built must stay where it was constructed. Searches also write
    // to the query's node pool: two threads must not search the same Built at once.
    dtNavMeshQuery query;
    dtQueryFilter filter;

private:
    // Plain pointer to Detour's data, without a destructor: whoever receives a Tile passes the
    // data on to the mesh. Null means that the tile has no walkable ground.
    struct Tile
    {
        unsigned char* data = nullptr;
        int size = 0;
    };
    Tile build(int x, int z, const std::vector<NavObstacle::Prism>& obstacles) const;

    Vec3 low_, high_;
    float lowest_;
    int columns_ = 0, rows_ = 0, mostShapes_ = 0;
    std::vector<Vec3> points_;
    std::vector<std::vector<int>> triangles_; // for each tile, three corners per triangle
    dtNavMesh mesh_;
};

// The order matters: squaresIn() needs low_ and the grid size, and build() also reads triangles_
// and mostShapes_, so the tiles come last.
Navigation::Built::Built(const Source& source) : lowest_(source.lowest), points_(source.points)
{
    if (!points_.empty()) low_ = high_ = points_.front(); // otherwise one tile without paths
    for (const Vec3 point : points_) {
        const Box all = Box{low_, high_}.with(point);
        low_ = all.low;
        high_ = all.high;
    }
    // The cast cuts off the part of a tile at the end, and + 1 adds it again: 20 metres give 20 /
    // 9.6 = 2.08, so 3 tiles.
    auto squaresAlong = [](float length) { return static_cast<int>(within(length / square, 0, mostSquares - 1)) + 1; };
    columns_ = squaresAlong(high_.x - low_.x);
    rows_ = squaresAlong(high_.z - low_.z);
    const auto count = static_cast<size_t>(columns_ * rows_);
    triangles_.resize(count);
    for (size_t i = 0; i + 2 < source.corners.size(); i += 3) {
        const uint32_t a = source.corners[i], b = source.corners[i + 1], c = source.corners[i + 2];
        // A triangle goes into the list of each tile that its enlarged box touches, so that
        // neighbouring tiles see the same ground along their common edge.
        squaresIn(Box{points_[a], points_[a]}.with(points_[b]).with(points_[c]), [&](int x, int z) {
            // Recast uses the opposite winding order.
            for (const uint32_t corner : {a, c, b})
                triangles_[static_cast<size_t>(z * columns_ + x)].push_back(static_cast<int>(corner));
        });
    }

    dtNavMeshParams params{};
    std::memcpy(params.orig, &low_, sizeof(params.orig));
    params.tileWidth = params.tileHeight = square;
    params.maxTiles = columns_ * rows_;
    // A 32-bit polygon reference also holds a salt of at least 10 bits, which leaves 22 for tile
    // and polygon. With 128 * 128 tiles, bit_width(16383) = 14 leaves 8 bits, so 256 polygons per
    // tile; up to 4096 tiles can have 1024 each.
    params.maxPolys = mostShapes_ =
        1 << std::min(10, 22 - static_cast<int>(std::bit_width(count - 1))); // both share 22 bits
    require(dtStatusSucceed(mesh_.init(&params)));

    std::vector<Tile> tiles(count);
    // build() changes no members and each call writes only its own element, so this needs no lock.
    // Adding tiles changes the mesh, and therefore happens afterwards on one thread.
    inParallel(columns_ * rows_, [&](int i) { tiles[static_cast<size_t>(i)] = build(i % columns_, i / columns_, {}); });
    for (const Tile& tile : tiles)
        if (tile.data) mesh_.addTile(tile.data, tile.size, DT_TILE_FREE_DATA, 0, nullptr);
    require(dtStatusSucceed(query.init(&mesh_, 8192)));
}

void Navigation::Built::rebuild(int x, int z, const std::vector<NavObstacle::Prism>& obstacles)
{
    // The old tile has to go first, because Detour refuses a second one at the same place. The
    // mesh frees its data itself, due to DT_TILE_FREE_DATA. If build() then returns nothing, the
    // place stays without ground.
    if (const dtTileRef old = mesh_.getTileRefAt(x, z, 0)) mesh_.removeTile(old, nullptr, nullptr);
    const Tile tile = build(x, z, obstacles);
    if (tile.data) mesh_.addTile(tile.data, tile.size, DT_TILE_FREE_DATA, 0, nullptr);
}

Navigation::Built::Tile Navigation::Built::build(int x, int z, const std::vector<NavObstacle::Prism>& obstacles) const
{
    const std::vector<int>& corners = triangles_[static_cast<size_t>(z * columns_ + x)];
    const int triangles = static_cast<int>(corners.size() / 3);
    // Must come before points_.front(), since a source without triangles may have no points
    // either.
    if (!triangles) return {};

    const float* const points = &points_.front().x;
    const int pointCount = static_cast<int>(points_.size());
    constexpr float outside = border * cell;
    const Vec3 from = low_ + Vec3(static_cast<float>(x) * square, 0, static_cast<float>(z) * square);
    // The extra metre keeps the height field from being flat when all points have the same height.
    const Vec3 to(from.x + square, high_.y + 1, from.z + square);
    const Vec3 outerFrom = from - Vec3(outside, 0, outside), outerTo = to + Vec3(outside, 0, outside);
    constexpr int width = squareCells + 2 * border;

    rcContext context(false);
    const Held_<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    require(rcCreateHeightfield(&context, *solid, width, width, &outerFrom.x, &outerTo.x, cell, step));
    std::vector<unsigned char> areas(static_cast<size_t>(triangles));
    rcMarkWalkableTriangles(&context, steepest, points, pointCount, corners.data(), triangles, areas.data());
    // Rounded to whole voxels: 0.45 / 0.2 allows 2 steps, so climbs of 0.4 metres, and 1.7 / 0.2
    // gives 8 + 1 = 9 steps, so 1.8 metres of headroom.
    constexpr int climbSteps = static_cast<int>(climb / step), heightSteps = static_cast<int>(bodyHeight / step) + 1;
    require(rcRasterizeTriangles(&context, points, pointCount, corners.data(), areas.data(), triangles, *solid,
                                 climbSteps));
    // This filter can make spans walkable again, so the test for headroom follows it and has the
    // last word.
    rcFilterLowHangingWalkableObstacles(&context, climbSteps, *solid);
    rcFilterWalkableLowHeightSpans(&context, heightSteps, *solid);

    const Held_<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    require(rcBuildCompactHeightfield(&context, heightSteps, climbSteps, *solid, *open));
    if (lowest_ > from.y) {
        const Vec3 deep(outerTo.x, lowest_, outerTo.z);
        rcMarkBoxArea(&context, &outerFrom.x, &deep.x, RC_NULL_AREA, *open);
    }
    // The bottom height comes from the first corner alone, so a tilted obstacle still blocks an
    // upright prism.
    for (const NavObstacle::Prism& obstacle : obstacles)
        rcMarkConvexPolyArea(&context, &obstacle.corners.front().x, 4, obstacle.corners.front().y,
                             obstacle.corners.front().y + obstacle.height, RC_NULL_AREA, *open);
    // Runs after the deep ground and the obstacles are marked, so that paths keep one cell of
    // distance from them as well as from walls.
    require(rcErodeWalkableArea(&context, radiusCells, *open));
    if (!hasRoomForRegions(*open)) return {};
    require(rcBuildLayerRegions(&context, *open, border, 20));

    const Held_<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    rcBuildContours(&context, *open, 1.3f, 0, *outlines);
    const Held_<rcPolyMesh, rcFreePolyMesh> shapes(rcAllocPolyMesh());
    rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *shapes);
    // More polygons than mostShapes_ would not fit into the bits that the mesh reserves for
    // polygon numbers, so such a tile stays empty.
    if (!shapes->npolys || shapes->npolys > mostShapes_) return {};
    const Held_<rcPolyMeshDetail, rcFreePolyMeshDetail> heights(rcAllocPolyMeshDetail());
    rcBuildPolyMeshDetail(&context, *shapes, *open, cell * 6, step, *heights);
    // Detour's default filter passes over polygons without flags, so each one needs at least one.
    std::fill_n(shapes->flags, shapes->npolys, static_cast<unsigned short>(1));

    dtNavMeshCreateParams params{};
    params.verts = shapes->verts;
    params.vertCount = shapes->nverts;
    params.polys = shapes->polys;
    params.polyAreas = shapes->areas;
    params.polyFlags = shapes->flags;
    params.polyCount = shapes->npolys;
    params.nvp = shapes->nvp;
    params.detailMeshes = heights->meshes;
    params.detailVerts = heights->verts;
    params.detailVertsCount = heights->nverts;
    params.detailTris = heights->tris;
    params.detailTriCount = heights->ntris;
    params.tileX = x;
    params.tileY = z;
    std::memcpy(params.bmin, shapes->bmin, sizeof(params.bmin));
    std::memcpy(params.bmax, shapes->bmax, sizeof(params.bmax));
    params.walkableHeight = bodyHeight;
    params.walkableRadius = cell * radiusCells;
    params.walkableClimb = climb;
    params.cs = cell;
    params.ch = step;
    params.buildBvTree = true;
    Tile tile;
    // On failure, the data stays null, and the callers treat the tile as empty.
    dtCreateNavMeshData(&params, &tile.data, &tile.size);
    return tile;
}

std::shared_ptr<Navigation::Built> Navigation::build(const Source& source) { return std::make_shared<Built>(source); }

// ---- The navmesh of the current zone

namespace
{
struct State
{
    std::shared_ptr<Navigation::Built> ground;
    std::vector<NavObstacle*> obstacles;
    std::vector<Box> changed; // areas where obstacles have come or gone
    // Grows when a change is queued, before the tiles are rebuilt; the search that an agent then
    // starts triggers the rebuilding.
    uint32_t version = 1;
};
constinit State state;

/// Updates the current navmesh for changed obstacles, and returns it. Null if there is no navmesh.
Navigation::Built* ground()
{
    if (!state.ground || state.changed.empty()) return state.ground.get();
    std::vector<NavObstacle::Prism> prisms;
    for (const NavObstacle* obstacle : state.obstacles) prisms.push_back(obstacle->prism());
    // Tiles already rebuilt: the old and new boxes of a moving obstacle often share tiles, and one
    // rebuild with all prisms covers both.
    std::map<std::pair<int, int>, bool> done;
    for (const Box& box : std::exchange(state.changed, {}))
        state.ground->squaresIn(box, [&](int x, int z) {
            if (!std::exchange(done[{x, z}], true)) state.ground->rebuild(x, z, prisms);
        });
    return state.ground.get();
}

struct Spot
{
    dtPolyRef shape = 0;
    Vec3 place;
};

/// Finds the polygon nearest to `point`. `reach` is half the size of the search box.
Spot nearestIn(Navigation::Built& ground, Vec3 point, Vec3 reach)
{
    Spot spot;
    ground.query.findNearestPoly(&point.x, &reach.x, &ground.filter, &spot.shape, &spot.place.x);
    return spot;
}

/// Finds the navmesh position for `point`, which may lie beside, above or below the navmesh.
Spot spotFor(Navigation::Built& ground, Vec3 point)
{
    // The small box is tried first, as it holds fewer polygons. The second reaches 200 metres up
    // and down for points far from the ground in height, but still only 3 metres sideways.
    const Spot spot = nearestIn(ground, point, {3, 4, 3});
    return spot.shape ? spot : nearestIn(ground, point, {3, 200, 3});
}

float flatLength(Vec3 v) { return std::hypot(v.x, v.z); }
} // namespace

float WalkPath::length() const
{
    float sum = 0;
    for (size_t i = 1; i < corners.size(); ++i) sum += flatLength(corners[i] - corners[i - 1]);
    return sum;
}

void Navigation::use(std::shared_ptr<Built> built)
{
    state.ground = std::move(built);
    state.changed.clear();
    // A new navmesh knows no obstacles, so the place of each one is queued. This has to follow the
    // assignment of state.ground, because change() queues nothing without a navmesh.
    for (const NavObstacle* obstacle : state.obstacles) change(obstacle->prism().bounds());
    ++state.version;
}
bool Navigation::exists() { return state.ground != nullptr; }
const std::shared_ptr<Navigation::Built>& Navigation::current() { return state.ground; }
uint32_t Navigation::version() { return state.version; }

void Navigation::change(const Box& place)
{
    if (state.ground) state.changed.push_back(place);
    ++state.version;
}

WalkPath Navigation::path(Vec3 from, Vec3 to)
{
    Built* const built = ground();
    return built ? path(*built, from, to) : WalkPath();
}

WalkPath Navigation::path(Built& ground, Vec3 from, Vec3 to)
{
    WalkPath path;
    const Spot start = spotFor(ground, from), end = spotFor(ground, to);
    if (!start.shape || !end.shape) return path;

    std::array<dtPolyRef, 1024> shapes{};
    int count = 0;
    ground.query.findPath(start.shape, end.shape, &start.place.x, &end.place.x, &ground.filter, shapes.data(), &count,
                          static_cast<int>(shapes.size()));
    if (!count) return path;
    Vec3 last = end.place;
    const dtPolyRef lastShape = shapes.at(static_cast<size_t>(count) - 1);
    // If the search could not reach the target, the path ends in another polygon. Its point
    // closest to the target becomes the end, as the target itself lies outside the polygons found.
    if (lastShape != end.shape) ground.query.closestPointOnPoly(lastShape, &end.place.x, &last.x, nullptr);

    std::array<Vec3, 256> corners;
    int cornerCount = 0;
    ground.query.findStraightPath(&start.place.x, &last.x, shapes.data(), count, &corners.front().x, nullptr, nullptr,
                                  &cornerCount, static_cast<int>(corners.size()));
    path.corners.assign(corners.begin(), corners.begin() + cornerCount);
    // Complete refers to the navmesh position found for `to`: a target 2 metres beside the navmesh
    // can still give a complete path.
    path.status = lastShape == end.shape ? WalkPath::Complete : WalkPath::Partial;
    return path;
}

std::optional<Vec3> Navigation::nearest(Vec3 point, float within)
{
    Built* const built = ground();
    if (!built) return std::nullopt;
    const Spot spot = nearestIn(*built, point, Vec3(1, 1, 1) * within);
    // The search box has corners farther away than its sides: with 2 metres, up to 3.46. This test
    // turns the box into a sphere.
    if (!spot.shape || (spot.place - point).length() > within) return std::nullopt;
    return spot.place;
}

Vec3 Navigation::slide(Vec3 from, Vec3 to)
{
    Built* const built = ground();
    return built ? slide(*built, from, to) : to;
}

Vec3 Navigation::slide(Built& ground, Vec3 from, Vec3 to)
{
    const Spot start = spotFor(ground, from);
    if (!start.shape) return to;
    Vec3 end;
    std::array<dtPolyRef, 32> passed{};
    int count = 0;
    ground.query.moveAlongSurface(start.shape, &start.place.x, &to.x, &ground.filter, &end.x, passed.data(), &count,
                                  static_cast<int>(passed.size()));
    // moveAlongSurface() does not fit the height to the ground, so it is read from the last
    // polygon passed.
    if (count) ground.query.getPolyHeight(passed.at(static_cast<size_t>(count) - 1), &end.x, &end.y);
    return end;
}

// ---- Agents

void NavAgent::enabled()
{
    place_ = object()->worldPosition();
    version_ = Navigation::version();
}

void NavAgent::disabled() { resetPath(); }

bool NavAgent::setDestination(Vec3 place)
{
    destination_ = place;
    path_ = Navigation::path(object()->worldPosition(), place);
    version_ = Navigation::version();
    // From here on, the destination is the end of the path found, and later searches after a push
    // or a navmesh change aim at it.
    if (path_.status != WalkPath::Invalid) destination_ = path_.corners.back();
    return path_.status != WalkPath::Invalid;
}

void NavAgent::resetPath()
{
    path_ = {};
    velocity_ = {};
}

bool NavAgent::warp(Vec3 place)
{
    const auto ground = Navigation::nearest(place);
    if (!ground) return false;
    resetPath();
    put(*ground);
    return true;
}

/// Moves the object to `place`. Takes the height from the colliders there, which are more precise than the navmesh.
void NavAgent::put(Vec3 place)
{
    // Looks from 0.7 metres above `place` to 0.9 below, on layer 0 only. Without a hit, the height
    // of the navmesh remains.
    if (const auto ground = Physics::ray({place + Vec3(0, 0.7f, 0), {0, -1, 0}}, 1.6f, 1)) place.y = ground->point.y;
    object()->setWorldPosition(place);
    // Read back from the object, because stayOnGround() compares positions exactly and must not
    // take a rounding difference for a move by other code.
    place_ = object()->worldPosition();
}

void NavAgent::stayOnGround()
{
    constexpr float farthestStep = 3;
    const Vec3 now = object()->worldPosition();
    if (now == place_ || !Navigation::exists()) return;
    // A shorter move slides along the navmesh from the last position. From 3 metres on, it counts
    // as a teleport, and the object stays where it was put.
    if ((now - place_).length() < farthestStep) put(Navigation::slide(place_, now));
    place_ = object()->worldPosition();
    if (hasPath()) setDestination(destination_);
}

void NavAgent::turnTo(Vec3 direction, float seconds)
{
    const float now = object()->worldRotation().toEuler().y, wanted = Quat::looking(direction).toEuler().y;
    const float most = angularSpeed * seconds;
    // The remainder picks the shorter way round: from 350 to 10 degrees, -340 becomes 20. At 500
    // degrees per second, a step of 0.02 seconds then turns by 10 of them.
    const float by = std::clamp(std::remainder(wanted - now, 360.0f), -most, most);
    object()->setWorldRotation(Quat::about({0, 1, 0}, now + by));
}

void NavAgent::updated()
{
    stayOnGround();
    if (hasPath() && version_ != Navigation::version()) setDestination(destination_);
    if (!hasPath() || isStopped) {
        velocity_ = {};
        return;
    }
    const float seconds = Time::step();
    const float fast = std::min(speed, velocity_.length() + acceleration * seconds);
    Vec3 place = place_, direction;
    float left = fast * seconds;
    // One step can pass several corners: each corner reached is removed and its distance taken
    // from `left`. Only horizontal distance counts, so slopes do not slow the agent.
    while (hasPath() && left > 0) {
        const Vec3 next = path_.corners[1], way(next.x - place.x, 0, next.z - place.z);
        const float length = flatLength(way);
        if (length > left) {
            direction = way * (1 / length);
            place = lerp(place, next, left / length);
        } else {
            if (length > 0) direction = way * (1 / length);
            place = next;
            path_.corners.erase(path_.corners.begin());
        }
        left -= length;
    }
    // The first corner is the agent's own position, which keeps remainingDistance() correct. The
    // loop leaves at least one corner, so front() exists.
    path_.corners.front() = place;
    velocity_ = hasPath() ? direction * fast : Vec3();
    put(place);
    if (direction != Vec3()) turnTo(direction, seconds);
}

void NavAgent::afterUpdated() { stayOnGround(); }

// ---- Obstacles

NavObstacle::Prism NavObstacle::prism() const
{
    // Slightly enlarged, to fill at least one cell everywhere.
    Prism prism;
    const Vec3 half = size * 0.5f;
    const Vec3 scale = object()->worldScale();
    // toWorld() applies the scale, so the margin is divided by it: at scale 2, 0.1 becomes 0.2
    // metres again. The lower limit prevents a division by zero.
    auto wider = [](float half, float scale) { return half + 0.2f / std::max(std::abs(scale), 0.01f); };
    const float x = wider(half.x, scale.x), z = wider(half.z, scale.z);
    // The corners go around the rectangle in order, as Recast expects of a polygon.
    const std::array<Vec3, 4> corners{Vec3(-x, -half.y, -z), {-x, -half.y, z}, {x, -half.y, z}, {x, -half.y, -z}};
    for (size_t i = 0; i < corners.size(); ++i) prism.corners.at(i) = object()->toWorld(center + corners.at(i));
    prism.height = size.y * std::abs(scale.y);
    return prism;
}

Box NavObstacle::Prism::bounds() const
{
    Box box{corners[0], corners[0] + Vec3(0, height, 0)};
    for (const Vec3 corner : corners) box = box.with(corner);
    return box;
}

void NavObstacle::enabled()
{
    state.obstacles.push_back(this);
    // Remembers the area last reported, because it must be rebuilt once the obstacle has moved
    // away or is disabled.
    covers_ = prism().bounds();
    Navigation::change(covers_);
}

void NavObstacle::disabled()
{
    std::erase(state.obstacles, this);
    Navigation::change(covers_);
}

void NavObstacle::afterUpdated()
{
    const Box now = prism().bounds();
    if (now.low == covers_.low && now.high == covers_.high) return;
    // Both areas are needed: the old one becomes walkable again, and the new one is blocked.
    Navigation::change(covers_);
    Navigation::change(now);
    covers_ = now;
}
