#pragma once

#include "engine/render/Look.h"
#include "engine/render/Matrix.h"
#include "engine/render/Mesh.h"

/// Draw call of a mesh.
struct MeshCall
{
    Mesh* mesh = nullptr;
    const Look* look = nullptr;
    Matrix place;                                   // from the mesh's space into the world
    const std::vector<BoneMatrix>* bones = nullptr; // skinning matrix for each bone of the skin; null: rigid mesh
    float distance = 0;                             // from the camera
    bool isFigure = false;                          // also lit from the camera, against its own shade

    friend bool operator==(const MeshCall&, const MeshCall&) = default;
};

/// Draw call of a mesh's shadow, projected onto the ground.
struct ShadowCall
{
    Mesh* mesh = nullptr;
    Matrix place;
    const std::vector<BoneMatrix>* bones = nullptr;

    /// Returns the matrix that moves points along the sunlight onto the plane through `point` with this `normal`. If the sun is
    /// low above the plane or behind it, the light is steepened, which limits the length of shadows.
    static Matrix flatten(Vec3 toSun, Vec3 point, Vec3 normal);

    friend bool operator==(const ShadowCall&, const ShadowCall&) = default;
};

/// Light and fog with which a camera draws its meshes.
struct Lighting
{
    Vec3 toSun{0, 1, 0}, eye; // direction to the sun; position of the camera
    Color sun, sky, ground;   // directional light; ambient light from above and from below
    float shadow = 0;         // darkness of shadows, 0 to 1
    Color fog{0, 0, 0, 0};    // alpha: the maximum opacity of the fog
    float fogStart = 0, fogEnd = 1;

    friend bool operator==(const Lighting&, const Lighting&) = default;
};

struct DrawList;
class RenderTexture;

/// Draws the meshes of a draw list. Called by the Renderer.
class MeshRenderer
{
public:
    /// Draws into the bound target, which must have a depth buffer.
    static void draw(const DrawList& list, RenderTexture& target);

private:
    static void send(Mesh& mesh);
};
