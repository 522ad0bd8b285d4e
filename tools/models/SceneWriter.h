#pragma once

#include "engine/Math.h"

#include <filesystem>
#include <nlohmann/json.hpp>

// Writer for generated scene files.

using Json = nlohmann::ordered_json;

/// Rounds a value to a multiple of 1 / `parts`. Whole numbers become JSON integers.
Json rounded(float value, double parts = 10);

/// Writes a JSON file, with as many array elements per line as fit.
void writeJson(const std::filesystem::path& path, const Json& json);

/// Writes content/scenes/`name`.json. Keeps the child objects of the existing file that have an AudioSource, because sounds are
/// added by hand.
void writeScene(const std::filesystem::path& content, const std::string& name, Json scene);
