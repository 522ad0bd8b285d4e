#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/ModelFile.h"

#include <list>

/// The bones of a figure, as objects below its own: weapons, riders and effects are hung on them. An Animator beside it
/// moves them; code may do so, too, where nothing else does.
class Skeleton : public Component
{
public:
    Held<ModelFile> file;

    /// The object of a bone; none when there is no such bone. Also before the figure has ever been active.
    Ref<GameObject> bone(std::string_view name);

    /// A clip of the file, at one of its moments.
    struct Moment
    {
        const Clip* clip = nullptr; // none: at rest
        float time = 0;

        friend bool operator==(const Moment&, const Moment&) = default;
    };
    /// It stands so, or between two moments: `share` of the way to the second; and turned as a whole. The bones are moved
    /// only when somebody looks.
    void stand(Moment moment) { stand(moment, moment, 1); }
    void stand(Moment from, Moment to, float share, const Quat& turned = {});

    /// Where all bones are now, each relative to its parent, in the order of the file. Call posed() after writing.
    std::vector<Transform>& pose();
    void posed() { isShown_ = false; }

    /// Holds the whole figure, however its clip bends it and wherever it leads it. `rest`: a mesh of it at rest, in the
    /// space of the skeleton's object.
    Box reach(const Box& rest);

    /// Moves the objects to where the bones are. Who looks at a bone's object between two frames calls it first; a camera
    /// does for every figure that it sees.
    void show();

    /// From the mesh at rest into the space of the skeleton's object, for each bone of the skin. They stay where they are
    /// as long as the skin exists.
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
    bool isPosed_ = true, isShown_ = false; // pose_ is as asked for; the objects are, too

    std::vector<BoneMatrix> inModel_; // each bone, in the space of the skeleton's object
    uint32_t version_ = 0;            // of these
    struct Bound
    {
        std::weak_ptr<const Skin> skin;
        std::vector<int> bones; // which of ours each of the skin's is
        std::vector<BoneMatrix> matrices;
        uint32_t version = 0;
    };
    std::list<Bound> bound_;
};
