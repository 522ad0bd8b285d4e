#pragma once

#include "engine/Component.h"
#include "engine/Landscape.h"
#include "engine/Navigation.h"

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
class Terrain : public Component, public Landscape
{
public:
    /// A mesh of the model file. Where there is one of the same name with ".solid", bodies meet that.
    struct Thing
    {
        std::string model;
        Vec2 at;
        float turn = 0, scale = 1;   // degrees
        std::optional<float> height; // none: it stands on the ground
        // One with a name, on a layer of its own, or higher than a person, is an object below the terrain; rays meet its
        // mesh there, and it can fade or be switched off. All others are joined.
        std::string name, tag;
        int layer = 0;
        FIELDS(model, at, turn, scale, height, name, tag, layer)
    };
    /// Many things, anywhere but on roads, flats, and one another.
    struct Scatter
    {
        std::vector<std::string> models;
        int count = 0;
        float above = 0, below = 1000; // only where the ground is as high as this over the water
        float apart = 1;
        float patches = 0; // how large they are; 0: they stand everywhere alike
        Vec2 scale{1, 1};  // from … to
        int layer = 0;
        int step = -1; // from 0 to 2: below the object "QualitySettingStep_0" and so on, which settings switch off
        FIELDS(models, count, above, below, apart, patches, scale, layer, step)
    };

    static constexpr int waterLayer = 4;

    std::string models = "Models/Things.glb";
    std::vector<Thing> things;
    std::vector<Scatter> scatter;

    LAYOUT_FIELDS(models, things, scatter)

    Terrain();
    ~Terrain() override;

    bool isReady() const { return isReady_; }
    /// The shadows on it lie as the light falls now, or nobody can see them.
    bool isPainted() const;

    /// How far along a ray the ground begins, or its length. What stands on the ground does not count.
    static float sight(const Ray& ray, float length);

    /// Where one can walk in a scene, without the scene: for who runs a world and does not show it. Any thread; none when
    /// the scene has no Terrain.
    static std::shared_ptr<Navigation::Built> navigationOf(const std::string& scene);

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
