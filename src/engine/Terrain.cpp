/*
 * Turns the plan of a terrain into game objects in two stages. A worker thread builds the meshes
 * and colliders and, if there is a window, paints the ground with baked shadows; then show()
 * creates the objects on the main thread. `loading_` is held from created() until the end of
 * show(), so the scene counts as loading meanwhile. Later, updated() repaints the ground in the
 * same way when the light has turned, and `isBusy_` keeps two such jobs from overlapping. The
 * static queries sight() and pick() use the colliders that show() stored last.
 */
#include "engine/Terrain.h"

#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Light.h"
#include "engine/Log.h"
#include "engine/Model.h"
#include "engine/ModelFile.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/TerrainBuilder.h"
#include "engine/Time.h"

namespace
{
COMPONENT(Terrain)

/// Returns the scene's light that shines on the ground; null if there is none.
const Light* sun()
{
    const auto found = std::ranges::find_if(Light::all(), [](const Light* light) { return light->layers & 1; });
    return found == Light::all().end() ? nullptr : *found;
}
// A light shines along its own z axis, so the opposite direction leads to it.
Vec3 towards(const Light& light) { return -(light.object()->worldRotation() * Vec3(0, 0, 1)); }

Ref<Model> addModel(const std::string& name, const Ref<GameObject>& parent, const Held<Mesh>& mesh)
{
    // The object stays inactive until its model is complete, so that it never becomes active
    // without its mesh.
    const auto object = GameObject::createInactive(name, parent);
    const auto model = object->add<Model>();
    model->mesh = mesh;
    model->castsShadow = false; // its shadows are baked into the ground
    object->setActive(true);
    return model;
}
/// The ground of the current zone, and a cave's rock.
Ref<MeshCollider> groundCollider, rockCollider;

std::string stepName(int step) { return "QualitySettingStep_" + std::to_string(step); }
} // namespace

Terrain::Terrain() = default;
Terrain::~Terrain() = default;

void Terrain::created()
{
    loading_ = Scenes::keepLoading();
    for (int step = 0; step < 3; ++step) GameObject::create(stepName(step), object()); // the quality settings need them
}

void Terrain::inBackground(std::function<void()> work, std::function<void()> done)
{
    isBusy_ = true;
    // Assigning to a jthread first joins its previous thread. That wait is short, because
    // `isBusy_` is cleared only by a callback that the previous thread posts after its work.
    thread_ = std::jthread([self = Ref(this), work = std::move(work), done = std::move(done)] {
        Guard("building a terrain", work);
        Frame::post([self, done] {
            // The terrain may have been destroyed between the post and this call.
            if (!self) return;
            self->isBusy_ = false;
            done();
        });
    });
    if (Time::isSimulated()) thread_.join(); // keeps tests deterministic
}

void Terrain::started()
{
    const auto file = Assets::load<ModelFile>(this->models);
    const auto models = TerrainBuilder::modelsOf(this->models, file.get(), things, scatter);

    const Light* const light = sun();
    // Without a window the direction stays zero, which tells the worker below to skip the
    // painting. Light and shadow are read here, so that the worker gets copies and does not touch
    // the scene's lights.
    if (Window::isOpen()) toSun_ = light ? towards(*light) : Vec3(0, 1, 0);
    const float shadow = light ? light->shadowStrength : 0;
    const auto parts = std::make_shared<TerrainParts>();
    inBackground(
        [this, models, parts, shadow, toSun = toSun_] {
            builder_ = std::make_shared<TerrainBuilder>(*this, things, scatter, models);
            *parts = builder_->build();
            if (toSun == Vec3()) return;
            const auto pictures = builder_->paint(toSun, shadow);
            // Picture i belongs to ground mesh i. show() fills `pieces_` in the same order, and
            // repainting relies on it.
            for (size_t i = 0; i < pictures.size(); ++i) parts->ground[i]->picture = pictures[i];
        },
        [this, parts] { show(*parts); });
}

void Terrain::show(const TerrainParts& parts)
{
    const auto ground = GameObject::createInactive("Ground", object());
    for (const auto& mesh : parts.ground) pieces_.push_back(addModel("Piece", ground, mesh)->object());
    for (const auto& [mesh, solid] : parts.water) {
        const auto water = addModel("Water", ground, mesh);
        water->look.tint = Color().withAlpha(0.99f); // below 1: transparent
        water->object()->layer = waterLayer;
        water->object()->add<MeshCollider>()->solid = solid;
    }
    groundCollider = ground->add<MeshCollider>();
    groundCollider->solid = parts.groundCollider;
    rockCollider = ground->add<MeshCollider>();
    rockCollider->solid = parts.rockCollider;
    ground->setActive(true);

    const auto thingsBelow = GameObject::createInactive("Things", object());
    thingsBelow->add<MeshCollider>()->solid = parts.thingsCollider;
    thingsBelow->setActive(true);
    // A negative step means that the mesh is shown at every quality setting. Other steps go below
    // the objects that created() made for 0 to 2.
    for (const auto& [mesh, step] : parts.joined)
        addModel("Joined", step < 0 ? thingsBelow : object()->find(stepName(step)), mesh);
    int number = 0;
    for (const auto& alone : parts.alone) {
        std::string name = alone.thing->name;
        // The counter is shared by all models: a nameless House followed by a nameless Pine become
        // House_1 and Pine_2.
        if (name.empty()) name = alone.thing->model + '_' + std::to_string(++number);
        const auto thing = GameObject::createInactive(std::move(name), thingsBelow);
        thing->tag = alone.thing->tag;
        thing->layer = alone.thing->layer;
        thing->setPosition(alone.position);
        thing->setRotation(Quat::about({0, 1, 0}, alone.thing->turn));
        thing->setScale(Vec3(1, 1, 1) * alone.thing->scale);
        const auto model = thing->add<Model>();
        model->mesh = alone.model.mesh;
        model->castsShadow = false;
        thing->add<MeshCollider>()->solid = alone.solid;
        thing->setActive(true);
    }
    Navigation::use(parts.navigation);
    isReady_ = true;
    // Released last, so that whoever waits for the scene finds the ground, the things and the
    // navmesh in place.
    loading_.reset();
}

float Terrain::sight(const Ray& ray, float length)
{
    return groundCollider ? groundCollider->sight(ray, length) : length;
}

std::optional<RayHit> Terrain::pick(const Ray& ray, const Camera& camera)
{
    constexpr int layer = 1;
    auto hit = Physics::ray(ray, camera.farthest, layer);
    // Only a hit on the cave's rock needs correction, and only if the camera has a subject for
    // which rock is cut away.
    if (!hit || !camera.subject || hit->collider != rockCollider) return hit;

    // Rock sinks to the floor up to the vertical plane through the subject.
    const Vec3 way = *camera.subject - ray.from, ahead(way.x, 0, way.z);
    // Distance along the ray to that plane, which stands at right angles to `ahead`. With the
    // subject 10 below and 10 ahead of the camera and a ray direction of (0, -0.6, 0.8), it is 100
    // / 8 = 12.5.
    const float toPlane = dot(way, ahead) / dot(ray.direction, ahead);
    // The rock was hit at or behind the plane, where it is not cut away.
    if (toPlane <= hit->distance) return hit;
    // A descending ray is followed at most to the subject's height: in the example to -10 / -0.6,
    // about 16.7.
    const float floor = ray.direction.y < 0 ? sight(ray, way.y / ray.direction.y) : camera.farthest;
    constexpr float near = 0.5f; // metres: beyond the plane, a ray from there would begin in the floor
    if (floor < toPlane + near) {
        hit->distance = floor;
        hit->point = ray.from + ray.direction * floor;
    } else {
        hit = Physics::ray({ray.from + ray.direction * toPlane, ray.direction}, camera.farthest, layer);
        // The second ray began at the plane, but callers expect the distance from `ray.from`.
        if (hit) hit->distance += toPlane;
    }
    return hit;
}

bool Terrain::isPainted() const
{
    const Light* const light = sun();
    // A cosine of 0.9998 tolerates a turn of about 1.1 degrees, so that a slowly moving sun does
    // not cause constant repainting.
    return !light || !Window::isOpen() || !builder_ || (!isBusy_ && dot(towards(*light), toSun_) > 0.9998f);
}

void Terrain::updated()
{
    if (!isReady_ || isBusy_ || isPainted()) return;
    // Repaint when the light has turned, slowly or with a change of the zone.
    const Light* const light = sun();
    const Vec3 now = towards(*light);
    // Stored before the painting is done; until then `isBusy_` makes isPainted() return false.
    toSun_ = now;
    const auto pictures = std::make_shared<std::vector<Held<Picture>>>();
    inBackground([this, pictures, now, shadow = light->shadowStrength] { *pictures = builder_->paint(now, shadow); },
                 [this, pictures] {
                     // A piece may have been destroyed during the painting, hence the check of
                     // each reference.
                     for (size_t i = 0; i < std::min(pictures->size(), pieces_.size()); ++i)
                         if (pieces_[i]) pieces_[i]->get<Model>()->mesh->picture = (*pictures)[i];
                 });
}

void Terrain::destroyed()
{
    // The worker uses `this` and `builder_`, so it must end before they go.
    if (thread_.joinable()) thread_.join();
    if (isReady_) Navigation::use(nullptr);
}
