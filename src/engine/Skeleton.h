#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/ModelFile.h"

/// The bones of a figure, as objects below its own: weapons, riders and effects are hung on them. An Animator beside it
/// moves them; code may do so, too, where nothing else does.
class Skeleton : public Component
{
public:
    Held<ModelFile> file;

    /// The object of a bone; none when there is no such bone.
    Ref<GameObject> bone(std::string_view name) const;

    /// Where all bones are now, each relative to its parent, in the order of the file. Call posed() after writing.
    std::vector<Place>& pose() { return pose_; }
    void posed() { stale_ = true; }
    /// Moves the objects to where the pose has them. Who looks at a bone's object between two frames calls it first; a
    /// camera does for every figure that it sees.
    void show();

    /// From the mesh at rest into the space of the skeleton's object, for each bone of the skin.
    const std::vector<BoneMatrix>& matrices(const Held<const Skin>& skin);

    LAYOUT_FIELDS(file)

protected:
    void created() override;

private:
    std::vector<Place> pose_;
    std::vector<Ref<GameObject>> objects_;
    bool stale_ = true;
    std::vector<BoneMatrix> inModel_; // each bone, in the space of the skeleton's object
    struct Bound
    {
        std::weak_ptr<const Skin> skin;
        std::vector<int> bones; // which of ours each of the skin's is
        std::vector<BoneMatrix> matrices;
        uint32_t version = 0;
    };
    std::vector<Bound> bound_;
    uint32_t version_ = 1;
};
