#pragma once

#include "engine/Asset.h"
#include "engine/Math.h"
#include "engine/render/GpuObject.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class Json;
class Picture;

/// Turns, scales and moves: the three upper rows of a matrix.
struct BoneMatrix
{
    std::array<float, 12> rows{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

    static BoneMatrix of(const Transform& place);
    Vec3 point(Vec3 p) const;
    Vec3 direction(Vec3 d) const;
    BoneMatrix inverse() const;
    /// First b, then a.
    friend BoneMatrix operator*(const BoneMatrix& a, const BoneMatrix& b);
};

/// The bones that bend a mesh. They are found by their names: each skeleton has its own order of them.
struct Skin
{
    static constexpr size_t mostBones = 60; // as many fit into a draw call

    std::vector<std::string> bones;
    std::vector<BoneMatrix> toBone; // from the mesh at rest into the space of each bone
};

/// A corner of a triangle.
struct MeshVertex
{
    Vec3 position;
    std::array<int8_t, 4> normal{0, 127, 0, 0}; // the fourth: how much it shines by itself (windows, lanterns)
    std::array<uint8_t, 4> color{255, 255, 255, 255};
    std::array<uint8_t, 4> bones{}, weights{255, 0, 0, 0};
    Vec2 uv; // 0, 0 is the bottom left of the picture
};

/// A surface of triangles, in metres.
class Mesh : public Asset
{
public:
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> corners; // three for each triangle: counter-clockwise on the screen, from the front
    Held<Picture> picture;         // none: the colours alone
    float cutoff = 0;              // what of it is more see-through than this does not show at all
    bool isTwoSided = false;       // shows from behind, too
    Held<const Skin> skin;         // none: nothing bends it

    Mesh() = default;
    ~Mesh() override;

    /// Call it after writing to vertices or corners.
    void changed();
    /// Around all vertices, at rest.
    const Box& bounds() const;

    /// Of the same shape, as far as this share of its triangles allows.
    Held<Mesh> simplified(float share) const;
    /// For what shows small, and for shadows: made once, when it is first asked for. Any thread.
    const Held<Mesh>& lowDetail() const;

private:
    friend class MeshRenderer;
    mutable std::optional<Box> bounds_;
    mutable Held<Mesh> lowDetail_;
    bool stale_ = true;
    GpuObject vertexBuffer_{GpuObject::Buffer}, cornerBuffer_{GpuObject::Buffer};
};

/// One mesh of several, with all their pictures in one: a figure is drawn part by part, and each costs a draw call.
/// Throws std::runtime_error when more bones bend them than fit into one.
Held<Mesh> joinMeshes(const std::vector<Held<Mesh>>& parts);

/// A plain box of this size that stands on the ground: what has no model yet shows as one.
Held<Mesh> boxMesh(Vec3 size, Color color);

/// One of a model file: layouts write the file's path and the mesh's name. Without a name it is all that the file shows.
/// None, with an error in the log, when there is no such mesh.
Held<Mesh> loadMesh(const std::string& path);
void fromJson(const Json& json, Held<Mesh>& mesh);
