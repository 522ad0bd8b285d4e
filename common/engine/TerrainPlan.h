#pragma once

#include "engine/Landscape.h"

#include <optional>
#include <string>
#include <vector>

/// Ground of a zone and the objects on it, from the scene file. Terrain displays them.
struct TerrainPlan : Landscape
{
    /// A placed mesh of the model file. A mesh with the same name and the suffix ".solid" is its collision mesh.
    struct Thing
    {
        std::string model;
        Vec2 at;
        float turn = 0, scale = 1;   // degrees
        std::optional<float> height; // none: on the ground
        // An object with a name, with its own layer, or higher than a character is a separate child of the terrain: raycasts
        // hit its exact mesh, and it can fade or be deactivated. All others are merged.
        std::string name, tag;
        int layer = 0;
        FIELDS(model, at, turn, scale, height, name, tag, layer)
    };
    /// Randomly placed objects, such as trees or grass, outside roads and rivers.
    struct Scatter
    {
        std::vector<std::string> models;
        int count = 0;
        float above = 0, below = 1000; // allowed height of the ground above the water
        float apart = 1;
        float patches = 0; // size of the clusters in metres; 0: evenly distributed
        Vec2 scale{1, 1};  // smallest and largest
        int layer = 0;
        int step = -1; // detail level 0 to 2, below "QualitySettingStep_0" …, which settings switch off; -1: always on
        FIELDS(models, count, above, below, apart, patches, scale, layer, step)
    };

    std::string models = "Models/Things.glb";
    std::vector<Thing> things;
    std::vector<Scatter> scatter;

    FIELDS(models, things, scatter)
};
