/*
 * Turns the active models and billboards into a list of draw calls for one camera, and converts
 * between world and screen. draw() first sets up the matrix and lighting, then selects models and
 * updates their skeletons, and only then creates mesh and shadow calls, with billboards last. The
 * calls hold plain pointers to meshes, looks and bones, which must stay alive until the list is
 * drawn. matrix(), ray() and toScreen() share the same eye, view angle and aspect ratio, so a
 * change to one projection must be made in the others.
 */
#include "engine/Camera.h"

#include "engine/Billboard.h"
#include "engine/LayoutBuilder.h"
#include "engine/Light.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/render/DrawingOrder.h"
#include "engine/Skeleton.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(Camera)

constinit std::vector<Camera*> cameras; // the active ones

/// View frustum of a camera, for frustum culling.
class Frustum
{
public:
    explicit Frustum(const Matrix& camera)
    {
        // Each side as a plane: row 3 of the matrix plus or minus another row.
        auto row = [&](size_t i) {
            return std::array{camera.columns[i], camera.columns[4 + i], camera.columns[8 + i], camera.columns[12 + i]};
        };
        const auto last = row(3);
        for (size_t side = 0; side < sides_.size(); ++side) {
            // Sides 0 and 1 use row 0, 2 and 3 row 1, 4 and 5 row 2. For a point inside, side 0
            // gives w + x > 0 and side 1 gives w - x > 0. The planes are not normalized, as only
            // the sign matters.
            const auto other = row(side / 2);
            const float sign = side % 2 ? -1.0f : 1.0f;
            for (size_t i = 0; i < 4; ++i) sides_[side][i] = last[i] + sign * other[i];
        }
    }
    bool shows(const Box& box) const
    {
        // A box is rejected only if it lies wholly outside one plane. One just beyond an edge of
        // the frustum can still pass, which costs a draw call but never hides something visible.
        return std::ranges::all_of(sides_, [&](const auto& side) {
            // The corner of the box that is farthest inside the plane.
            return side[0] * (side[0] > 0 ? box.high.x : box.low.x) + side[1] * (side[1] > 0 ? box.high.y : box.low.y) +
                       side[2] * (side[2] > 0 ? box.high.z : box.low.z) + side[3] >
                   0;
        });
    }

private:
    std::array<std::array<float, 4>, 6> sides_{};
};

/// Level of detail: size on the screen, as a share of the screen's height, below which an object uses its simplified mesh.
constexpr float detail = 1.8f / 16;
constexpr float shadowsUpTo = 30; // metres

/// Plane of the ground, on which a shadow lies.
struct GroundPlane
{
    Vec3 point, normal{0, 1, 0};

    explicit GroundPlane(Vec3 foot) : point(foot)
    {
        // The ray starts half a metre above the foot, so that a foot slightly below the surface
        // still finds it. Without a hit, the plane stays level and goes through the foot.
        if (const auto hit = Physics::ray({foot + Vec3(0, 0.5f, 0), {0, -1, 0}}, 20, 1)) {
            point = hit->point;
            normal = hit->normal;
        }
    }
};

/// Returns the light on the camera's object or its descendants, or else the first light that shines on one of the camera's
/// layers. Null if there is none.
const Light* lightOf(const Camera& camera)
{
    // A light of the camera's own wins without a check of its layers.
    if (const auto own = camera.object()->getBelow<Light>()) return own.get();
    const auto& lights = Light::all();
    const auto found = std::ranges::find_if(lights, [&](const Light* light) { return light->layers & camera.layers; });
    return found == lights.end() ? nullptr : *found;
}

Lighting lightingFor(const Camera& camera)
{
    const Atmosphere& air = Atmosphere::current();
    Lighting lighting;
    lighting.sky = air.sky;
    lighting.ground = air.ground;
    lighting.sun = {0, 0, 0, 1};
    if (air.hasFog && camera.hasFog) {
        lighting.fog = air.fog.withAlpha(1);
        lighting.fogStart = air.fogStart;
        lighting.fogEnd = air.fogEnd;
    }
    if (const Light* const light = lightOf(camera)) {
        const Color& c = light->color;
        // A light shines along its object's z axis, so the direction towards it is the negated
        // axis: (0, 0, -1) for an unrotated light.
        lighting.toSun = -(light->object()->worldRotation() * Vec3(0, 0, 1));
        lighting.sun = {c.r * light->intensity, c.g * light->intensity, c.b * light->intensity, 1};
        lighting.shadow = Camera::hasShadows ? light->shadowStrength : 0;
    }
    return lighting;
}
} // namespace

Ref<Camera> Camera::main()
{
    // If several active cameras have isMain set, the one enabled first is found.
    const auto found = std::ranges::find(cameras, true, &Camera::isMain);
    return found == cameras.end() ? nullptr : *found;
}

// Registration happens once, while enabling only changes the list that main() searches. This is
// why drawFrame() checks isActive() itself; render() draws without that check.
void Camera::created() { Renderer::addCamera(Renderer::Camera(this, &Camera::drawFrame)); }
void Camera::enabled() { cameras.push_back(this); }
void Camera::disabled() { std::erase(cameras, this); }

// ---- From the world to the screen

Vec3 Camera::eye() const { return object()->worldPosition() + object()->worldRotation() * offset; }

Vec2 Camera::pixels() const
{
    if (target) return {static_cast<float>(target->width()), static_cast<float>(target->height())};
    return {static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
}

Matrix Camera::matrix() const
{
    // The scale of the object is ignored.
    const Quat back = object()->worldRotation().inverse();
    const Vec3 x = back * Vec3(1, 0, 0), y = back * Vec3(0, 1, 0), z = back * Vec3(0, 0, 1), o = -(back * eye());
    const Matrix view{{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, o.x, o.y, o.z, 1}};

    // The factor is pi / 360, which halves the angle and converts it from degrees to radians. With
    // 60 degrees, high is 1.732, and on a 16:9 picture wide is 0.974. Depth runs from -1 at
    // nearest to 1 at farthest after the division by w, which is the distance along the view axis.
    const float high = 1 / std::tan(angle * 0.00872664626f), wide = high * pixels().y / pixels().x;
    const float depth = farthest - nearest;
    const Matrix projection{{wide, 0, 0, 0, 0, high, 0, 0, 0, 0, (farthest + nearest) / depth, 1, 0, 0,
                             -2 * farthest * nearest / depth, 0}};
    return projection * view;
}

Ray Camera::ray(Vec2 pixel) const
{
    const float high = std::tan(angle * 0.00872664626f), wide = high * pixels().x / pixels().y;
    // Pixel (0, 0) is the bottom left corner, as y grows upwards. The centre of the picture gives
    // (0, 0, 1), straight ahead.
    const Vec3 direction((pixel.x / pixels().x * 2 - 1) * wide, (pixel.y / pixels().y * 2 - 1) * high, 1);
    return {eye(), object()->worldRotation() * direction.normalized()};
}

std::optional<Vec2> Camera::toScreen(Vec3 point) const
{
    const Vec3 seen = object()->worldRotation().inverse() * (point - eye());
    // Points behind the camera must stop here, because dividing by a negative depth would mirror
    // them onto the screen. Points beside the view still return a position, which lies outside the
    // picture.
    if (seen.z < nearest) return std::nullopt;
    const float high = std::tan(angle * 0.00872664626f) * seen.z, wide = high * pixels().x / pixels().y;
    return Vec2{(seen.x / wide + 1) / 2 * pixels().x, (seen.y / high + 1) / 2 * pixels().y};
}

// ---- Drawing

void Camera::render()
{
    DrawList list;
    draw(list);
    Renderer::draw(list);
}

void Camera::drawFrame(DrawList& list)
{
    if (isActive()) draw(list);
}

void Camera::draw(DrawList& list)
{
    list.order = order;
    list.target = target;
    list.clear = background;
    list.hasDepth = true;
    list.moves = true;
    list.camera = matrix();
    list.lighting = lightingFor(*this);

    const Frustum frustum(list.camera);
    const Vec3 eye = list.lighting.eye = this->eye();
    list.subject = subject;
    const float perMetre = 1 / (2 * std::tan(angle * 0.00872664626f)); // screen heights of 1 m at a distance of 1 m

    // Update the skeletons first, because weapons and riders are attached to bones.
    struct Shown
    {
        Model* model;
        Ref<Skeleton> skeleton;
        Box bounds;
        float distance;
        bool isSeen, hasShadow;
    };
    std::vector<Shown> all;
    for (Model* model : Model::all()) {
        // layers is a bit mask: a model on layer 3 needs the bit with value 8.
        if (!model->shows || !model->mesh || !(layers >> model->object()->layer & 1)) continue;
        // Such a mesh is moved with the eye, so the camera never gets closer to it. It skips
        // culling and shadows, and counts as being at the farthest distance.
        if (model->isAroundCamera) {
            MeshCall call;
            call.mesh = model->mesh.get();
            call.look = &model->look;
            call.place = Matrix::scaleAndMove({1, 1, 1}, eye);
            call.distance = farthest;
            list.meshes.push_back(call);
            continue;
        }
        const Ref<Skeleton> skeleton = model->bentBy();
        const Box bounds = model->worldBounds();
        const float distance = (bounds.centre() - eye).length();
        const bool isSeen = frustum.shows(skeleton ? model->worldReach() : bounds);
        if (isSeen && isMain) model->seen_ = Time::frame();
        const bool hasShadow = model->castsShadow && !model->look.adds && !model->look.unlit &&
                               list.lighting.shadow > 0 && distance < shadowsUpTo;
        // A model outside the view is kept if it casts a shadow, since the shadow may fall inside
        // the view. The second loop then adds only its shadow call.
        if (!isSeen && !hasShadow) continue;
        if (skeleton) skeleton->show();
        all.push_back({model, skeleton, bounds, distance, isSeen, hasShadow});
    }

    std::map<const Skeleton*, GroundPlane> grounds; // one for all parts of a figure
    for (const auto& [model, skeleton, bounds, distance, isSeen, hasShadow] : all) {
        // A face uses the level of detail of its whole figure.
        const float figure =
            skeleton ? skeleton->object()->toWorld({0, 1.8f, 0}).y - skeleton->object()->worldPosition().y : 0;
        // At an angle of 60 degrees, perMetre is 0.866, so a size of 1.8 m falls below the limit
        // of 0.1125 beyond about 13.9 m. Limiting the distance to nearest avoids a division by
        // zero when the camera is at the centre of the bounds.
        const float size = std::max(bounds.size().length(), figure) * perMetre / std::max(distance, nearest);
        MeshCall call;
        call.mesh = size < detail ? model->mesh->lowDetail().get() : model->mesh.get();
        call.look = &model->look;
        call.place = Matrix::toWorld(skeleton ? *skeleton->object() : *model->object());
        if (skeleton) call.bones = &skeleton->matrices(model->mesh->skin);
        call.isFigure = skeleton || model->object()->getAbove<Skeleton>(); // including weapons
        call.distance = distance;
        if (model->isOnGround) call.distance += DrawingOrder::marks;
        if (model->object()->layer == Terrain::waterLayer) call.distance = DrawingOrder::water; // drawn before the rest
        if (isSeen) list.meshes.push_back(call);
        if (!hasShadow) continue;

        const GroundPlane ground =
            skeleton ? grounds.try_emplace(skeleton.get(), skeleton->object()->worldPosition()).first->second
                     : GroundPlane(Vec3(bounds.centre().x, bounds.low.y, bounds.centre().z));
        list.shadows.push_back(
            {model->mesh->lowDetail().get(),
             ShadowCall::flatten(list.lighting.toSun, ground.point + ground.normal * 0.02f, ground.normal) * call.place,
             call.bones});
    }
    const Quat turn = object()->worldRotation();
    const Billboard::Eye from{eye, turn * Vec3(1, 0, 0), turn * Vec3(0, 1, 0)};
    for (Billboard* effect : Billboard::all()) {
        if (!(layers >> effect->layer() & 1)) continue;
        const MeshCall call = effect->seenBy(from);
        // Culling has to come after seenBy(), because the bounds are known only once the mesh has
        // been built for this eye.
        if (call.mesh && frustum.shows(call.mesh->bounds())) list.meshes.push_back(call);
    }
}
