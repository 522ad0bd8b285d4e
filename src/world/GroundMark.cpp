#include "world/GroundMark.h"

#include "core/LayerManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Terrain.h"

namespace
{
COMPONENT(GroundMark)

static_assert(LayerManager::Water == Terrain::waterLayer);

constexpr float lift = 0.05f, wideLift = 0.08f;   // metres
constexpr int reach = 20, across = 2 * reach + 1; // metres: more than the widest mark

constexpr int groundLayers = LayerManager::DefaultMask | LayerManager::WaterMask;

/// Casts a ray from `highest` metres above `place` down to `deepest` metres below it, and returns the nearest hit on `layers`,
/// if any. The default layers contain the ground and the water.
std::optional<RayHit> groundBelow(Vec3 place, float highest, float deepest, int layers = groundLayers)
{
    return Physics::ray({place + Vec3(0, highest, 0), {0, -1, 0}}, highest + deepest, layers);
}

/// Whether a character can walk from `from` to `top`, a point on top of an obstacle.
bool leadsTo(Vec3 from, Vec3 top)
{
    constexpr float step = 0.7f, aside = 0.4f; // beside a trunk, the navmesh is on the ground
    const auto stands = Navigation::nearest(top, 1);
    return stands && std::abs(stands->y - top.y) < step && std::hypot(stands->x - top.x, stands->z - top.z) < aside &&
           Navigation::path(from, *stands).status == WalkPath::Complete;
}

bool isWide(const Ref<Model>& model)
{
    constexpr float wide = 5;
    return model->mesh && model->mesh->bounds().size().x * model->object()->worldScale().x > wide;
}

/// Whether the camera is so far from a mark at `place` that the mark need not adapt to the slope when it turns.
bool isFar(Vec3 place)
{
    constexpr float far = 60;
    const auto camera = Camera::main();
    return camera && (camera->object()->worldPosition() - place).length() > far;
}
MeshVertex between(const MeshVertex& a, const MeshVertex& b)
{
    MeshVertex middle = a;
    middle.position = (a.position + b.position) * 0.5f;
    middle.uv = (a.uv + b.uv) * 0.5f;
    for (size_t i = 0; i < middle.color.size(); ++i)
        middle.color.at(i) = static_cast<uint8_t>((a.color.at(i) + b.color.at(i)) / 2);
    return middle;
}

/// Splits each edge that `isMeant` accepts, in both adjacent triangles, without changing the shape. Returns false if no edge
/// was split.
bool cutEdges(Mesh& mesh, const std::function<bool(Vec3, Vec3)>& isMeant)
{
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> middles; // 0: not divided
    std::vector<uint32_t> corners;
    const size_t before = mesh.vertices.size();
    for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3) {
        std::vector<uint32_t> around; // corners and midpoints of a triangle, from the first midpoint on
        size_t first = 0;
        for (size_t side = 0; side < 3; ++side) {
            const uint32_t a = mesh.corners[i + side], b = mesh.corners[i + (side + 1) % 3];
            around.push_back(a);
            const auto [middle, isNew] = middles.try_emplace(std::minmax(a, b), 0);
            if (isNew && isMeant(mesh.vertices[a].position, mesh.vertices[b].position)) {
                middle->second = static_cast<uint32_t>(mesh.vertices.size());
                mesh.vertices.push_back(between(mesh.vertices[a], mesh.vertices[b]));
            }
            if (!middle->second) continue;
            if (!first) first = around.size();
            around.push_back(middle->second);
        }
        std::ranges::rotate(around, around.begin() + static_cast<std::ptrdiff_t>(first));
        for (size_t next = 1; next + 1 < around.size(); ++next)
            corners.insert(corners.end(), {around[0], around[next], around[next + 1]});
    }
    mesh.corners = std::move(corners);
    return mesh.vertices.size() > before;
}
} // namespace

void GroundMark::enabled()
{
    heights_.clear(); // it may have been moved
    for (auto& [model, bent] : bent_) bent.cutAt = 0;
}

void GroundMark::afterUpdated()
{
    const auto parent = object()->parent();
    if (!parent) return;
    const auto ground = groundBelow(parent->worldPosition(), 1, 2);
    if (!ground) return; // stays level: in windows, and above holes
    const Vec3 up(0, 1, 0), side = cross(up, ground->normal);
    const Quat slope = Quat::about(side, std::atan2(side.length(), ground->normal.y) * 57.29578f);
    object()->setWorldPosition(ground->point + ground->normal * lift);

    const auto models = object()->getAllBelow<Model>();
    for (const auto& model : models) model->isOnGround = true;
    isWide_ = isWide_ || std::ranges::any_of(models, &isWide);
    object()->setWorldRotation(isWide_ ? parent->worldRotation() : slope * parent->worldRotation());
    if (!isWide_) return;
    lookAround();
    for (const auto& model : models)
        if (model->isOnScreen()) bend(*model);
}

void GroundMark::bend(Model& model)
{
    if (!model.mesh || model.look.tint.a <= 0) return;
    auto& [made, even, place, scale, turn, cutAt] = bent_[&model];
    const GameObject& space = *model.object();
    const Vec3 placeNow = space.worldPosition(), scaleNow = space.worldScale();
    const Quat turnNow = isFar(placeNow) ? Quat() : space.worldRotation();
    const bool rests = made && place == placeNow && scale == scaleNow && turn == turnNow;
    const float size = std::max(std::abs(scaleNow.x), std::abs(scaleNow.z));
    constexpr float growsBy = 1.5f; // the vertices suffice up to this growth
    const bool isCut = even && (rests ? size == cutAt : size <= cutAt * growsBy);
    if (rests && isCut) return;
    place = placeNow;
    scale = scaleNow;
    turn = turnNow;
    if (!made) {
        made = std::exchange(model.mesh, std::make_shared<Mesh>());
        model.mesh->picture = made->picture;
        model.mesh->isTwoSided = made->isTwoSided;
    }
    // Computed once, as there are many vertices.
    const Vec3 middle = space.toWorld({}), x = space.toWorld({1, 0, 0}) - middle, y = space.toWorld({0, 1, 0}) - middle,
               z = space.toWorld({0, 0, 1}) - middle, up = space.fromWorld(middle + Vec3(0, 1, 0));
    const auto toWorld = [&](Vec3 point) { return middle + x * point.x + y * point.y + z * point.z; };
    if (!isCut) {
        cutAt = size;
        even = std::make_shared<Mesh>();
        even->vertices = made->vertices;
        even->corners = made->corners;
        const auto standsOut = [&](Vec3 a, Vec3 b) { return hasHill(toWorld(a), toWorld(b)); };
        constexpr int most = 4;
        for (int times = 0; times < most && cutEdges(*even, standsOut); ++times) {
        }
        model.mesh->corners = even->corners;
    }
    model.mesh->vertices = even->vertices;
    for (MeshVertex& vertex : model.mesh->vertices) {
        const Vec3 point = toWorld(vertex.position);
        vertex.position += up * (heightAt(point) + wideLift - point.y);
    }
    model.mesh->changed();
}

void GroundMark::lookAround()
{
    const Vec3 middle = object()->worldPosition();
    const int x = static_cast<int>(std::floor(middle.x)), z = static_cast<int>(std::floor(middle.z));
    constexpr int near = 4; // metres for which the known heights remain valid
    if (!heights_.empty() && std::max(std::abs(x - middleX_), std::abs(z - middleZ_)) <= near) return;
    middleX_ = x;
    middleZ_ = z;
    heights_.assign(static_cast<size_t>(across * across), std::numeric_limits<float>::quiet_NaN());
    heights_[reach * across + reach] = middle.y;
}

/// Estimates whether the ground between two places deviates visibly from a straight line.
bool GroundMark::hasHill(Vec3 from, Vec3 to)
{
    constexpr float shortest = 1, highest = 0.05f, deepest = 0.4f; // metres that are not visible
    const Vec3 way = to - from;
    if (std::hypot(way.x, way.z) <= shortest) return false;
    const float first = heightAt(from), last = heightAt(to);
    return std::ranges::any_of(std::array{0.25f, 0.5f, 0.75f}, [&](float part) {
        const float rises = heightAt(from + way * part) - std::lerp(first, last, part);
        return rises > highest || rises < -deepest;
    });
}

/// Returns the ground height at a place, interpolated between the cached heights of a one-metre grid. A raycast for each vertex
/// would be too slow while a mark grows or turns.
float GroundMark::heightAt(Vec3 place)
{
    const int left = static_cast<int>(std::floor(place.x)), near = static_cast<int>(std::floor(place.z));
    const float right = place.x - static_cast<float>(left), far = place.z - static_cast<float>(near);
    return std::lerp(std::lerp(groundAt(left, near), groundAt(left + 1, near), right),
                     std::lerp(groundAt(left, near + 1), groundAt(left + 1, near + 1), right), far);
}

/// Returns the ground height at a point of a one-metre grid. Searches near the height of a neighbouring point, so that roofs
/// far above are not taken for the ground.
float GroundMark::groundAt(int x, int z)
{
    const int aside = std::clamp(x - middleX_, -reach, reach), ahead = std::clamp(z - middleZ_, -reach, reach);
    float& known = heights_[static_cast<size_t>((ahead + reach) * across + aside + reach)];
    if (!std::isnan(known)) return known;
    const int steps = std::max(std::abs(aside), std::abs(ahead));
    const auto before = [&](int way) {
        return static_cast<int>(std::lround(static_cast<float>(way * (steps - 1)) / static_cast<float>(steps)));
    };
    known = groundAt(middleX_ + before(aside), middleZ_ + before(ahead));
    constexpr float highest = 2, deepest = 12, steepest = 0.5f;
    const Vec3 place(static_cast<float>(x), known, static_cast<float>(z));
    auto ground = groundBelow(place, highest, deepest, groundLayers | LayerManager::PXCOMask);
    if (ground && ground->collider->object()->layer == LayerManager::PXCO &&
        !leadsTo(object()->worldPosition(), ground->point))
        ground = groundBelow(place, highest, deepest);
    constexpr float obstacle = 0.7f, level = 0.95f; // the level top of an object, such as an ore cart
    if (ground && ground->point.y > known + obstacle && ground->normal.y > level &&
        !leadsTo(object()->worldPosition(), ground->point))
        return known;
    if (ground && (ground->normal.y > steepest || ground->point.y < known)) known = ground->point.y;
    return known;
}
