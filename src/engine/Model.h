#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Look.h"
#include "engine/render/Mesh.h"

class Skeleton;

/// One mesh of a creature or thing. A figure has several: face, hair, armour, weapon.
class Model : public Component
{
public:
    Held<Mesh> mesh;    // "Models/Human.glb#ArmorK". Without one it is a plain shape of its size
    Vec3 size{1, 2, 1}; // in metres, standing on the ground; with a mesh: of that, at rest
    Look look;
    bool castsShadow = true;
    bool shows = true;           // else nothing of it is drawn, though it goes on living
    bool isAroundCamera = false; // a sky: it moves along with each camera, behind all else
    bool isOnGround = false;     // a mark: whatever is see-through and stands there is seen before it

    /// What bends it; none: the nearest above.
    Ref<Skeleton> skeleton;

    void setMesh(Held<Mesh> mesh);
    /// None when its mesh is stiff.
    Ref<Skeleton> bentBy();
    /// In the world, as at rest.
    Box worldBounds() const;
    /// In the world, with room for all that its skeleton does with it now.
    Box worldReach();
    /// The main camera has seen it in this frame or the last one.
    bool isOnScreen() const;

    static const std::vector<Model*>& all(); // the active ones

    LAYOUT_FIELDS(mesh, size, look, castsShadow, shows)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    friend class Camera;
    uint64_t seen_ = 0; // the frame in which the main camera saw it last
};
