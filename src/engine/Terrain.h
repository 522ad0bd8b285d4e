#pragma once

#include "engine/Component.h"
#include "engine/TerrainPlan.h"

#include <thread>

struct TerrainParts;
class TerrainBuilder;

/// The ground of a zone, and what stands on it. Of a few lines in the scene's file it makes what shows, what rays meet, and
/// where one can walk:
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
/// It is built in the background; the scene counts as loaded when it is there. Its colours are painted when there is a
/// window to see them in. Ground is on layer 0, and the surface of its water on one of its own.
class Terrain : public Component, public TerrainPlan
{
public:
    static constexpr int waterLayer = 4;

    LAYOUT_FIELDS()

    Terrain();
    ~Terrain() override;

    bool isReady() const { return isReady_; }
    /// The shadows on it lie as the light falls now, or nobody can see them.
    bool isPainted() const;

    /// How far along a ray the ground begins, or its length. What stands on the ground does not count.
    static float sight(const Ray& ray, float length);

protected:
    void created() override;
    void started() override;
    void updated() override;
    void destroyed() override;

private:
    void show(const TerrainParts& parts);
    /// Runs it in the background, then `done` here.
    void inBackground(std::function<void()> work, std::function<void()> done);

    std::shared_ptr<TerrainBuilder> builder_;
    std::shared_ptr<void> loading_; // the scene waits for it
    std::vector<Ref<GameObject>> pieces_;
    Vec3 toSun_; // with the shadows of this sun it was painted; zero: nobody has seen it yet
    bool isReady_ = false, isBusy_ = false;
    std::jthread thread_;
};
