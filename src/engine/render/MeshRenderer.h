#pragma once

#include "engine/render/Look.h"
#include "engine/render/Matrix.h"
#include "engine/render/Mesh.h"

/// One mesh at one place.
struct MeshCall
{
    Mesh* mesh = nullptr;
    const Look* look = nullptr;
    Matrix place;                                   // from the mesh's space into the world
    const std::vector<BoneMatrix>* bones = nullptr; // for each bone of its skin; none: it is stiff
    float distance = 0;                             // from the camera

    friend bool operator==(const MeshCall&, const MeshCall&) = default;
};

/// The same, flattened onto the ground.
struct ShadowCall
{
    Mesh* mesh = nullptr;
    Matrix place;
    const std::vector<BoneMatrix>* bones = nullptr;

    /// Flattens along the sunlight onto a plane through the point.
    static Matrix flatten(Vec3 toSun, Vec3 point, Vec3 normal);

    friend bool operator==(const ShadowCall&, const ShadowCall&) = default;
};

/// The light that falls onto all meshes of a camera.
struct Lighting
{
    Vec3 toSun{0, 1, 0};
    Color sun, sky, ground; // ahead of the sun; from above; from below
    float shadow = 0;       // how dark shadows are
    Color fog{0, 0, 0, 0};  // its alpha: the most that it covers
    float fogStart = 0, fogEnd = 1;

    friend bool operator==(const Lighting&, const Lighting&) = default;
};

struct DrawList;

/// Draws what is made of triangles. The Renderer calls it.
class MeshRenderer
{
public:
    /// Into what is bound now, which has depth.
    static void draw(const DrawList& list);

private:
    static void send(Mesh& mesh);
};
