#include "engine/ui/Atlas.h"

#include "engine/Files.h"
#include "engine/Log.h"

Held<Atlas> Atlas::load(const std::filesystem::path& picture)
{
    const Held<Picture> loaded = Picture::load(picture);
    if (!loaded) return nullptr;
    const auto atlas = std::make_shared<Atlas>(loaded);
    const auto list = std::filesystem::path(picture).replace_extension(".json");
    try {
        fromJson(Json::parse(readFile(list)), atlas->sprites);
        return atlas;
    } catch (const std::runtime_error& error) {
        Log::error("cannot read the atlas " + list.string() + ": " + error.what());
        return nullptr;
    }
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
    return {x / width, 1 - (y + static_cast<float>(sprite.height)) / height,
            (x + static_cast<float>(sprite.width)) / width, 1 - y / height};
}

void fromJson(const Json& json, Held<Atlas>& atlas) { atlas = loadShared<Atlas>(json.toText()); }
