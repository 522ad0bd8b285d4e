/*
 * Parses a model's effects from JSON text, or returns null if `files` yields none.
 */
#include "world/effects/ModelFxData.h"

Held<ModelFxData> ModelFxData::from(const AssetFiles& files, const std::string& path)
{
    const auto text = files(path);
    return text ? std::make_shared<ModelFxData>(fromJson<ModelFxData>(Json::parse(*text))) : nullptr;
}
