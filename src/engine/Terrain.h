#pragma once

#include "engine/Component.h"
#include "engine/Physics.h"
#include "engine/TerrainPlan.h"

#include <thread>

class Camera;
struct TerrainParts;
class TerrainBuilder;

/// Terrain of a zone with its objects: builds meshes, colliders and the navmesh from a few lines in the scene's file:
///
///     {"components": {"Terrain": {
///         "size": 200, "seed": 5, "water": -0.7,
///         "hills": {"height": 3.2, "width": 34}, "rim": {"height": 24, "width": 34},
///         "flats": [{"at": [100, 104], "radius": 24, "height": 1.6}],
///         "roads": [{"width": 4, "points": [[100, 200], [100, 104], [100, 0]]}],
///         "things": [{"model": "House", "at": [89, 112], "turn": 155}],
///         "scatter": [{"models": ["Pine"], "count": 260, "above": 3.5, "apart": 3.4, "scale": [0.9, 1.7]}]
///     }}}
///
/// Built on a background thread; the scene counts as loaded afterwards. Textures with baked shadows are painted only with a
/// window. The ground is on layer 0, the water surface on `waterLayer`.
class Terrain : public Component, public TerrainPlan
{
public:
    static constexpr int waterLayer = 4;

    LAYOUT_FIELDS()

    Terrain();
    ~Terrain() override;

    bool isReady() const { return isReady_; }
    /// Whether the baked shadows match the direction of the light. Always true without a light or a window. Valid once
    /// isReady().
    bool isPainted() const;

    /// Returns the distance along `ray` to the zone's ground, at most `length`. Ignores objects on the ground, the rock of a
    /// cave, which is cut away for the camera, and the ground outside the zone, which has no collider.
    static float sight(const Ray& ray, float length);
    /// Returns the point of the ground, or of an object on it, that `camera` shows along `ray`: the ray passes through rock that
    /// is cut away.
    static std::optional<RayHit> pick(const Ray& ray, const Camera& camera);

protected:
    void created() override;
    void started() override;
    void updated() override;
    void destroyed() override;

private:
    void show(const TerrainParts& parts);
    /// Runs `work` on a background thread, then `done` on the main thread.
    void inBackground(std::function<void()> work, std::function<void()> done);

    std::shared_ptr<TerrainBuilder> builder_;
    std::shared_ptr<void> loading_; // keeps the scene loading while it is held
    std::vector<Ref<GameObject>> pieces_;
    Vec3 toSun_; // direction to the sun of the baked shadows; zero: not painted yet
    bool isReady_ = false, isBusy_ = false;
    std::jthread thread_;
};
