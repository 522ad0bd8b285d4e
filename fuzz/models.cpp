// Fuzzes model files. Accepted files are checked as they would be drawn and animated.

#include "engine/Files.h"
#include "engine/Gltf.h"
#include "engine/Guard.h"
#include "engine/Log.h"

#include <cmath>
#include <cstdlib>

// Stubs for other parts of the engine.
void Log::write(Type, std::string_view, std::string) {}
// Null for every path, so that models do without assets from elsewhere.
Held<Asset> Assets::load(const std::string&, AssetReader) { return nullptr; }
Held<Asset> named(Held<Asset> asset, const std::string&) { return asset; }
// Other files look empty, which keeps the result dependent on the input alone.
std::string readFile(const std::filesystem::path&) { return {}; }
void logCaught(const char*, std::string_view) noexcept {}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    Held<ModelFile> file;
    try {
        file = readGltf({reinterpret_cast<const char*>(data), size});
        file->whole();
    } catch (const std::exception&) {
        // Without a file, reading itself failed. If only `whole()` threw, the file exists, and
        // what it has is checked all the same.
        if (!file) return 0;
    }
    for (const auto& [name, mesh] : file->meshes) {
        for (const uint32_t corner : mesh->corners)
            if (corner >= mesh->vertices.size()) std::abort();
        for (const MeshVertex& vertex : mesh->vertices)
            for (const uint8_t bone : vertex.bones)
                if (mesh->skin && bone >= mesh->skin->bones.size()) std::abort();
        // Comes after the checks, so that a bad index is found there first.
        mesh->lowDetail();
    }
    for (const Clip& clip : file->clips) {
        // At least two places for each bone: with 3 bones, a clip needs 6.
        if (clip.places.size() < 2 * file->bones.size()) std::abort();
        // One infinite or undefined coordinate is enough to make the length not finite.
        for (const Transform& place : clip.places)
            if (!std::isfinite(place.position.length())) std::abort();
    }
    return 0;
}
