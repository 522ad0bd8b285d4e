/*
 * Turns a terrain plan into drawn meshes, colliders, navigation data and ground textures. The
 * constructor settles where everything stands: planned things first, then scattered ones in the
 * room that is left, then the lamps among them. build() makes the ground tiles, merges the objects
 * and derives the collision and navigation geometry; buildNavigation() runs a part of these steps
 * for the navmesh alone. makeGround() has to run before addSolids(), which reads its solid meshes,
 * and before paint(), which draws one picture for each tile it recorded.
 */
#include "engine/TerrainBuilder.h"

#include "engine/ContentLimits.h"
#include "engine/Log.h"
#include "engine/ModelFile.h"
#include "engine/Parallel.h"

namespace
{
constexpr float joinedWithin = 20; // metres: objects in one square are merged into one mesh
constexpr int hidingLayer = 12;    // objects that can hide a character, and then fade

// Packs a direction of length 1 into signed bytes: 1 becomes 127 and -1 becomes -127. Nothing is
// clamped, so a longer vector must be normalized first. The fourth byte is no part of the
// direction; it carries the glow.
std::array<int8_t, 4> toNormal(Vec3 direction, int8_t shines = 0)
{
    auto byte = [](float part) { return static_cast<int8_t>(std::lround(part * 127)); };
    return {byte(direction.x), byte(direction.y), byte(direction.z), shines};
}
std::array<uint8_t, 4> toColor(const Color& color)
{
    // Without the clamp a bright part would wrap: 1.2 * 255 = 306 would end up as 50 in the byte.
    auto byte = [](float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}
uint32_t toPixel(const Color& color)
{
    const auto [r, g, b, a] = toColor(color);
    // Red is in the lowest byte: opaque red becomes 0xFF0000FF.
    return static_cast<uint32_t>(r | g << 8 | b << 16 | a << 24);
}

/// Returns the normal on the side from which the corners are counter-clockwise.
Vec3 normalOf(Vec3 a, Vec3 b, Vec3 c) { return cross(c - a, b - a).normalized(); }

/// Transform of a placed object. Call it with a point; for a direction, use `turn * direction`.
struct Standing
{
    Quat turn;
    float scale;
    Vec3 position;
    Standing(const TerrainPlan::Thing& thing, Vec3 position)
        : turn(Quat::about({0, 1, 0}, thing.turn)), scale(thing.scale), position(position)
    {
    }
    // Scales first, then turns about the vertical axis, then moves. With scale 2 and no turn, the
    // point (1, 0, 0) lands 2 metres along x from the position.
    Vec3 operator()(Vec3 point) const { return position + turn * (point * scale); }
};
} // namespace

/// A tile of the ground, with its own texture.
struct TerrainBuilder::Piece
{
    static constexpr float around = 1; // metres that the texture covers beyond the tile
    float x, z, size;
    int pixels;
    Vec2 uv(Vec3 place) const
    {
        // The tile's edges are at the centres of the outer pixels.
        auto part = [&](float from, float value) {
            // For a tile of 40 metres with 258 pixels, the tile's lower edge is at pixel 1 / 42 *
            // 257 = 6.12, and the result is 6.62 / 258 = 0.026. paint() spaces its pixels by the
            // same formula; change both together, or the texture shifts against the ground.
            const float pixel = (value - from + around) / (size + 2 * around) * static_cast<float>(pixels - 1);
            return (pixel + 0.5f) / static_cast<float>(pixels);
        };
        return {part(x, place.x), part(z, place.z)};
    }
};

// ---- Placement

TerrainBuilder::Models TerrainBuilder::modelsOf(const std::string& path, const ModelFile* file,
                                                const std::vector<TerrainPlan::Thing>& things,
                                                const std::vector<TerrainPlan::Scatter>& scatter)
{
    Models models;
    auto find = [&](const std::string& name) -> Held<Mesh> {
        // Without a file, each name gets the substitute box below.
        if (!file) return nullptr;
        const auto found = file->meshes.find(name);
        return found == file->meshes.end() ? nullptr : found->second;
    };
    auto add = [&](const std::string& name) {
        if (models.contains(name)) return;
        TerrainModel& model = models[name];
        // The ".solid" and ".hides" meshes are optional and stay null if the file lacks them. Only
        // the first one is needed, because the rest of the class uses `mesh` without asking for
        // null.
        model = {find(name), find(name + ".solid"), find(name + ".hides")};
        if (!model.mesh) {
            Log::error("There is no model \"" + name + "\" in " + path + ".");
            model.mesh = boxMesh({1, 2, 1}, Color::rgb(0x8C8278));
        }
        model.mesh->bounds(); // caches the bounds
    };
    for (const TerrainPlan::Thing& thing : things) add(thing.model);
    for (const TerrainPlan::Scatter& each : scatter)
        for (const std::string& name : each.models) add(name);
    return models;
}

TerrainBuilder::TerrainBuilder(const Landscape& landscape, const std::vector<TerrainPlan::Thing>& things,
                               const std::vector<TerrainPlan::Scatter>& scatter, Models models)
    : models_(std::move(models)), ground_(landscape)
{
    for (const TerrainPlan::Thing& thing : things) {
        const auto model = models_.find(thing.model);
        if (model == models_.end()) continue;
        const float end = ground_.landscape().size + Ground::beyond;
        // One comparison of the smaller and one of the larger coordinate cover both axes: the
        // ground reaches from -beyond to size + beyond.
        if (std::min(thing.at.x, thing.at.y) < -Ground::beyond || std::max(thing.at.x, thing.at.y) > end) {
            Log::error("There is no ground below the \"" + thing.model + "\".");
            continue;
        }
        // A height in the plan is taken as it is, as for a bridge; otherwise the object stands on
        // the ground.
        const float height = thing.height.value_or(ground_.height(thing.at));
        place({thing, &model->second, {thing.at.x, height, thing.at.y}});
    }
    // Comes after the planned things, because it reads placed_ to keep its distance from them.
    scatterThings(scatter);
    if (corners_ > ContentLimits::mostCorners) Log::warning("A zone has too many objects: some are ignored.");
    for (auto& [thing, model, position, step] : placed_) {
        // A model of 1 metre at scale 2 is 2 metres high and gets the hiding layer, unless the
        // plan chose a layer or a height. This must happen before joinThings(), which keeps
        // objects with a layer out of the merged meshes so that they can fade alone.
        const bool isHigh = model->mesh->bounds().size().y * thing.scale > 1.9f;
        if (isHigh && !thing.layer && !thing.height && step < 0) thing.layer = hidingLayer; // not for bridges
    }
    findLamps();
}

TerrainBuilder::~TerrainBuilder() = default;

/// Adds an object, scaled down if larger than ContentLimits::largestThing. Ignores it if there are too many triangles.
void TerrainBuilder::place(Placed placed)
{
    const Mesh& mesh = *placed.model->mesh;
    // Counts before it decides. Once the limit is passed, later objects are refused too, however
    // small, and the constructor sees from the same counter that it has to warn.
    corners_ += mesh.corners.size();
    if (corners_ > ContentLimits::mostCorners) return;
    const Vec3 size = mesh.bounds().size();
    // The largest scale at which the longest side still fits: a model 4 metres long may grow to a
    // quarter of largestThing. The 0.01 prevents a division by zero for a mesh without extent.
    const float most = ContentLimits::largestThing / std::max({size.x, size.y, size.z, 0.01f});
    // Wraps the layer into the range from 0 to layers - 1, which requires the number of layers to
    // be a power of two.
    placed.thing.layer &= GameObject::layers - 1;
    // A negative scale, which mirrors the object, is allowed up to the same size.
    placed.thing.scale = within(placed.thing.scale, -most, most);
    placed.position.y = within(placed.position.y, -ContentLimits::highest, ContentLimits::highest);
    placed_.push_back(std::move(placed));
}

void TerrainBuilder::scatterThings(const std::vector<TerrainPlan::Scatter>& scatter)
{
    const Landscape& land = ground_.landscape();
    // Occupied areas, by grid squares.
    constexpr float square = 8;
    std::map<std::pair<int, int>, std::vector<std::pair<Vec2, float>>> taken;
    auto squareOf = [](Vec2 place) {
        // Rounds down instead of cutting off the fraction, because -0.5 and 0.5 would otherwise
        // share square 0 and make it twice as wide.
        return std::pair(static_cast<int>(std::floor(place.x / square)),
                         static_cast<int>(std::floor(place.y / square)));
    };
    auto take = [&](Vec2 place, float radius) { taken[squareOf(place)].emplace_back(place, radius); };
    auto isFree = [&](Vec2 place, float radius) {
        const auto [x, z] = squareOf(place);
        // A centre two squares away is more than 8 metres off. The nine squares around the place
        // therefore reveal an overlap as long as the two radii add up to 8 or less.
        for (int nearX = x - 1; nearX <= x + 1; ++nearX)
            for (int nearZ = z - 1; nearZ <= z + 1; ++nearZ)
                if (const auto found = taken.find({nearX, nearZ}); found != taken.end())
                    for (const auto& [other, reach] : found->second)
                        if ((place - other).length() < radius + reach) return false;
        return true;
    };
    for (const Placed& placed : placed_) {
        const Vec3 size = placed.model->mesh->bounds().size();
        // Half the wider horizontal side plus half a metre: a model of 6 by 2 metres takes a
        // radius of 3.5. The cap keeps a huge object from blocking more than a radius of one
        // square.
        take(placed.thing.at, std::min(std::max(size.x, size.z) * placed.thing.scale / 2 + 0.5f, square));
    }

    int left = ContentLimits::mostScattered;
    for (size_t kind = 0; kind < scatter.size(); ++kind) {
        const TerrainPlan::Scatter& each = scatter[kind];
        // Turns a negative count into 0 and limits the sum over the kinds. The budget shrinks by
        // the number asked for, even if fewer find room.
        const int count = std::clamp(each.count, 0, left);
        left -= count;
        std::vector<const TerrainModel*> models;
        for (const std::string& name : each.models)
            if (const auto found = models_.find(name); found != models_.end()) models.push_back(&found->second);
        if (models.empty()) continue;

        // Gives each kind its own numbers: seed 3 and kind 2 make 3020. From kind 100 on, the
        // values would run into those of the next landscape seed.
        const int seed = land.seed * 1000 + static_cast<int>(kind) * 10;
        int made = 0;
        // Up to 12 attempts per object, so 50 objects try at most 600 places. The limit ends the
        // loop where little or no ground is suitable.
        for (int attempt = 0; made < count && attempt < count * 12; ++attempt) {
            // The numbers depend on the attempt and on `which`, not on earlier calls. An attempt
            // that is rejected halfway therefore does not change the ones after it. A new property
            // needs an unused `which`, or it will follow another one.
            auto random = [&](int which) { return noiseAt(attempt, which, seed); };
            const Vec2 place{random(0) * land.size, random(1) * land.size};
            if (each.patches > 0 && ground_.patches(place, each.patches, 20) < 0.5f) continue;
            // The distance to roads grows with the spacing: objects 4 metres apart need 0.7 + 1.2
            // = 1.9.
            if (ground_.toRoad(place) < 0.7f + each.apart * 0.3f || ground_.toRiver(place) < 0.5f) continue;
            // In chambers, objects are scattered only along the walls.
            if (each.step < 0 && ground_.toFlat(place) < (land.indoors ? -4 : 0)) continue;
            // Height is measured from the water, but from -1 if the water lies deeper. With water
            // at -50, ground at 2 counts as 3 above it, not 52.
            const float height = ground_.height(place), over = height - std::max(land.water, -1.0f);
            if (over < each.above || over > each.below) continue;
            // Takes the larger rise over one metre along x and z. The limit of 0.9 is a slope of
            // about 42 degrees.
            const float slope = std::max(std::abs(ground_.height(place + Vec2{1, 0}) - height),
                                         std::abs(ground_.height(place + Vec2{0, 1}) - height));
            if (slope > 0.9f || !isFree(place, each.apart / 2)) continue;

            take(place, each.apart / 2);
            TerrainPlan::Thing thing;
            // One index serves `models` and each.models, which requires every name of the kind to
            // be in models_, as modelsOf() ensures. The noise has to stay below 1: with three
            // models, 0.99 gives index 2.
            const size_t model = static_cast<size_t>(random(2) * static_cast<float>(models.size()));
            thing.model = each.models[model];
            thing.at = place;
            thing.turn = random(3) * 360;
            // The same number is squared, so sizes near scale.x are more frequent: 0.5 goes a
            // quarter of the way, which is 1.5 for a range from 1 to 3.
            thing.scale = std::lerp(each.scale.x, each.scale.y, random(4) * random(4));
            thing.layer = each.layer;
            this->place({thing, models[model], {place.x, height, place.y}, each.step});
            // Counts even if place() ignores the object for its triangles, so the loop does not go
            // on trying once that limit is reached.
            ++made;
        }
    }
}

/// Finds lamps: triangles with a glow.
void TerrainBuilder::findLamps()
{
    for (const Placed& placed : placed_) {
        const Mesh& mesh = *placed.model->mesh;
        const Standing standing(placed.thing, placed.position);
        std::map<std::pair<int, int>, bool> lit; // one lamp per square metre
        // Looks at the first corner of each triangle, whose fourth normal byte holds the glow.
        for (size_t i = 0; i < mesh.corners.size(); i += 3) {
            const MeshVertex& vertex = mesh.vertices[mesh.corners[i]];
            if (vertex.normal[3] < 40) continue;
            const Vec3 normal(vertex.normal[0], 0, vertex.normal[2]);
            // Moves the lamp sideways out of its surface, so that it lights the ground in front.
            // The normal is in bytes of up to 127, hence the division: a full 127 gives 0.6
            // metres, times the object's scale.
            const Vec3 place = standing(vertex.position + normal * (0.6f / 127));
            // Marks the square metre and asks for its former mark in one step. The marks belong to
            // one object, so two objects side by side can both have a lamp there.
            if (std::exchange(lit[{static_cast<int>(place.x), static_cast<int>(place.z)}], true)) continue;
            const auto [r, g, b, a] = vertex.color;
            lamps_.push_back({place, {r / 255.0f, g / 255.0f, b / 255.0f, 1}});
        }
    }
}

void TerrainBuilder::joinThings(TerrainParts& parts) const
{
    // The step is part of the key because a merged mesh is handed on with a single step. Grass and
    // solid objects in one square thus stay in separate meshes.
    std::map<std::tuple<int, int, int>, Held<Mesh>> squares;
    std::map<const Mesh*, std::shared_ptr<const MeshCollider::Solid>> solids;
    for (size_t number = 0; number < placed_.size(); ++number) {
        const auto& [thing, model, position, step] = placed_[number];
        // Objects with a layer or a name are passed on singly, with their own position. The
        // collider is built in the model's own space, without scale or turn, so objects with the
        // same mesh can share it.
        if (thing.layer || !thing.name.empty()) {
            auto& solid = solids[model->mesh.get()];
            if (!solid) solid = MeshCollider::build(model->hides ? model->hides : model->mesh);
            parts.alone.push_back({&thing, *model, solid, position});
            continue;
        }
        auto& mesh =
            squares[{step, static_cast<int>(position.x / joinedWithin), static_cast<int>(position.z / joinedWithin)}];
        if (!mesh) mesh = std::make_shared<Mesh>();
        const Standing standing(thing, position);
        // The model's corners count from 0, so they are shifted by the vertices already in the
        // square: with 24 present, corner 5 becomes 29.
        const auto first = static_cast<uint32_t>(mesh->vertices.size());
        const float tone = 0.92f + 0.12f * noiseAt(static_cast<int>(number), 0, 1); // brightness varies between objects
        mesh->vertices.insert(mesh->vertices.end(), model->mesh->vertices.begin(), model->mesh->vertices.end());
        for (MeshVertex& vertex : std::span(mesh->vertices).subspan(first)) {
            vertex.position = standing(vertex.position);
            const auto [x, y, z, shines] = vertex.normal;
            Vec3 normal = standing.turn * Vec3(x, y, z);
            // The bytes have a length of about 127, so 200 outweighs them: a sideways (127, 200,
            // 0) points up by 0.84 after normalizing.
            if (step > 0) normal += Vec3(0, 200, 0); // grass is lit like the ground below it
            vertex.normal = toNormal(normal.normalized(), shines);
            // Glowing vertices keep their exact colour. The limit of 255 is needed because the
            // tone can exceed 1: 250 * 1.04 would be 260 and wrap.
            if (!shines)
                for (size_t i = 0; i < 3; ++i)
                    vertex.color.at(i) =
                        static_cast<uint8_t>(std::min(static_cast<float>(vertex.color.at(i)) * tone, 255.0f));
        }
        for (const uint32_t corner : model->mesh->corners) mesh->corners.push_back(first + corner);
    }
    for (auto& [square, mesh] : squares) parts.joined.push_back({std::move(mesh), std::get<0>(square)});
}

// ---- The ground

void TerrainBuilder::makeGround(TerrainParts& parts)
{
    const Landscape& land = ground_.landscape();
    constexpr int ring = 2; // coarser tiles around the zone
    // Aims at tiles of 40 metres that fill the zone exactly: 100 metres give lround(2.5) = 3 tiles
    // of 33.3 metres. A tiny zone still gets one.
    const int across = std::max(1, static_cast<int>(std::lround(land.size / 40)));
    const float pieceSize = land.size / static_cast<float>(across);
    // `fine` must be even, so that a coarse tile takes every second point of the fine grid.
    const int fine = land.indoors ? 28 : 14, coarse = fine / 2; // triangles along a tile

    auto isInside = [&](int piece) { return piece >= 0 && piece < across; };
    /// Returns the point on the ground for a grid position. `x` and `z` count steps of the fine grid from the corner of the
    /// zone.
    auto point = [&](int x, int z) {
        const float step = pieceSize / static_cast<float>(fine);
        const int all = across * fine;
        const bool atEdge = x <= 0 || z <= 0 || x >= all || z >= all;
        Vec2 place{static_cast<float>(x) * step, static_cast<float>(z) * step};
        // Shifts inner points by up to 0.275 of a step each way, which hides the grid. As this is
        // less than half a step, neighbours cannot swap places. Points at the edge and beyond stay
        // put, since corner() relies on straight borders there.
        if (!atEdge) {
            place.x += (noiseAt(x, z, land.seed + 7) - 0.5f) * step * 0.55f;
            place.y += (noiseAt(x, z, land.seed + 8) - 0.5f) * step * 0.55f;
        }
        return Vec3(place.x, ground_.height(place), place.y);
    };
    /// Returns a grid point, moved where a fine tile borders on a coarse one, to avoid gaps.
    auto corner = [&](int x, int z) {
        const int all = across * fine;
        const bool onX = (x == 0 || x == all) && z > 0 && z < all, onZ = (z == 0 || z == all) && x > 0 && x < all;
        // The coarse tile has no point at an odd step, just a straight edge from z - 1 to z + 1.
        // The fine tile's point is put at the middle of that edge, height included; the ground's
        // own height there would open a gap.
        if (onX && z % 2) return (point(x, z - 1) + point(x, z + 1)) * 0.5f;
        if (onZ && x % 2) return (point(x - 1, z) + point(x + 1, z)) * 0.5f;
        return point(x, z);
    };

    constexpr float topWidth = 9; // metres of a cave's rock around the rooms that are drawn
    /// Returns how far the ground at a place can sink.
    auto cutawayAt = [&](Vec2 place) {
        const float height = ground_.rock(place);
        const bool isDrawn = ground_.toFloor(place) < 2 * topWidth;
        // The offset leads from the place to the foot of the wall. It stays zero on the floor and
        // deep in the rock. The height is written into the vertex weights, by which addTriangle()
        // later tells rock from floor.
        return Cutaway{height, height > 0 && isDrawn ? ground_.wallFoot(place) - place : Vec2()};
    };

    parts.solidGround = std::make_shared<Mesh>();
    parts.solidRock = std::make_shared<Mesh>();
    const int from = land.indoors ? 0 : -ring, to = land.indoors ? across : across + ring;
    for (int pieceZ = from; pieceZ < to; ++pieceZ)
        for (int pieceX = from; pieceX < to; ++pieceX) {
            const bool inside = isInside(pieceX) && isInside(pieceZ);
            // Outdoors, a tile of the zone has 14 squares with step 1, and a tile of the ring has
            // 7 with step 2. Both cover the same 14 grid steps.
            const int count = inside ? fine : coarse, step = fine / count;
            const Piece piece{static_cast<float>(pieceX) * pieceSize, static_cast<float>(pieceZ) * pieceSize, pieceSize,
                              inside ? 258 : 64};
            const auto mesh = std::make_shared<Mesh>(), water = std::make_shared<Mesh>();
            mesh->isCutaway = land.indoors;

            std::vector<MeshVertex> points; // without normals, which differ between the triangles
            for (int z = 0; z <= count; ++z)
                for (int x = 0; x <= count; ++x) {
                    // Grid positions count across tiles, so the last column of one tile and the
                    // first of the next are the same points, and neighbouring tiles meet exactly.
                    const Vec3 place = corner(pieceX * fine + x * step, pieceZ * fine + z * step);
                    MeshVertex& vertex = points.emplace_back();
                    vertex.position = place;
                    vertex.uv = piece.uv(place);
                    if (land.indoors) cutawayAt({place.x, place.z}).writeTo(vertex);
                }
            // Copies the three corners for each mesh instead of sharing them, because each
            // triangle has its own flat normal and tone. The steps build on each other: dropped
            // rock tops leave first, then come collider, drawn triangle and, for low ground,
            // water.
            auto addTriangle = [&](const MeshVertex& first, const MeshVertex& second, const MeshVertex& third) {
                const std::array corners{first, second, third};
                const Vec3 a = first.position, b = second.position, c = third.position;
                const Vec3 normal = normalOf(a, b, c), middle = (a + b + c) * (1 / 3.0f);
                // The top of the rock has no collider, and is drawn only near the rooms, to hide other rooms behind it.
                const bool isTop = land.indoors && std::min({a.y, b.y, c.y}) > land.rim.height * 0.9f;
                if (isTop && (land.rim.height <= 0 || ground_.toFloor({middle.x, middle.z}) > topWidth)) return;
                const bool isRock = land.indoors && std::ranges::any_of(corners, [](const MeshVertex& vertex) {
                                        return vertex.weights[0] > 0; // see Cutaway
                                    });
                if (inside && !isTop) { // the ground beyond the zone is unreachable, without collider
                    Mesh& solid = isRock ? *parts.solidRock : *parts.solidGround;
                    for (const MeshVertex& vertex : corners) {
                        solid.corners.push_back(static_cast<uint32_t>(solid.vertices.size()));
                        solid.vertices.push_back(vertex);
                    }
                }
                const float tone =
                    0.93f + 0.07f * noiseAt(static_cast<int>(middle.x * 8), static_cast<int>(middle.z * 8), land.seed);
                for (MeshVertex vertex : corners) {
                    vertex.normal = toNormal(normal);
                    vertex.color = toColor({tone, tone, tone, 1});
                    mesh->corners.push_back(static_cast<uint32_t>(mesh->vertices.size()));
                    mesh->vertices.push_back(vertex);
                }
                // One corner at or below the water level is enough for a water triangle, so the
                // surface reaches under the shore without a gap.
                if (std::min({a.y, b.y, c.y}) > land.water) return;
                for (const Vec3 place : {a, b, c}) { // more transparent in shallow water
                    MeshVertex vertex;
                    vertex.position = {place.x, land.water, place.z};
                    // The opacity is 0.3 at the waterline, 0.85 at a depth of 1 metre, and stays
                    // at 0.92 from about 1.13 metres. A corner 0.55 metres or more above the water
                    // is fully transparent, which fades the edge out.
                    const float deep = std::clamp((land.water - place.y) * 0.55f + 0.3f, 0.0f, 0.92f);
                    vertex.color = toColor(land.colors.water.withAlpha(deep));
                    water->corners.push_back(static_cast<uint32_t>(water->vertices.size()));
                    water->vertices.push_back(vertex);
                }
            };
            const auto row = static_cast<size_t>(count) + 1;
            for (size_t z = 0; z + 1 < row; ++z)
                for (size_t x = 0; x + 1 < row; ++x) {
                    const MeshVertex &a = points[z * row + x], &b = points[z * row + x + 1],
                                     &c = points[(z + 1) * row + x + 1], &d = points[(z + 1) * row + x];
                    auto rise = [](const MeshVertex& from, const MeshVertex& to) {
                        return std::abs(from.position.y - to.position.y);
                    };
                    // Cuts along the diagonal with the smaller difference in height. In each case
                    // the corners run in the order for which normalOf() points up.
                    if (rise(a, c) < rise(b, d)) { // splits the square along ridges
                        addTriangle(a, b, c);
                        addTriangle(a, c, d);
                    } else {
                        addTriangle(a, b, d);
                        addTriangle(b, c, d);
                    }
                }
            if (!water->corners.empty()) parts.water.push_back({water, nullptr});
            if (mesh->corners.empty()) continue;
            parts.ground.push_back(mesh);
            // Added together with the ground mesh and skipped together with it, so that picture i
            // of paint() belongs to parts.ground[i].
            pieces_.push_back(piece);
        }
}

// ---- Lighting and shadows

/// Shadow map: for each ray of sunlight, the height up to which an object blocks it.
class TerrainBuilder::Shadows
{
public:
    // The slant is the sideways shift of a ray per metre of height, so toSun.y must be above 0. A
    // zone of 100 metres gets (100 + 20) * 8 = 960 cells along each side.
    Shadows(float size, Vec3 toSun)
        : count_(static_cast<size_t>((size + 2 * beyond) * perMetre)), slant_{toSun.x / toSun.y, toSun.z / toSun.y},
          heights_(count_ * count_, lowest)
    {
    }
    /// Projects a point along the sunlight onto the shadow map.
    Vec2 along(Vec3 point) const
    {
        // Points on one ray fall on the same spot. With a slant of 0.5, a point at x = 10 and 4
        // metres high moves to 10 - 2 + 10 = 18 metres, which is cell 144.
        return Vec2{point.x - slant_.x * point.y + beyond, point.z - slant_.y * point.y + beyond} * perMetre;
    }
    void add(Vec3 a, Vec3 b, Vec3 c)
    {
        const Vec2 p = along(a), q = along(b), r = along(c);
        const float area = (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
        // `area` is twice the signed area in cells. Triangles seen edge-on are left out, because
        // the division below would blow up. The sign does not matter, as it cancels out in v and
        // w.
        if (std::abs(area) < 0.01f) return;
        // Cells are tested at whole numbers, so a triangle from 2.3 to 5.7 covers 3 to 5, with 6
        // as the end. Clamping both ends gives a triangle outside the map an empty range.
        auto first = [&](float value) { return static_cast<size_t>(within(std::ceil(value), 0, last())); };
        auto end = [&](float value) { return static_cast<size_t>(within(std::floor(value) + 1, 0, last())); };
        const float perArea = 1 / area;
        const size_t firstX = first(std::min({p.x, q.x, r.x})), endX = end(std::max({p.x, q.x, r.x})),
                     firstZ = first(std::min({p.y, q.y, r.y})), endZ = end(std::max({p.y, q.y, r.y}));
        // Charges the whole bounding box before writing. The maximum keeps the unsigned difference
        // from wrapping when the end lies before the start. Once the budget is negative it stays
        // so, and later triangles cast no shadow.
        left_ -= static_cast<int64_t>((std::max(endX, firstX) - firstX) * (std::max(endZ, firstZ) - firstZ));
        if (left_ < 0) return;
        for (size_t z = firstZ; z < endZ; ++z)
            for (size_t x = firstX; x < endX; ++x) {
                const Vec2 at{static_cast<float>(x), static_cast<float>(z)};
                // v and w are the shares of the way from a towards b and towards c; a cell is
                // inside if neither is negative and their sum is at most 1. With v = w = 0.5 and
                // heights of 0, 4 and 2, the cell gets height 3.
                const float v = ((at.x - p.x) * (r.y - p.y) - (at.y - p.y) * (r.x - p.x)) * perArea,
                            w = ((q.x - p.x) * (at.y - p.y) - (q.y - p.y) * (at.x - p.x)) * perArea;
                if (v < 0 || w < 0 || v + w > 1) continue;
                float& height = heights_[z * count_ + x];
                height = std::max(height, a.y + (b.y - a.y) * v + (c.y - a.y) * w);
            }
    }
    /// Returns the share of the sunlight that is blocked, from 0 to 1.
    float at(Vec3 point) const
    {
        const Vec2 place = along(point);
        // The average below reads from one cell before to two cells after the place, so this
        // margin keeps it within the map. Places outside count as sunlit.
        const bool isInside = place.x >= 1 && place.y >= 1 && place.x < last() - 1 && place.y < last() - 1;
        if (!isInside) return 0;
        const auto x = static_cast<size_t>(place.x), z = static_cast<size_t>(place.y);
        const float u = place.x - static_cast<float>(x), v = place.y - static_cast<float>(z);
        // Weighted average of nine cells, for soft edges.
        auto row = [&](size_t z) {
            // The 12 centimetres keep a surface from shading itself through rounding to cells.
            auto hides = [&](size_t x) { return heights_[z * count_ + x] > point.y + 0.12f ? 1.0f : 0.0f; };
            // The four weights add up to 3, for example 0.75 + 1 + 1 + 0.25, and the rows are
            // weighted alike, hence the division by 9. The shadow's edge thus moves smoothly
            // between cells.
            return hides(x - 1) * (1 - u) + hides(x) + hides(x + 1) + hides(x + 2) * u;
        };
        return (row(z - 1) * (1 - v) + row(z) + row(z + 1) + row(z + 2) * v) / 9;
    }

private:
    static constexpr float perMetre = 8, beyond = 10, lowest = -1000;
    float last() const { return static_cast<float>(count_) - 1; }

    size_t count_;
    Vec2 slant_;
    std::vector<float> heights_;
    int64_t left_ = ContentLimits::mostShadow; // cells that may still be written
};

Held<Picture> TerrainBuilder::paint(const Piece& piece, const Shadows& shadows, Vec3 toSun, float shadow) const
{
    // Ground colours change slowly, unlike shadows: they are sampled at every third pixel.
    constexpr int coarse = 3;
    // The last pixel also needs a sample after it: for 258 pixels, pixel 257 lies between samples
    // 85 and 86, so there are 87.
    const auto count = static_cast<size_t>((piece.pixels - 1) / coarse + 2);
    const float perPixel = (piece.size + 2 * Piece::around) / static_cast<float>(piece.pixels - 1);
    const float step = perPixel * coarse;
    auto placeOf = [&](size_t x, size_t z) {
        return Vec2{piece.x - Piece::around + static_cast<float>(x) * step,
                    piece.z - Piece::around + static_cast<float>(z) * step};
    };
    std::vector<float> heights;
    // One row and column more than the samples, because each slope is the difference to the next
    // height.
    heights.reserve((count + 1) * (count + 1));
    for (size_t z = 0; z <= count; ++z)
        for (size_t x = 0; x <= count; ++x) heights.push_back(ground_.height(placeOf(x, z)));
    struct Sample
    {
        float height, sunlight, pattern;
        Color color, glow;
    };
    std::vector<Sample> samples;
    samples.reserve(count * count);
    std::vector<const Lamp*> lamps;
    // Lamps are brighter indoors.
    const bool isDark = ground_.landscape().indoors;
    const float lampReach = isDark ? 9 : 6, lampLight = isDark ? 1.3f : 0.26f;
    // Picks out the lamps near this tile once, so that the loop over the samples does not have to
    // visit all of them.
    for (const Lamp& lamp : lamps_)
        if (lamp.place.x > piece.x - lampReach && lamp.place.x < piece.x + piece.size + lampReach &&
            lamp.place.z > piece.z - lampReach && lamp.place.z < piece.z + piece.size + lampReach)
            lamps.push_back(&lamp);
    for (size_t z = 0; z < count; ++z)
        for (size_t x = 0; x < count; ++x) {
            const Vec2 place = placeOf(x, z);
            const float* const height = &heights[z * (count + 1) + x];
            const float dx = height[1] - height[0], dz = height[count + 1] - height[0];
            Sample sample;
            sample.height = height[0];
            // The last argument is the steepness: 0 on level ground and 0.29 at 45 degrees.
            sample.color = ground_.color(place, sample.height, 1 - step / std::hypot(dx, dz, step));
            // A slope that faces away from the sun has no light to lose.
            sample.sunlight = std::clamp(dot(Vec3(-dx, step, -dz).normalized(), toSun) * 3, 0.0f, 1.0f);
            sample.pattern = ground_.patternStrength(place);
            sample.glow = {0, 0, 0, 1};
            for (const Lamp* lamp : lamps) {
                const float distance = (lamp->place - Vec3(place.x, sample.height, place.y)).length();
                if (distance >= lampReach) continue;
                // Falls off with the square: half the reach leaves a quarter of the light, and the
                // edge meets 0 without a visible ring.
                const float light = (1 - distance / lampReach) * (1 - distance / lampReach);
                sample.glow = {sample.glow.r + lamp->color.r * light, sample.glow.g + lamp->color.g * light,
                               sample.glow.b + lamp->color.b * light, 1};
            }
            const Color& glow = sample.glow; // several lamps are hardly brighter than one
            // A glow of 1 becomes 1 / 1.6 = 0.63, a glow of 3 becomes 3 / 2.8 = 1.07. The
            // strongest channel dims the others as well, which preserves the hue.
            const float dimmed = 1 / (1 + 0.6f * std::max({glow.r, glow.g, glow.b}));
            sample.glow = {glow.r * dimmed, glow.g * dimmed, glow.b * dimmed, 1};
            samples.push_back(sample);
        }

    const auto picture = std::make_shared<Picture>(piece.pixels, piece.pixels);
    const auto pixels = picture->pixels();
    const auto width = static_cast<size_t>(piece.pixels);
    for (size_t z = 0; z < width; ++z)
        for (size_t x = 0; x < width; ++x) {
            // Pixel 7 lies between samples 2 and 3, a third of the way. `mixed` blends the four
            // samples around a pixel, those of the next row being `count` further on.
            const Sample* const corner = &samples[z / coarse * count + x / coarse];
            const float u = static_cast<float>(x % coarse) / coarse, v = static_cast<float>(z % coarse) / coarse;
            auto mixed = [&](auto part) {
                return std::lerp(std::lerp(part(corner[0]), part(corner[1]), u),
                                 std::lerp(part(corner[count]), part(corner[count + 1]), u), v);
            };
            const Vec3 place(piece.x - Piece::around + static_cast<float>(x) * perPixel,
                             mixed([](const Sample& sample) { return sample.height; }),
                             piece.z - Piece::around + static_cast<float>(z) * perPixel);
            const float strength = mixed([](const Sample& sample) { return sample.pattern; });
            const float pattern = strength > 0 ? std::lerp(1.0f, ground_.pattern({place.x, place.z}), strength) : 1;
            // Shadow takes away light only where the sun would reach: a strength of 0.5 on a fully
            // blocked, sunlit spot leaves 0.5. Lamp light is added afterwards, so it also shows in
            // the shade; toPixel() clamps sums above 1.
            const float light =
                1 - shadow * shadows.at(place) * mixed([](const Sample& sample) { return sample.sunlight; });
            auto channel = [&](float Color::*part) {
                return mixed([&](const Sample& sample) { return sample.color.*part; }) * pattern *
                       (light + lampLight * mixed([&](const Sample& sample) { return sample.glow.*part; }));
            };
            // The rows are stored from the largest z to the smallest, so z = 0 goes into the last
            // row.
            pixels[(width - 1 - z) * width + x] =
                toPixel({channel(&Color::r), channel(&Color::g), channel(&Color::b), 1});
        }
    return picture;
}

std::vector<Held<Picture>> TerrainBuilder::paint(Vec3 toSun, float shadow) const
{
    // It also keeps the slant finite. With a sideways part of 0.8, the slant is 4 at most, so 1
    // metre of height casts 4 metres of shadow.
    toSun.y = std::max(toSun.y, 0.2f); // limits the length of shadows
    Shadows shadows(ground_.landscape().size, toSun);
    if (shadow > 0)
        for (const Placed& placed : placed_) {
            if (placed.step >= 0) continue; // grass has no shadow
            const Standing standing(placed.thing, placed.position);
            const Mesh& mesh = *placed.model->mesh;
            for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3)
                shadows.add(standing(mesh.vertices[mesh.corners[i]].position),
                            standing(mesh.vertices[mesh.corners[i + 1]].position),
                            standing(mesh.vertices[mesh.corners[i + 2]].position));
        }
    std::vector<Held<Picture>> pictures(pieces_.size());
    // The shadow map must be complete by now, since the parallel calls read it without a lock.
    // Each of them writes just its own element of `pictures`, whose length is fixed beforehand.
    inParallel(static_cast<int>(pieces_.size()), [&](int i) {
        const auto at = static_cast<size_t>(i);
        pictures[at] = paint(pieces_[at], shadows, toSun, shadow);
    });
    return pictures;
}

// ---- Result

/// Adds collision geometry of the placed objects, and navmesh geometry of the objects and the ground.
void TerrainBuilder::addSolids(TerrainParts& parts)
{
    walkable_.lowest = ground_.landscape().water - 0.7f;
    for (const auto& ground : {parts.solidGround, parts.solidRock}) {
        const auto first = static_cast<uint32_t>(walkable_.points.size());
        for (const MeshVertex& vertex : ground->vertices) walkable_.points.push_back(vertex.position);
        for (const uint32_t corner : ground->corners) walkable_.corners.push_back(first + corner);
    }
    parts.solidThings = std::make_shared<Mesh>();
    for (const Placed& placed : placed_) {
        // An object without a ".solid" mesh blocks neither walking nor the navmesh.
        if (!placed.model->solid) continue;
        const Mesh& solid = *placed.model->solid;
        const Standing standing(placed.thing, placed.position);
        const auto first = static_cast<uint32_t>(walkable_.points.size());
        // The navmesh gets the whole solid, even of an object with a layer, so that paths lead
        // around its walls.
        for (const MeshVertex& vertex : solid.vertices) walkable_.points.push_back(standing(vertex.position));
        for (const uint32_t corner : solid.corners) walkable_.corners.push_back(first + corner);
        // A second offset, because the two target lists grow by different amounts.
        const auto firstSolid = static_cast<uint32_t>(parts.solidThings->vertices.size());
        for (MeshVertex vertex : solid.vertices) {
            vertex.position = standing(vertex.position);
            parts.solidThings->vertices.push_back(vertex);
        }
        // An object with its own layer has its own mesh for raycasts. Only its floor, up to the height of a step, is ground.
        constexpr float floor = 0.5f;
        for (size_t i = 0; i + 2 < solid.corners.size(); i += 3) {
            const std::span triangle(&solid.corners[i], 3);
            // Heights are compared in the model's own space, before scaling. With a layer, a
            // triangle with corners at 0, 0.2 and 0.4 is kept, and one that reaches 0.6 is left
            // out.
            if (!placed.thing.layer || std::ranges::all_of(triangle, [&](uint32_t corner) {
                    return solid.vertices[corner].position.y < floor;
                }))
                for (const uint32_t corner : triangle) parts.solidThings->corners.push_back(firstSolid + corner);
        }
    }
}

std::shared_ptr<Navigation::Built> TerrainBuilder::buildNavigation()
{
    // The steps append to pieces_ and walkable_, so a builder serves for one call of this function
    // or build(); a second call would add the ground twice.
    TerrainParts parts;
    makeGround(parts);
    addSolids(parts);
    return Navigation::build(walkable_);
}

std::shared_ptr<Navigation::Built> TerrainBuilder::navigationOf(const std::string& scene)
{
    const auto text = Assets::file("scenes/" + scene + ".json");
    // Null stands for a scene that has no file or, below, no terrain.
    if (!text) return nullptr;
    const Json file = readLayout(*text);
    const Json& terrain = file["components"]["Terrain"];
    if (terrain.isNull()) return nullptr;
    const auto plan = fromJson<TerrainPlan>(terrain);
    const auto models = ModelFile::from(Assets::file, plan.models);
    return TerrainBuilder(plan, plan.things, plan.scatter,
                          modelsOf(plan.models, models.get(), plan.things, plan.scatter))
        .buildNavigation();
}

TerrainParts TerrainBuilder::build()
{
    TerrainParts parts;
    makeGround(parts);
    joinThings(parts);
    addSolids(parts);
    // Needs walkable_ complete, with both ground and objects, and so follows addSolids().
    parts.navigation = Navigation::build(walkable_);
    parts.groundCollider = MeshCollider::build(parts.solidGround);
    parts.rockCollider = MeshCollider::build(parts.solidRock);
    parts.thingsCollider = MeshCollider::build(parts.solidThings);
    // makeGround() left these colliders null; they are filled in here, where buildNavigation()
    // does not pay for them.
    for (auto& [mesh, solid] : parts.water) solid = MeshCollider::build(mesh);
    return parts;
}
