#pragma once

#include "engine/ModelFile.h"

#include <string>

/// Reads a binary glTF 2.0 file (".glb"). Mirrors its coordinates, so that X points to the right. Throws std::runtime_error if
/// the model cannot be read. Only logs damaged pictures.
Held<ModelFile> readGltf(std::string bytes);
