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

/// An affine transform: the upper three rows of a 4 × 4 matrix.
struct BoneMatrix
{
    std::array<float, 12> rows{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

    static BoneMatrix of(const Transform& place);
    Vec3 point(Vec3 p) const;
    Vec3 direction(Vec3 d) const;
    BoneMatrix inverse() const;
    /// Combines two transforms: first b, then a.
    friend BoneMatrix operator*(const BoneMatrix& a, const BoneMatrix& b);
};

/// The bones that deform a mesh. They are identified by name, because the order of the bones differs between skeletons.
struct Skin
{
    static constexpr size_t mostBones = 60; // limit of a draw call

    std::vector<std::string> bones;
    std::vector<BoneMatrix> toBone; // inverse bind matrices: from the rest pose into the space of each bone
};

struct MeshVertex
{
    Vec3 position;
    std::array<int8_t, 4> normal{0, 127, 0, 0}; // the fourth: emission (windows, lanterns)
    std::array<uint8_t, 4> color{255, 255, 255, 255};
    std::array<uint8_t, 4> bones{}, weights{255, 0, 0, 0};
    Vec2 uv; // texture coordinates; 0, 0 is the bottom left
};

/// How far a vertex of a cutaway mesh can sink. Stored in place of its bones and weights, because the mesh is rigid.
struct Cutaway
{
    float height = 0; // metres above the floor, up to 16
    Vec2 toFoot;      // x and z from the vertex to the foot of its wall, up to 15 metres

    void writeTo(MeshVertex& vertex) const;
};

/// A triangle mesh, in metres.
class Mesh : public Asset
{
public:
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> corners; // three indexes per triangle: counter-clockwise on the screen, from the front
    Held<Picture> picture;         // null: vertex colours only
    float cutoff = 0;              // pixels with less alpha than this are not drawn
    bool isTwoSided = false;       // no backface culling
    Held<const Skin> skin;         // null: a rigid mesh
    bool isCutaway = false;        // walls between a camera and its subject sink: see Cutaway

    Mesh() = default;
    ~Mesh() override;

    /// Marks the mesh as changed. Call it after writing to vertices or corners.
    void changed();
    /// Returns the bounding box of all vertices in the rest pose.
    const Box& bounds() const;

    /// Returns a copy simplified by edge collapse. `share` is the target number of triangles, relative to the original.
    Held<Mesh> simplified(float share) const;
    /// Returns the level of detail for distant objects and shadows, created on first use. Can be called on any thread.
    const Held<Mesh>& lowDetail() const;

private:
    friend class MeshRenderer;
    mutable std::optional<Box> bounds_;
    mutable Held<Mesh> lowDetail_;
    bool stale_ = true;
    GpuObject vertexBuffer_{GpuObject::Buffer}, cornerBuffer_{GpuObject::Buffer};
};

/// Merges meshes, including their pictures and skins, into one mesh, to save draw calls. Throws std::runtime_error if the
/// merged skin would have more than Skin::mostBones bones.
Held<Mesh> joinMeshes(const std::vector<Held<Mesh>>& parts);

/// Creates a box of this size that stands on the ground, for example as a placeholder for a missing model.
Held<Mesh> boxMesh(Vec3 size, Color color);

/// Loads a mesh from a model file. `path` contains the file and the name of the mesh, such as "Models/Human.glb#ArmorK".
/// Without "#" and a name, the result is ModelFile::whole(). Null, with an error in the log, on failure.
Held<Mesh> loadMesh(const std::string& path);
void fromJson(const Json& json, Held<Mesh>& mesh);
