#pragma once

#include "engine/Landscape.h"

#include <optional>
#include <string>
#include <vector>

/// What a scene's file says of the ground of a zone, and of what stands on it. See Terrain, which shows it.
struct TerrainPlan : Landscape
{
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

    std::string models = "Models/Things.glb";
    std::vector<Thing> things;
    std::vector<Scatter> scatter;

    FIELDS(models, things, scatter)
};
