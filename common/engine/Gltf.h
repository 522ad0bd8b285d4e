#pragma once

#include "engine/ModelFile.h"

#include <string>

/// Reads a binary glTF 2.0 file (".glb"). Converts it to metres, with X to the right, and removes the scale of the bones' rest
/// pose. Meshes get the names of their nodes. Throws std::runtime_error if the file is damaged.
Held<ModelFile> readGltf(std::string bytes);
