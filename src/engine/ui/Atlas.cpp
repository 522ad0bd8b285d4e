#include "engine/ui/Atlas.h"

Held<Atlas> Atlas::from(const AssetFiles& files, const std::string& path)
{
    const std::string stem = path.substr(0, path.rfind('.'));
    const Held<Picture> picture = Picture::from(files, stem + ".png");
    const auto list = files(stem + ".json");
    if (!picture || !list) return nullptr;
    const auto atlas = std::make_shared<Atlas>(picture);
    fromJson(Json::parse(*list), atlas->sprites);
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
    return {x / width, 1 - (y + static_cast<float>(sprite.height)) / height,
            (x + static_cast<float>(sprite.width)) / width, 1 - y / height};
}

void fromJson(const Json& json, Held<Atlas>& atlas) { atlas = Assets::load<Atlas>(json.toText()); }
