#pragma once

#include "engine/Json.h"
#include "engine/Math.h"
#include "engine/render/Picture.h"

#include <map>
#include <string>
#include <string_view>

/// Widths at the four sides of a rectangle, in pixels.
struct Edges
{
    int left = 0, bottom = 0, right = 0, top = 0;

    FIELDS(left, bottom, right, top)
    friend bool operator==(const Edges&, const Edges&) = default;
};

/// Region of an atlas, in pixels from the top left of its picture.
struct AtlasSprite
{
    int x = 0, y = 0, width = 0, height = 0;
    Edges border;          // for nine-slice scaling: keeps its width when the sprite is stretched
    Edges padding;         // transparent margin that was cropped from the picture
    int pixelsPerUnit = 1; // more than 1 keeps thin lines sharp on large screens

    FIELDS(x, y, width, height, border, padding, pixelsPerUnit)
};

/// Sprite atlas: a picture with named regions. A JSON file beside the picture lists them, for example "Common.json" for
/// "Common.png":
///
///     {"ui_check": {"x": 2, "y": 2, "width": 32, "height": 32, "border": {"left": 8, "right": 8}}, …}
class Atlas : public Asset
{
public:
    std::map<std::string, AtlasSprite, std::less<>> sprites;

    explicit Atlas(Held<Picture> picture) : picture_(std::move(picture)) {}
    /// Loads an atlas from its picture (".png") and its description (".json"). `path`: the common path of both files, with any
    /// extension.
    static Held<Atlas> from(const AssetFiles& files, const std::string& path);
    std::vector<Held<Asset>> parts() const override { return {picture_}; }

    const Held<Picture>& picture() const { return picture_; }
    const AtlasSprite* find(std::string_view name) const;
    /// Returns the sprite's region in texture coordinates, 0 to 1.
    Rect uv(const AtlasSprite& sprite) const;

private:
    Held<Picture> picture_;
};

/// Loads the atlas whose picture has the path `json`. Null, with an error in the log, on failure.
void fromJson(const Json& json, Held<Atlas>& atlas);
