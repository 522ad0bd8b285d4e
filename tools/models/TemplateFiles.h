#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

/// Writes a JSON file with a template or an animation controller. Animation states have a line each.
void write(const std::filesystem::path& path, const Json& json);
