#pragma once

#include "engine/render/MeshRenderer.h"

#include <vector>

/// Something in the world that turns to whoever looks at it: particles and trails. Its mesh is made anew for each camera
/// that sees it; only the last one of a frame sees it quite right.
class Billboard
{
public:
    static const std::vector<Billboard*>& all(); // those that show

    struct Eye
    {
        Vec3 place, right, up;
    };
    virtual int layer() const = 0;
    /// In the space of the world; without a mesh there is nothing to see.
    MeshCall seenBy(const Eye& eye);

    bool shows = true; // else nothing of it is drawn, though it goes on living
    Look look;         // without a picture of its own it has that of its mesh

protected:
    Billboard() { look.unlit = true; }
    ~Billboard();
    void show();
    void hide();

    virtual void face(Mesh& mesh, const Eye& eye) = 0;
    /// Bottom left, top left, top right, bottom right.
    static void addQuad(Mesh& mesh, const std::array<Vec3, 4>& places, const Rect& uv, Color color);

private:
    Held<Mesh> mesh_;
    Look drawn_;
};
