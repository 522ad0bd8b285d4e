#pragma once

#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/render/Picture.h"
#include "engine/TerrainPlan.h"

class ModelFile;

/// Model of an object on the terrain, such as a tree. The model can be placed repeatedly.
struct TerrainModel
{
    Held<Mesh> mesh;
    Held<Mesh> solid; // collision mesh; null: characters walk through it
    Held<Mesh> hides; // mesh for raycasts, if the object has a layer of its own
};

/// The built parts of a terrain: meshes, colliders and the navmesh.
struct TerrainParts
{
    struct Alone
    {
        const TerrainPlan::Thing* thing; // owned by the builder
        TerrainModel model;
        std::shared_ptr<const MeshCollider::Solid> solid;
        Vec3 position;
    };
    struct Joined
    {
        Held<Mesh> mesh;
        int step = -1;
    };

    struct Water
    {
        Held<Mesh> mesh;
        std::shared_ptr<const MeshCollider::Solid> solid;
    };

    std::vector<Held<Mesh>> ground;
    std::vector<Water> water;
    std::vector<Joined> joined;
    std::vector<Alone> alone;
    // Collision meshes of the ground without a cave's rock, of this rock, and of the objects on the ground.
    Held<Mesh> solidGround, solidRock, solidThings;
    std::shared_ptr<const MeshCollider::Solid> groundCollider, rockCollider, thingsCollider;
    std::shared_ptr<Navigation::Built> navigation;
};

/// Builds a terrain. Can be used on any thread.
class TerrainBuilder
{
public:
    using Models = std::map<std::string, TerrainModel>;
    TerrainBuilder(const Landscape& landscape, const std::vector<TerrainPlan::Thing>& things,
                   const std::vector<TerrainPlan::Scatter>& scatter, Models models);
    ~TerrainBuilder();

    /// Returns the models of these objects. A missing model becomes a plain box.
    static Models modelsOf(const std::string& file, const ModelFile* models,
                           const std::vector<TerrainPlan::Thing>& things,
                           const std::vector<TerrainPlan::Scatter>& scatter);

    /// Builds everything except the ground textures: see paint().
    TerrainParts build();
    /// Builds only the navmesh.
    std::shared_ptr<Navigation::Built> buildNavigation();
    /// Builds the navmesh of a scene without loading the scene. Null if the scene is missing, or if its root has no Terrain.
    static std::shared_ptr<Navigation::Built> navigationOf(const std::string& scene);
    /// Renders the ground textures, one per tile. `toSun`: direction to the sun; `shadow`: strength of the shadows, from 0 to
    /// 1.
    std::vector<Held<Picture>> paint(Vec3 toSun, float shadow) const;

private:
    struct Piece;
    class Shadows;
    struct Placed
    {
        TerrainPlan::Thing thing;
        const TerrainModel* model = nullptr;
        Vec3 position;
        int step = -1;
    };
    /// A light source, such as a lit window or a lantern.
    struct Lamp
    {
        Vec3 place;
        Color color;
    };

    void place(Placed placed);
    void scatterThings(const std::vector<TerrainPlan::Scatter>& scatter);
    void makeGround(TerrainParts& parts);
    void joinThings(TerrainParts& parts) const;
    void addSolids(TerrainParts& parts);
    void findLamps();
    Held<Picture> paint(const Piece& piece, const Shadows& shadows, Vec3 toSun, float shadow) const;

    const Models models_;
    const Ground ground_;
    std::vector<Placed> placed_;
    size_t corners_ = 0; // triangle corners of all placed models
    std::vector<Piece> pieces_;
    std::vector<Lamp> lamps_;
    Navigation::Source walkable_;
};
