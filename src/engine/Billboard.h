#pragma once

#include "engine/render/MeshRenderer.h"

#include <vector>

/// Billboard: base class of particle systems and trails, whose meshes usually face the camera. The mesh is rebuilt for each
/// camera that draws it.
class Billboard
{
public:
    static const std::vector<Billboard*>& all(); // the active ones

    struct Eye
    {
        Vec3 place, right, up;
    };
    virtual int layer() const = 0;
    /// Returns the draw call for a camera at `eye`, with a mesh in world space. The mesh is null if `shows` is false or there
    /// are no quads.
    MeshCall seenBy(const Eye& eye);

    bool shows = true; // false: simulated, but not drawn
    Look look;         // without a picture, that of the mesh is used

protected:
    Billboard() { look.unlit = true; }
    ~Billboard();
    void show();
    void hide();

    virtual void face(Mesh& mesh, const Eye& eye) = 0;
    /// Adds a quad with the corners `places`: bottom left, top left, top right, bottom right.
    static void addQuad(Mesh& mesh, const std::array<Vec3, 4>& places, const Rect& uv, Color color);

private:
    std::vector<Held<Mesh>> meshes_; // one for each camera, as all cameras are drawn after the last one has asked
    size_t views_ = 0;               // number of cameras that have asked in this frame
    uint64_t frame_ = 0;
    Look drawn_;
};
