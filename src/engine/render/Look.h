#pragma once

#include "engine/Fields.h"
#include "engine/Math.h"
#include "engine/render/Picture.h"

/// Material properties of a model, such as its tint and texture.
struct Look
{
    Color tint;              // an alpha below 1 makes the model transparent
    Color flash{1, 1, 1, 0}; // blended over the colours by its alpha
    Color outline{0, 0, 0, 1};
    float outlineWidth = 0; // in metres
    Held<Picture> picture;  // texture that replaces the mesh's; null: the mesh's
    Rect part{0, 0, 1, 1};  // region of the picture
    float cutoff = 0;       // alpha test: pixels with a lower alpha are discarded
    bool unlit = false;     // without light and fog
    bool adds = false;      // additive blending
    float bend = 0;         // heat haze: distorts the background by up to this many pixels

    FIELDS(tint, flash, outline, outlineWidth, picture, part, cutoff, unlit, adds, bend)
};

/// Material from a JSON file with the fields of Look, for example {"tint": "#4060A0"}.
class Material : public Asset
{
public:
    Look look;
    static Held<Material> from(const AssetFiles& files, const std::string& path);
};
