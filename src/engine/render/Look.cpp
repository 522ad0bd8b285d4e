/*
 * Loads a material from the JSON file beside `path`: "Rock.mat" reads "Rock.json". Without that
 * file, the result is null.
 */
#include "engine/render/Look.h"

#include "engine/Layout.h"

Held<Material> Material::from(const AssetFiles& files, const std::string& path)
{
    const auto text = files(path.substr(0, path.rfind('.')) + ".json");
    if (!text) return nullptr;
    const auto material = std::make_shared<Material>();
    fromJson(Json::parse(*text), material->look);
    return material;
}
