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
} // namespace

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
    for (const auto& model : models)
        if (model->isOnScreen()) bend(*model);
}

void GroundMark::bend(Model& model)
{
    if (!model.mesh || model.look.tint.a <= 0) return;
    auto& [even, place, scale] = bent_[&model];
    const Vec3 placeNow = model.object()->worldPosition(), scaleNow = model.object()->worldScale();
    if (even && isFar(placeNow) && place == placeNow && scale == scaleNow) return; // it only turns
    place = placeNow;
    scale = scaleNow;
    if (!even) {
        even = std::exchange(model.mesh, std::make_shared<Mesh>());
        model.mesh->corners = even->corners;
        model.mesh->picture = even->picture;
        model.mesh->isTwoSided = even->isTwoSided;
    }
    model.mesh->vertices = even->vertices;
    for (MeshVertex& vertex : model.mesh->vertices) {
        const Vec3 point = model.object()->toWorld(vertex.position);
        vertex.position = model.object()->fromWorld({point.x, heightAt(point) + lift, point.z});
    }
    model.mesh->changed();
}

/// Rays cost too much for each corner of a mark that grows or turns.
float GroundMark::heightAt(Vec3 place)
{
    const int left = static_cast<int>(std::floor(place.x)), near = static_cast<int>(std::floor(place.z));
    const auto height = [&](int x, int z) {
        constexpr float highest = 5; // within the widest mark
        const auto [known, isNew] = heights_.try_emplace({x, z}, place.y);
        const auto ground =
            isNew ? groundBelow({static_cast<float>(x), place.y, static_cast<float>(z)}, highest) : std::nullopt;
        constexpr float steepest = 0.5f; // it does not climb up the wall of a cave
        if (ground && ground->normal.y > steepest) known->second = ground->point.y;
        return known->second;
    };
    const float right = place.x - static_cast<float>(left), far = place.z - static_cast<float>(near);
    return std::lerp(std::lerp(height(left, near), height(left + 1, near), right),
                     std::lerp(height(left, near + 1), height(left + 1, near + 1), right), far);
}
