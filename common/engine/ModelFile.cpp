/*
 * Samples animation clips and finds the parts of a loaded model by name. Mesh references from JSON
 * go through loadMesh(), which loads the file as an asset and picks one named mesh or the merged
 * one from whole().
 */
#include "engine/ModelFile.h"

#include "engine/Gltf.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <mutex>

Transform between(const Transform& from, const Transform& to, float share)
{
    return {lerp(from.position, to.position, share), turn(from.rotation, to.rotation, share),
            lerp(from.scale, to.scale, share)};
}

// Blends the two stored poses around `time`, which is limited to the clip. With 2 bones and 8
// places there are 3 steps; halfway through, `at` is 1.5, so places 2 and 3 blend evenly with
// places 4 and 5. Fewer than two poses leave `bones` unchanged.
void Clip::pose(float time, std::vector<Transform>& bones) const
{
    if (bones.empty() || places.size() < 2 * bones.size()) return;
    const size_t steps = places.size() / bones.size() - 1;
    const float at = length > 0 ? within(time / length, 0, 1) * static_cast<float>(steps) : 0;
    // At the end of the clip `at` equals `steps`. The last step is then used with share 1, so `to`
    // stays inside `places`.
    const size_t step = std::min(static_cast<size_t>(at), steps - 1);
    const Transform *from = &places[step * bones.size()], *to = from + bones.size();
    for (Transform& bone : bones) bone = between(*from++, *to++, at - static_cast<float>(step));
}

const Clip* ModelFile::findClip(std::string_view name) const
{
    const auto found = std::ranges::find(clips, name, &Clip::name);
    return found == clips.end() ? nullptr : &*found;
}

int ModelFile::findBone(std::string_view name) const
{
    const auto found = std::ranges::find(bones, name, &Bone::name);
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

const Held<Mesh>& ModelFile::whole() const
{
    // One mutex serves all model files. It makes the first caller merge the meshes while others
    // wait for the stored result.
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    if (whole_ || meshes.empty()) return whole_;
    std::vector<Held<Mesh>> parts, bent;
    for (const auto& [name, mesh] : meshes) (mesh->skin ? bent : parts).push_back(mesh);
    return whole_ = joinMeshes(bent.empty() ? parts : bent);
}

Held<ModelFile> ModelFile::from(const AssetFiles& files, const std::string& path)
{
    auto bytes = files(path);
    return bytes ? readGltf(*std::move(bytes)) : nullptr;
}

Held<Mesh> loadMesh(const std::string& path)
{
    // Without '#', substr() takes the whole path as the file name and the merged mesh is used.
    const size_t hash = path.find('#');
    const auto file = Assets::load<ModelFile>(path.substr(0, hash));
    if (!file) return nullptr;
    Held<Mesh> mesh;
    if (hash == std::string::npos)
        Guard(path.c_str(), [&] { mesh = file->whole(); });
    else if (const auto found = file->meshes.find(path.substr(hash + 1)); found != file->meshes.end())
        mesh = found->second;
    if (mesh) return {file, mesh.get()}; // the pointer keeps the file alive
    Log::error("There is no mesh \"" + path + "\".");
    return nullptr;
}

void fromJson(const Json& json, Held<Mesh>& mesh) { mesh = loadMesh(json.toText()); }
void fromJson(const Json& json, Held<ModelFile>& file) { file = Assets::load<ModelFile>(json.toText()); }
