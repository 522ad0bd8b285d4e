#pragma once

#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/render/Picture.h"
#include "engine/TerrainPlan.h"

class ModelFile;

/// A model that stands on the ground, perhaps many times.
struct TerrainModel
{
    Held<Mesh> mesh;
    Held<Mesh> solid; // none: one walks through it
    Held<Mesh> hides; // what rays meet of one on a layer of its own
};

/// What has been built: surfaces in the terrain's own space.
struct TerrainParts
{
    struct Alone
    {
        const TerrainPlan::Thing* thing; // of the builder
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
    // What rays meet: the ground, and the bodies of the things on it.
    Held<Mesh> solidGround, solidThings;
    std::shared_ptr<const MeshCollider::Solid> groundCollider, thingsCollider;
    std::shared_ptr<Navigation::Built> navigation;
};

/// Builds a terrain, on any thread.
class TerrainBuilder
{
public:
    using Models = std::map<std::string, TerrainModel>;
    TerrainBuilder(const Landscape& landscape, const std::vector<TerrainPlan::Thing>& things,
                   const std::vector<TerrainPlan::Scatter>& scatter, Models models);
    ~TerrainBuilder();

    /// The models of these things. What is missing is a plain box.
    static Models modelsOf(const std::string& file, const ModelFile* models,
                           const std::vector<TerrainPlan::Thing>& things,
                           const std::vector<TerrainPlan::Scatter>& scatter);

    /// Its ground has no colours yet: paint() makes them.
    TerrainParts build();
    /// Only where one can walk.
    std::shared_ptr<Navigation::Built> buildNavigation();
    /// The same of a scene, without the scene: for who runs a world and does not show it. None when it has no Terrain.
    static std::shared_ptr<Navigation::Built> navigationOf(const std::string& scene);
    /// The ground with the shadows of this sun: a picture for each of its pieces.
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
    /// A lit window or a lantern.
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
    size_t corners_ = 0; // of all their models
    std::vector<Piece> pieces_;
    std::vector<Lamp> lamps_;
    Navigation::Source walkable_;
};
