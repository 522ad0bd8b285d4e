#include "engine/Skeleton.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(Skeleton)
}

void Skeleton::created()
{
    if (!file) return;
    for (const ModelFile::Bone& bone : file->bones) {
        const auto parent = bone.parent < 0 ? object() : objects_[static_cast<size_t>(bone.parent)];
        objects_.push_back(GameObject::create(bone.name, parent));
        pose_.push_back(bone.rest);
    }
}

Ref<GameObject> Skeleton::bone(std::string_view name) const
{
    const int found = file ? file->findBone(name) : -1;
    return found < 0 ? nullptr : objects_[static_cast<size_t>(found)];
}

void Skeleton::show()
{
    if (!std::exchange(stale_, false)) return;
    ++version_;
    inModel_.resize(pose_.size());
    for (size_t i = 0; i < pose_.size(); ++i) {
        const int parent = file->bones[i].parent;
        const BoneMatrix own = BoneMatrix::of(pose_[i]);
        inModel_[i] = parent < 0 ? own : inModel_[static_cast<size_t>(parent)] * own;
        if (!objects_[i]) continue;
        objects_[i]->setPosition(pose_[i].position);
        objects_[i]->setRotation(pose_[i].rotation);
        objects_[i]->setScale(pose_[i].scale);
    }
}

const std::vector<BoneMatrix>& Skeleton::matrices(const Held<const Skin>& skin)
{
    show();
    auto bound = std::ranges::find_if(bound_, [&](const Bound& b) { return b.skin.lock() == skin; });
    if (bound == bound_.end()) {
        std::erase_if(bound_, [](const Bound& b) { return b.skin.expired(); });
        bound = bound_.insert(bound_.end(), Bound{skin, {}, {}, 0});
        for (const std::string& name : skin->bones) bound->bones.push_back(file ? file->findBone(name) : -1);
        bound->matrices.resize(std::max<size_t>(skin->bones.size(), 1));
    }
    if (std::exchange(bound->version, version_) == version_) return bound->matrices;
    for (size_t i = 0; i < bound->bones.size(); ++i)
        if (const int bone = bound->bones[i]; bone >= 0)
            bound->matrices[i] = inModel_[static_cast<size_t>(bone)] * skin->toBone[i];
    return bound->matrices;
}
