#pragma once

#include "engine/Fields.h"
#include "engine/Math.h"
#include "engine/render/Picture.h"

/// How an object shows, whatever its mesh: the properties of its materials.
struct Look
{
    Color tint;              // with an alpha below 1 it is see-through
    Color flash{1, 1, 1, 0}; // covers its colours by this alpha
    Color outline{0, 0, 0, 1};
    float outlineWidth = 0; // in metres
    Held<Picture> picture;  // in the place of the mesh's
    Rect part{0, 0, 1, 1};  // of the picture
    float cutoff = 0;       // what is more see-through than this does not show at all
    bool unlit = false;     // neither light nor fog
    bool adds = false;      // its light is added to what is behind
    float bend = 0;         // hot air: what is behind it shows up to so many pixels away

    FIELDS(tint, flash, outline, outlineWidth, picture, part, cutoff, unlit, adds, bend)
};

/// A look that has a file of its own, as "Character/…/Body_Blue.json": {"tint": "#4060A0"}.
class Material : public Asset
{
public:
    Look look;
    static Held<Material> from(const AssetFiles& files, const std::string& path);
};
