#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/ModelFile.h"

#include <list>

/// Skeleton of a figure. Each bone is an object, to which weapons, riders and effects can be attached. An Animator on the same
/// object can animate the skeleton.
class Skeleton : public Component
{
public:
    Held<ModelFile> file;

    /// Returns the object of a bone; null if there is no such bone. Can be called before the first activation.
    Ref<GameObject> bone(std::string_view name);

    /// A clip and a time in it, which define a pose.
    struct Moment
    {
        const Clip* clip = nullptr; // null: the rest pose
        float time = 0;

        friend bool operator==(const Moment&, const Moment&) = default;
    };
    /// Sets the pose: one moment of a clip, or a blend of two, where a `share` of 0 is `from` and 1 is `to`. `turned` rotates
    /// the whole figure. The bones' objects follow in show().
    void stand(Moment moment) { stand(moment, moment, 1); }
    void stand(Moment from, Moment to, float share, const Quat& turned = {});

    /// Returns the transforms of all bones relative to their parents, in the file's order. Call posed() after changing them.
    std::vector<Transform>& pose();
    void posed() { isShown_ = false; }

    /// Estimates a box that contains a mesh in the current pose. `rest`: bounding box of the mesh in the rest pose. Both boxes
    /// are in the space of the skeleton's object.
    Box reach(const Box& rest);

    /// Moves the bones' objects to the current pose. Call it before reading them; cameras do so for visible figures.
    void show();

    /// Returns the skinning matrix of each bone of `skin`: from the mesh's rest pose into the space of the skeleton's object.
    /// The reference is valid while the skeleton and `skin` exist.
    const std::vector<BoneMatrix>& matrices(const Held<const Skin>& skin);

    LAYOUT_FIELDS(file)

protected:
    void created() override;

private:
    void makeBones();

    std::vector<Ref<GameObject>> objects_;
    std::vector<Transform> pose_;
    Moment from_, to_;
    float share_ = 1;
    Quat turned_;
    bool isPosed_ = true, isShown_ = false; // whether pose_ and the objects match the requested pose

    std::vector<BoneMatrix> inModel_; // bone transforms in the space of the skeleton's object
    uint32_t version_ = 0;            // incremented with each change of inModel_
    struct Bound
    {
        std::weak_ptr<const Skin> skin;
        std::vector<int> bones; // index in `file` for each bone of the skin
        std::vector<BoneMatrix> matrices;
        uint32_t version = 0;
    };
    std::list<Bound> bound_;
};
