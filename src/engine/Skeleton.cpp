/*
 * Turns a requested moment of a clip, or a blend of two, into bone transforms, and does so only
 * when someone asks. stand() records the request and clears two flags; pose() then computes
 * transforms relative to the parents, show() carries them to the bones' objects and into model
 * space, and matrices() combines them with a skin. Each of these last three calls the one before
 * it. A version number tells the matrices kept for each skin when they are out of date.
 */
#include "engine/Skeleton.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(Skeleton)
}

void Skeleton::created() { makeBones(); }

// Runs once, from created() or from an earlier bone(). The file must list parents before children,
// since a parent's object is looked up by index; a negative parent means this component's own
// object.
void Skeleton::makeBones()
{
    if (!file || !objects_.empty()) return;
    for (const ModelFile::Bone& bone : file->bones) {
        const auto parent = bone.parent < 0 ? object() : objects_[static_cast<size_t>(bone.parent)];
        objects_.push_back(GameObject::create(bone.name, parent));
        pose_.push_back(bone.rest);
    }
}

Ref<GameObject> Skeleton::bone(std::string_view name)
{
    makeBones();
    const int found = file ? file->findBone(name) : -1;
    return found < 0 ? nullptr : objects_[static_cast<size_t>(found)];
}

// ---- Poses

void Skeleton::stand(Moment from, Moment to, float share, const Quat& turned)
{
    // An unchanged request keeps the computed pose, with any changes made through pose().
    if (from == from_ && to == to_ && share == share_ && turned == turned_) return;
    from_ = from;
    to_ = to;
    share_ = share;
    turned_ = turned;
    isPosed_ = isShown_ = false;
}

std::vector<Transform>& Skeleton::pose()
{
    // The flag starts out true because makeBones() has filled pose_ with the rest pose.
    if (std::exchange(isPosed_, true)) return pose_;
    auto put = [&](const Moment& moment, std::vector<Transform>& places) {
        if (moment.clip) return moment.clip->pose(moment.time, places);
        for (size_t i = 0; i < places.size(); ++i) places[i] = file->bones[i].rest;
    };
    put(to_, pose_);
    // At a share of 1 the first moment is not evaluated. One buffer serves all skeletons, so poses
    // must not be computed on two threads at once.
    if (share_ < 1) {
        static std::vector<Transform> before;
        before.resize(pose_.size());
        put(from_, before);
        for (size_t i = 0; i < pose_.size(); ++i) pose_[i] = between(before[i], pose_[i], share_);
    }
    // Only bones without a parent are turned; the others follow, being relative to their parents.
    if (turned_ != Quat())
        for (size_t i = 0; i < pose_.size(); ++i)
            if (file->bones[i].parent < 0) {
                pose_[i].position = turned_ * pose_[i].position;
                pose_[i].rotation = turned_ * pose_[i].rotation;
            }
    return pose_;
}

void Skeleton::show()
{
    if (std::exchange(isShown_, true)) return;
    const std::vector<Transform>& places = pose();
    ++version_;
    inModel_.resize(places.size());
    for (size_t i = 0; i < places.size(); ++i) {
        const int parent = file->bones[i].parent;
        const BoneMatrix own = BoneMatrix::of(places[i]);
        // The parent's matrix is already there, because parents come first.
        inModel_[i] = parent < 0 ? own : inModel_[static_cast<size_t>(parent)] * own;
        if (GameObject* const bone = objects_[i].get()) {
            bone->setPosition(places[i].position);
            bone->setRotation(places[i].rotation);
            bone->setScale(places[i].scale);
        }
    }
}

Box Skeleton::reach(const Box& rest)
{
    if (!file || file->bones.empty()) return rest;
    // The figure rotates around its root bone.
    const Vec3 root = file->bones.front().rest.position, now = pose().front().position;
    const Vec3 low = rest.low - root, high = rest.high - root;
    // The longest reach from the root on each axis, joined into one radius that holds for any
    // rotation. With the root at (0, 1, 0) and a box from (-1, 0, -0.5) to (1, 2, 0.5) it is the
    // length of (1, 1, 0.5), 1.5, and 1.8 with the margin.
    const float farthest = Vec3(std::max(-low.x, high.x), std::max(-low.y, high.y), std::max(-low.z, high.z)).length();
    const Vec3 all = Vec3(1, 1, 1) * (farthest * 1.2f); // margin for raised arms
    return {now - all, now + all};
}

// ---- Skinning

const std::vector<BoneMatrix>& Skeleton::matrices(const Held<const Skin>& skin)
{
    show();
    auto bound = std::ranges::find_if(bound_, [&](const Bound& b) { return b.skin.lock() == skin; });
    if (bound == bound_.end()) {
        // Entries of skins that are gone are swept only when a new skin arrives.
        std::erase_if(bound_, [](const Bound& b) { return b.skin.expired(); });
        bound = bound_.insert(bound_.end(), Bound{skin, {}, {}, 0});
        for (const std::string& name : skin->bones) bound->bones.push_back(file ? file->findBone(name) : -1);
        bound->matrices.resize(std::max<size_t>(skin->bones.size(), 1));
    }
    // show() has raised version_ to at least 1, so a new entry, at 0, is computed on its first
    // use.
    if (std::exchange(bound->version, version_) == version_) return bound->matrices;
    // A bone that the file lacks has index -1 and keeps its initial matrix.
    for (size_t i = 0; i < bound->bones.size(); ++i)
        if (const int bone = bound->bones[i]; bone >= 0)
            bound->matrices[i] = inModel_[static_cast<size_t>(bone)] * skin->toBone[i];
    return bound->matrices;
}
