/*
 * Paints the sky as a single mesh with coloured vertices. created() adds the model that shows it;
 * afterUpdated() compares the fog colour, the light's direction and the zenith colour with those
 * of the last mesh and calls make() when one differs. make() puts the air gradient at 300 metres,
 * the sun disc at 294 and the hills at 282 and 270, so that each layer lies in front of the one
 * before.
 */
#include "engine/Sky.h"

#include "engine/Landscape.h"
#include "engine/LayoutBuilder.h"
#include "engine/Light.h"
#include "engine/Model.h"

namespace
{
COMPONENT(Sky)

constexpr float far = 300; // metres; beyond all other objects

/// Returns the unit vector for an azimuth (degrees from Z towards X) and an elevation above the horizon.
Vec3 direction(float around, float up)
{
    // Pi / 180. An azimuth of 90 at elevation 0 gives (1, 0, 0).
    constexpr float radians = 0.0174532925f;
    const float flat = std::cos(up * radians);
    return {std::sin(around * radians) * flat, std::sin(up * radians), std::cos(around * radians) * flat};
}

/// Mesh builder for surfaces that are seen from the inside.
struct Dome
{
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();

    uint32_t add(Vec3 place, const Color& color)
    {
        // Clamped first, because a part above 1 would not fit a byte. 0.5 becomes 127.5 and rounds
        // to 128.
        auto byte = [](float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
        MeshVertex vertex;
        vertex.position = place;
        vertex.color = {byte(color.r), byte(color.g), byte(color.b), 255};
        mesh->vertices.push_back(vertex);
        return static_cast<uint32_t>(mesh->vertices.size() - 1);
    }
    /// Adds the triangles between an upper and a lower row of `count` vertices.
    void join(uint32_t upper, uint32_t lower, uint32_t count)
    {
        // Makes count - 1 quads of two triangles each. The ring closes only because the last
        // vertex of a row lies on the first.
        for (uint32_t i = 0; i + 1 < count; ++i)
            for (const uint32_t corner : {lower + i, lower + i + 1, upper + i, upper + i, lower + i + 1, upper + i + 1})
                mesh->corners.push_back(corner);
    }
};
} // namespace

void Sky::created()
{
    model_ = object()->add<Model>();
    model_->look.unlit = true;
    model_->castsShadow = false;
    model_->isAroundCamera = true;
    // Without a mesh, the first afterUpdated() is sure to build one.
    model_->setMesh(nullptr);
}

void Sky::afterUpdated()
{
    const Color horizon = Atmosphere::current().fog;
    // With no light, the sun stays where it was last.
    float sunAngle = sunAngle_;
    if (!Light::all().empty()) {
        const Vec3 light = Light::all().front()->object()->worldRotation() * Vec3(0, 0, 1);
        // The sun stands opposite to the way the light shines, hence the minus signs: light along
        // +X gives -90 degrees, the side of -X.
        sunAngle = std::atan2(-light.x, -light.z) * 57.2957795f;
    }
    // A change of the other fields shows with the next rebuild.
    if (model_->mesh && horizon == horizon_ && sunAngle == sunAngle_ && zenith == zenith_) return;
    horizon_ = horizon;
    zenith_ = zenith;
    sunAngle_ = sunAngle;
    model_->setMesh(make(horizon, sunAngle));
}

Held<Mesh> Sky::make(Color horizon, float sunAngle) const
{
    constexpr uint32_t around = 97; // vertices in a ring; the last repeats the first
    // 96 steps of 3.75 degrees; index 96 gives 360, the place of index 0.
    auto angle = [](uint32_t i) { return static_cast<float>(i) * 360 / (around - 1); };
    Dome dome;

    // Air gradient, brighter around the sun.
    uint32_t above = 0;
    // Rows run from top to bottom, closer together near the horizon, where the square root below
    // changes the colour fastest.
    for (const float up : {90.0f, 55.0f, 32.0f, 18.0f, 8.0f, 0.0f, -12.0f, -90.0f}) {
        const auto first = static_cast<uint32_t>(dome.mesh->vertices.size());
        for (uint32_t i = 0; i < around; ++i) {
            // Full zenith colour from 60 degrees up, pure fog colour from the horizon down. At 18
            // degrees the height is 0.3 and its root 0.55, so a little over half is zenith.
            const float height = std::clamp(up / 60, 0.0f, 1.0f);
            Color color = lerp(horizon, zenith, std::sqrt(height));
            // Without the max, the even power would add a second glow opposite the sun. The glow
            // is 45% at the sun and under 1% at 60 degrees from it.
            const float toSun = std::max(0.0f, dot(direction(angle(i), up), direction(sunAngle, sunHeight)));
            color = lerp(color, sun, std::pow(toSun, 6.0f) * 0.45f);
            dome.add(direction(angle(i), up) * far, color);
        }
        // The first row has none above it to join.
        if (up < 90) dome.join(above, first, around);
        above = first;
    }

    const Vec3 middle = direction(sunAngle, sunHeight), right = direction(sunAngle + 90, 0), up = cross(middle, right);
    // The factor is pi / 360: it halves the diameter and turns it into radians. 8 degrees give
    // tan(4°) * 300, about 21 metres.
    const float size = std::tan(sunSize * 0.00872664626f) * far;
    constexpr uint32_t corners = 28;
    const uint32_t centre = dome.add(middle * (far * 0.98f), sun);
    for (uint32_t i = 0; i < corners; ++i) {
        // Used as a point on a circle: x is the sine and z the cosine.
        const Vec3 out = direction(static_cast<float>(i) * 360 / corners, 0);
        dome.add(middle * (far * 0.98f) + (right * out.x + up * out.z) * size, sun);
    }
    // The rim runs clockwise from the top as seen from the middle, so the next corner is named
    // before the current one to match the winding of join().
    for (uint32_t i = 0; i < corners; ++i)
        dome.mesh->corners.insert(dome.mesh->corners.end(), {centre, centre + 1 + (i + 1) % corners, centre + 1 + i});

    // Two ranges of hills; the farther one is paler.
    for (const int range : {0, 1}) {
        const float distance = far * (range ? 0.9f : 0.94f);
        const Color top = lerp(horizon, hills, range ? 1.0f : 0.55f), foot = lerp(horizon, hills, range ? 0.45f : 0.1f);
        const auto first = static_cast<uint32_t>(dome.mesh->vertices.size());
        auto peak = [&](uint32_t i) {
            // Gives the last vertex the height of the first, so the range has no step where it
            // closes.
            const int at = static_cast<int>(i % (around - 1));
            // Dividing by 3 and 8 lets neighbouring vertices share a value, which makes broad
            // shapes; those weigh more than the fine ones.
            const float rough =
                noiseAt(at, range, 3) * 0.2f + noiseAt(at / 3, range, 5) * 0.35f + noiseAt(at / 8, range, 7) * 0.45f;
            // At a rough of 0.5 and a hillHeight of 11 the near range rises 6.6 degrees and the
            // far one 9.9, so the far one shows above it.
            return hillHeight * (range ? 0.35f + 0.5f * rough : 0.6f + 0.6f * rough);
        };
        for (uint32_t i = 0; i < around; ++i) dome.add(direction(angle(i), peak(i)) * distance, top);
        for (uint32_t i = 0; i < around; ++i) dome.add(direction(angle(i), -4) * distance, foot);
        dome.join(first, first + around, around);
    }
    return dome.mesh;
}
