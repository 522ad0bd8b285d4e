#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Look.h"
#include "engine/render/Mesh.h"

class Skeleton;

/// Mesh renderer: displays one mesh, such as an object or a part of a figure.
class Model : public Component
{
public:
    Held<Mesh> mesh;    // "Models/Human.glb#ArmorK". Null: a box of `size`
    Vec3 size{1, 2, 1}; // in metres, standing on the ground; with a mesh: its size at rest
    Look look;
    bool castsShadow = true;
    bool shows = true;           // false: simulated, but not drawn
    bool isAroundCamera = false; // skybox: moves with each camera, behind everything else
    bool isOnGround = false;     // ground mark: drawn before other transparent objects

    /// The skeleton that deforms the mesh. Null: the nearest one on this object or its ancestors.
    Ref<Skeleton> skeleton;

    void setMesh(Held<Mesh> mesh);
    /// Returns the skeleton that deforms the mesh; null for a rigid mesh.
    Ref<Skeleton> bentBy();
    /// Returns the bounding box in the world, in the rest pose.
    Box worldBounds() const;
    /// Estimates a bounding box in the world that contains the model in its current pose.
    Box worldReach();
    /// Whether the main camera drew the model in this frame or the last one. False for a skybox (`isAroundCamera`).
    bool isOnScreen() const;

    static const std::vector<Model*>& all(); // the active ones

    LAYOUT_FIELDS(mesh, size, look, castsShadow, shows)

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    friend class Camera;
    uint64_t seen_ = 0; // the last frame in which the main camera drew the model
};
