/*
 * Loads a picture with its JSON list of named regions, drops the regions whose numbers fail a
 * limit check, and converts a region to texture coordinates. Callers look a region up with find()
 * and hand it to uv(), which scales it by the picture's size.
 */
#include "engine/ui/Atlas.h"

#include "engine/ContentLimits.h"
#include "engine/Log.h"

/// Whether each number of the sprite is within its limits.
static bool isSound(const AtlasSprite& sprite)
{
    const auto& [left, bottom, right, top] = sprite.border;
    const Edges& padding = sprite.padding;
    const auto [least, most] = std::minmax({sprite.x, sprite.y, sprite.width, sprite.height, left, bottom, right, top,
                                            padding.left, padding.bottom, padding.right, padding.top});
    return least >= 0 && most <= ContentLimits::largestPicture && sprite.pixelsPerUnit > 0;
}

Held<Atlas> Atlas::from(const AssetFiles& files, const std::string& path)
{
    // A path without a dot stays whole, since rfind() then returns npos.
    const std::string stem = path.substr(0, path.rfind('.'));
    const Held<Picture> picture = Picture::from(files, stem + ".png");
    const auto list = files(stem + ".json");
    if (!picture || !list) return nullptr;
    const auto atlas = std::make_shared<Atlas>(picture);
    fromJson(Json::parse(*list), atlas->sprites);
    // The exchange empties the map, and the loop puts back the entries that pass, so a bad entry
    // costs only itself.
    for (const auto& [name, sprite] : std::exchange(atlas->sprites, {}))
        if (isSound(sprite))
            atlas->sprites.emplace(name, sprite);
        else
            Log::error(path + " has no sprite at \"" + name + "\".");
    return atlas;
}

const AtlasSprite* Atlas::find(std::string_view name) const
{
    const auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : &found->second;
}

Rect Atlas::uv(const AtlasSprite& sprite) const
{
    const auto width = static_cast<float>(picture_->width()), height = static_cast<float>(picture_->height());
    const auto x = static_cast<float>(sprite.x), y = static_cast<float>(sprite.y);
    // Rows count down from the top but v grows upwards, hence the flip: y 2 and height 32 in a
    // picture 128 high give v from 0.734 to 0.984.
    return {x / width, 1 - (y + static_cast<float>(sprite.height)) / height,
            (x + static_cast<float>(sprite.width)) / width, 1 - y / height};
}

void fromJson(const Json& json, Held<Atlas>& atlas) { atlas = Assets::load<Atlas>(json.toText()); }
