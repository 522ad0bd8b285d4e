#include "world/GroundMark.h"

#include "core/LayerManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/Terrain.h"

namespace
{
COMPONENT(GroundMark)

static_assert(LayerManager::Water == Terrain::waterLayer);

constexpr float lift = 0.05f;
constexpr int reach = 20, across = 2 * reach + 1; // metres: farther than the widest mark

/// Where one stands in water, that is its surface.
std::optional<RayHit> groundBelow(Vec3 place, float height)
{
    return Physics::ray({place + Vec3(0, height, 0), {0, -1, 0}}, 2 * height + 1,
                        LayerManager::DefaultMask | LayerManager::WaterMask);
}

bool isWide(const Ref<Model>& model)
{
    constexpr float wide = 5;
    return model->mesh && model->mesh->bounds().size().x * model->object()->worldScale().x > wide;
}

/// From there, nobody sees how it turns on a slope.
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

/// Of the same shape: each longer edge is cut in two, for both triangles beside it.
void cutLongEdges(Mesh& mesh, float longest)
{
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> middles;
    std::vector<uint32_t> corners;
    for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3) {
        std::vector<uint32_t> around; // with the middles of its long edges, from the first of those on
        size_t first = 0;
        for (size_t side = 0; side < 3; ++side) {
            const uint32_t a = mesh.corners[i + side], b = mesh.corners[i + (side + 1) % 3];
            around.push_back(a);
            if ((mesh.vertices[a].position - mesh.vertices[b].position).length() <= longest) continue;
            const auto [middle, isNew] = middles.try_emplace(std::minmax(a, b), mesh.vertices.size());
            if (isNew) mesh.vertices.push_back(between(mesh.vertices[a], mesh.vertices[b]));
            if (!first) first = around.size();
            around.push_back(middle->second);
        }
        std::ranges::rotate(around, around.begin() + static_cast<std::ptrdiff_t>(first));
        for (size_t next = 1; next + 1 < around.size(); ++next)
            corners.insert(corners.end(), {around[0], around[next], around[next + 1]});
    }
    mesh.corners = std::move(corners);
}
} // namespace

void GroundMark::enabled()
{
    heights_.clear(); // it may show somewhere else now
    for (auto& [model, bent] : bent_) bent.fineUpTo = 0;
}

void GroundMark::afterUpdated()
{
    const auto parent = object()->parent();
    if (!parent) return;
    const auto ground = groundBelow(parent->worldPosition(), 1);
    if (!ground) return; // it stays level: in windows, and over holes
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
    auto& [even, place, scale, fineUpTo] = bent_[&model];
    const Vec3 placeNow = model.object()->worldPosition(), scaleNow = model.object()->worldScale();
    if (even && isFar(placeNow) && place == placeNow && scale == scaleNow) return; // it only turns
    place = placeNow;
    scale = scaleNow;
    if (!even) {
        const auto shared = std::exchange(model.mesh, std::make_shared<Mesh>());
        model.mesh->picture = shared->picture;
        model.mesh->isTwoSided = shared->isTwoSided;
        even = std::make_shared<Mesh>();
        even->vertices = shared->vertices;
        even->corners = shared->corners;
    }
    if (const float size = std::max(std::abs(scaleNow.x), std::abs(scaleNow.z)); size > fineUpTo) {
        constexpr float longest = 2; // metres: hills stand out between its corners
        fineUpTo = size * 1.3f;
        if (!isEven(placeNow, fineUpTo * even->bounds().size().x / 2)) cutLongEdges(*even, longest / fineUpTo);
    }
    model.mesh->corners = even->corners;
    model.mesh->vertices = even->vertices;
    const GameObject& space = *model.object(); // asked once: there are many corners
    const Vec3 middle = space.toWorld({}), x = space.toWorld({1, 0, 0}) - middle, y = space.toWorld({0, 1, 0}) - middle,
               z = space.toWorld({0, 0, 1}) - middle, up = space.fromWorld(middle + Vec3(0, 1, 0));
    for (MeshVertex& vertex : model.mesh->vertices) {
        const Vec3 point = middle + x * vertex.position.x + y * vertex.position.y + z * vertex.position.z;
        vertex.position += up * (heightAt(point) + lift - point.y);
    }
    model.mesh->changed();
}

void GroundMark::lookAround()
{
    const Vec3 middle = object()->worldPosition();
    const int x = static_cast<int>(std::floor(middle.x)), z = static_cast<int>(std::floor(middle.z));
    constexpr int near = 4; // it goes on with the heights that it knows
    if (!heights_.empty() && std::max(std::abs(x - middleX_), std::abs(z - middleZ_)) <= near) return;
    middleX_ = x;
    middleZ_ = z;
    heights_.assign(static_cast<size_t>(across * across), std::numeric_limits<float>::quiet_NaN());
    heights_[reach * across + reach] = middle.y;
}

/// No hill stands out above straight lines from the middle to the edge.
bool GroundMark::isEven(Vec3 middle, float radius)
{
    constexpr float most = 0.1f; // is drawn over
    for (int side = 0; side < 8; ++side) {
        const Vec3 edge = middle + Quat::about({0, 1, 0}, static_cast<float>(side) * 45) * Vec3(0, 0, radius);
        for (const float way : {0.25f, 0.5f, 0.75f}) {
            const float straight = std::lerp(heightAt(middle), heightAt(edge), way);
            if (heightAt(middle + (edge - middle) * way) > straight + most) return false;
        }
    }
    return true;
}

/// Between four full metres: rays cost too much for each corner of a mark that grows or turns.
float GroundMark::heightAt(Vec3 place)
{
    const int left = static_cast<int>(std::floor(place.x)), near = static_cast<int>(std::floor(place.z));
    const float right = place.x - static_cast<float>(left), far = place.z - static_cast<float>(near);
    return std::lerp(std::lerp(groundAt(left, near), groundAt(left + 1, near), right),
                     std::lerp(groundAt(left, near + 1), groundAt(left + 1, near + 1), right), far);
}

/// It goes on from the place beside it that is nearer to the middle: so it follows each hill, and climbs onto no roof and
/// up no wall of a cave.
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
    constexpr float highest = 2, steepest = 0.5f;
    const auto ground = groundBelow({static_cast<float>(x), known, static_cast<float>(z)}, highest);
    if (ground && ground->normal.y > steepest) known = ground->point.y;
    return known;
}
