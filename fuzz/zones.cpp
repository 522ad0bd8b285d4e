// Fuzzes zone scenes: terrain, objects, textures and navmesh are built, or the scene is rejected.

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/ModelFile.h"
#include "engine/TerrainBuilder.h"
#include "Lies.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    Log::printInformation(false);
    static const Json honest = Json::parse(R"({
        "size": 40, "seed": 5, "water": -0.7, "indoors": true,
        "hills": {"height": 3, "width": 34}, "rim": {"height": 24, "width": 12},
        "flats": [{"at": [20, 24], "radius": 6, "height": 1.6}],
        "rivers": [{"width": 4, "depth": 2, "points": [[0, 10], [40, 10]]}],
        "roads": [{"width": 4, "points": [[20, 40], [20, 24], [20, 0]]}],
        "things": [{"model": "Stone", "at": [18, 22], "turn": 155, "scale": 2, "layer": 3},
                   {"model": "Stone", "at": [20, 10], "height": 0.5, "name": "Bridge"}],
        "scatter": [{"models": ["Stone"], "count": 20, "above": -3, "apart": 2, "scale": [0.9, 1.7], "patches": 9}]
    })");
    // Built once and shared by all inputs. `Stone` is the only name in it, so a mutated name such
    // as `Sprite` asks for a model that is not there.
    static const TerrainBuilder::Models models = [] {
        TerrainModel stone{boxMesh({3, 2, 3}, {}), boxMesh({3, 2, 3}, {}), nullptr};
        stone.mesh->bounds();
        return TerrainBuilder::Models{{"Stone", stone}};
    }();
    try {
        // Landscape, things and scatter all come from this one mutated scene.
        const Json scene = Lies(data, size).in(honest);
        Landscape land = fromJson<Landscape>(scene);
        // Cuts off only the top: the unchanged 40 stays, 65'536 becomes 60, and -1 passes as it
        // is.
        land.size = std::min(land.size, 60.0f); // limits the run time
        const auto things = fromJson<std::vector<TerrainPlan::Thing>>(scene["things"]);
        const auto scatter = fromJson<std::vector<TerrainPlan::Scatter>>(scene["scatter"]);
        TerrainBuilder builder(land, things, scatter, models);
        const TerrainParts parts = builder.build();
        // Painting must give exactly as many entries as the ground has, whatever the size of the
        // land.
        if (builder.paint({0.5f, 0.7f, 0.5f}, 0.4f).size() != parts.ground.size()) std::abort();
        // In the unchanged scene, this follows the road along 20 from one edge to the other,
        // across the river at 10, where the `Bridge` stone lies.
        const WalkPath path = Navigation::path(*parts.navigation, {20, 2, 38}, {20, 2, 2});
        // A path with any other status must have at least one corner.
        if (path.status != WalkPath::Invalid && path.corners.empty()) std::abort();
    } catch (const std::exception&) {
    }
    return 0;
}
