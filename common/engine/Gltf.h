#pragma once

#include "engine/ModelFile.h"

#include <string>

/// What is in a glTF 2.0 file of one piece, ".glb", in our own terms: metres, X to the right, and bones without a size of
/// their own, however the file counts. Meshes are named as their nodes are. Throws std::runtime_error, with what is
/// wrong, when the file is damaged.
Held<ModelFile> readGltf(std::string bytes);
