#pragma once

#include "engine/ModelFile.h"

#include <string>

/// Reads a binary glTF 2.0 file (".glb") and converts it to metres, X to the right, and bones without scale at rest. Meshes get
/// the names of their nodes. Throws std::runtime_error if the file is damaged.
Held<ModelFile> readGltf(std::string bytes);
