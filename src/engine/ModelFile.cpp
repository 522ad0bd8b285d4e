/*
 * Finds clips, bones and meshes by name and lets layouts refer to meshes and model files by path.
 */
#include "engine/ModelFile.h"

#include "engine/Json.h"
#include "engine/Log.h"

const Clip* ModelFile::findClip(std::string_view name) const
{
    const auto found = std::ranges::find(clips, name, &Clip::name);
    return found == clips.end() ? nullptr : &*found;
}

// The result is an index into bones, or -1 if none has the name.
int ModelFile::findBone(std::string_view name) const
{
    const auto found = std::ranges::find(bones, name, &Bone::name);
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

Held<ModelFile> ModelFile::from(const AssetFiles& files, const std::string& path)
{
    throw std::runtime_error("model files cannot be read yet");
}

// The part after '#' names a mesh in the file; without it the first in the container is taken. A
// file that is absent or has no meshes gives null without a message here, an unknown name also
// logs an error.
Held<Mesh> loadMesh(const std::string& path)
{
    const size_t hash = path.find('#');
    const auto file = Assets::load<ModelFile>(path.substr(0, hash));
    if (!file || file->meshes.empty()) return nullptr;
    const auto found = hash == std::string::npos ? file->meshes.begin() : file->meshes.find(path.substr(hash + 1));
    if (found != file->meshes.end()) return Held<Mesh>(file, found->second.get());
    Log::error("There is no mesh \"" + path + "\".");
    return nullptr;
}

void fromJson(const Json& json, Held<Mesh>& mesh) { mesh = loadMesh(json.toText()); }
void fromJson(const Json& json, Held<ModelFile>& file) { file = Assets::load<ModelFile>(json.toText()); }
