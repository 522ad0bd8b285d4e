#pragma once

#include "models/SceneWriter.h"
#include "models/Things.h"

#include <array>
#include <string>
#include <vector>

// Generated scenes of dungeons, raids and arenas. Scenes of one layout share their paths, gates and combat areas, and differ in
// light, ground, walls and objects.

/// Light of a scene, also for zones that share the scene of another zone: content/_ExtraBundles/LightingSwitcher.
struct SceneLight
{
    Color sky, ground; // ambient light from above and from below
    Color sun;
    float brightness = 0.8f;
    Color fog;
    int fogStart = 30, fogEnd = 160;
    Color zenith, hills; // of the sky; unused in caves

    float shadow = 0.42f;
    int pitch = 40, yaw = 150; // rotation of the sunlight
};

/// List of placed objects, in the JSON format of scenes.
class ThingList
{
public:
    ThingList& add(const std::string& model, Vec2 at, float turn = 0, float scale = 1);
    /// Adds an object on each side of the line x = `middle`, `aside` metres from it, with mirrored rotations.
    ThingList& both(const std::string& model, float middle, float aside, float z, float turn = 0, float scale = 1);
    /// Adds objects on a part of a circle, facing its centre. The angles are in degrees from north to east. Alternates between
    /// the models, and varies their sizes by up to `uneven`.
    ThingList& ring(const std::vector<std::string>& models, Vec2 centre, float radius, int count, float from = 0,
                    float to = 360, float scale = 1, float uneven = 0);
    /// Adds sections of a way along a road, every `spacing` metres.
    ThingList& along(const std::vector<Vec2>& road, const std::string& model, float spacing = 4);
    /// Adds objects beside a road, alternating between both sides.
    ThingList& beside(const std::vector<Vec2>& road, const std::string& model, float spacing, float aside,
                      float scale = 1);

    Json rows = Json::array();
};

/// The parts that scenes of every layout have.
struct DungeonStyle
{
    std::string scene;
    int seed = 1;
    SceneLight light;
    Json colors;         // of the ground
    std::string pattern; // of the ground: see Landscape::Pattern
    ThingList things;
    Json scatter = Json::array();
};

struct DungeonScene
{
    std::string name;
    SceneLight light;
    Json json;
};

/// Returns a scene. `terrain` and `children` contain the parts of its layout; `views`: pairs of points for the camera flight.
DungeonScene sceneOf(const DungeonStyle& style, Json terrain, Json children,
                     const std::vector<std::array<Vec3, 2>>& views);

/// Returns an entry of `scatter`.
Json scattered(const std::vector<std::string>& models, int count, float above, float below, float apart, Vec2 scale,
               int step = -1, float patches = 0);

std::vector<DungeonScene> caveScenes();
std::vector<DungeonScene> courtScenes();
std::vector<DungeonScene> valleyScenes();
