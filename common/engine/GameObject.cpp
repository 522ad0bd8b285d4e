/*
 * Keeps the tree of game objects and takes their components through life. A parent owns its
 * children, a scene its roots and an object its components; moves in the tree go through detach()
 * and attach(), which also works out anew what is active. A change of activity leads to create()
 * and run() of the components concerned, and run() enters them in the lists of Frame or removes
 * them. destroy() merely queues: Frame later calls die(), ends the lives and detaches the object
 * from its owner.
 */
#include "engine/GameObject.h"

#include "engine/Frame.h"
#include "engine/Guard.h"
#include "engine/Scene.h"

#include <algorithm>

namespace
{
// Number of the latest change of place, shared by all objects, so that a later change has a higher
// number than any earlier one. placeVersion() relies on this.
uint64_t moves = 0;

template <class T> auto findOwned(std::vector<std::unique_ptr<T>>& list, const T* wanted)
{
    return std::find_if(list.begin(), list.end(), [&](const auto& owned) { return owned.get() == wanted; });
}

// The wanted item must be in the list: the search result is used unchecked.
template <class T> std::unique_ptr<T> takeOwned(std::vector<std::unique_ptr<T>>& list, const T* wanted)
{
    auto at = findOwned(list, wanted);
    auto taken = std::move(*at);
    list.erase(at);
    return taken;
}
} // namespace

Ref<GameObject> GameObject::create(std::string name, const Ref<GameObject>& parent, bool on)
{
    std::unique_ptr<GameObject> object(new GameObject(std::move(name), on));
    Ref<GameObject> ref(object.get());
    // The active scene counts only without a parent; otherwise attach() takes the parent's scene.
    ref->attach(std::move(object), parent.get(), Scenes::active().get());
    return ref;
}

Ref<GameObject> GameObject::create(std::string name, const Ref<GameObject>& parent)
{
    return create(std::move(name), parent, true);
}

// Components added to an inactive object get no created() hook yet, so they can be set up before
// setActive(true).
Ref<GameObject> GameObject::createInactive(std::string name, const Ref<GameObject>& parent)
{
    return create(std::move(name), parent, false);
}

GameObject::~GameObject() = default;

// ---- The tree

std::vector<std::unique_ptr<GameObject>>& GameObject::siblings() const
{
    // The list that owns this object. It follows from parent_ and scene_, so detach() must run
    // before these change, and attach() sets them before it adds the object.
    return parent_ ? parent_->children_ : scene_->roots_;
}

std::unique_ptr<GameObject> GameObject::detach() { return takeOwned(siblings(), this); }
std::unique_ptr<Component> GameObject::detach(Component& component) { return takeOwned(components_, &component); }

void GameObject::attach(std::unique_ptr<GameObject> self, GameObject* parent, Scene* scene)
{
    parent_ = parent;
    setScene(parent ? parent->scene_ : scene);
    siblings().push_back(std::move(self));
    moved_ = ++moves;
    updateActive();
}

void GameObject::setScene(Scene* scene)
{
    scene_ = scene;
    for (const auto& child : children_) child->setScene(scene);
}

void GameObject::setParent(const Ref<GameObject>& parent, bool keepWorldPlace)
{
    GameObject* const above = parent.get();
    // Also refuses a parent that is this object or one of its descendants, which would close the
    // tree into a ring.
    if (above == parent_ || (above && above->isBelow(this))) return;
    const Vec3 position = worldPosition(), scale = worldScale();
    const Quat rotation = worldRotation();
    const bool wasActive = active_;
    attach(detach(), above, scene_);
    if (keepWorldPlace) {
        setWorldPosition(position);
        setWorldRotation(rotation);
        const Vec3 outer = above ? above->worldScale() : Vec3(1, 1, 1);
        // Scale is divided per axis: a world scale of 6 below a parent of 2 becomes 3. If the
        // parent's is 0, the world value itself is kept as the local one.
        auto ratio = [](float a, float b) { return b == 0 ? a : a / b; };
        setScale({ratio(scale.x, outer.x), ratio(scale.y, outer.y), ratio(scale.z, outer.z)});
    }
    if (!wasActive || !active_) return; // otherwise enabled() or disabled() has notified the components
    for (const auto& component : getAllBelow<Component>())
        if (component && component->isActive()) Guard("parentChanged", [&] { component->parentChanged(); });
}

void* GameObject::first(void* (*as)(Component& component)) const
{
    for (const auto& component : components_)
        if (void* const found = as(*component)) return found;
    return nullptr;
}

// Returns a separate list, so the caller may change the tree while going through it.
std::vector<Ref<GameObject>> GameObject::children() const
{
    std::vector<Ref<GameObject>> all;
    all.reserve(children_.size());
    for (const auto& child : children_) all.emplace_back(child.get());
    return all;
}

Ref<GameObject> GameObject::find(std::string_view path) const
{
    const size_t slash = path.find('/');
    // For "Panel/Title", looks for a child "Panel" and in it for "Title". The first child of that
    // name decides: if the rest is not found in it, namesakes are not tried.
    for (const auto& child : children_)
        if (child->name == path.substr(0, slash))
            return slash == path.npos ? Ref<GameObject>(child.get()) : child->find(path.substr(slash + 1));
    // A wrapper need not appear in the path: its children are searched with the whole path, after
    // the direct children had no match.
    for (const auto& child : children_)
        if (child->isWrapper)
            if (const auto found = child->find(path)) return found;
    return nullptr;
}

size_t GameObject::siblingIndex() const
{
    auto& list = siblings();
    return static_cast<size_t>(findOwned(list, this) - list.begin());
}

void GameObject::setSiblingIndex(size_t index)
{
    auto& list = siblings();
    auto from = findOwned(list, this);
    // An index past the end means the last place. The others keep their order: in [A, B, C, D],
    // moving A to 2 gives [B, C, A, D], and moving D to 1 gives [A, D, B, C].
    auto to = list.begin() + static_cast<std::ptrdiff_t>(std::min(index, list.size() - 1));
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

// An object counts as below itself; nothing is below null.
bool GameObject::isBelow(const Ref<GameObject>& other) const
{
    for (const GameObject* at = this; at; at = at->parent_)
        if (at == other.get()) return true;
    return false;
}

// ---- Transform

void GameObject::setPosition(Vec3 position)
{
    // An equal value leaves the version alone, so that placeVersion() does not report a move.
    if (position == position_) return;
    position_ = position;
    moved_ = ++moves;
}

void GameObject::setRotation(Quat rotation)
{
    if (rotation == rotation_) return;
    rotation_ = rotation;
    moved_ = ++moves;
}

void GameObject::setScale(Vec3 scale)
{
    if (scale == scale_) return;
    scale_ = scale;
    moved_ = ++moves;
}

Vec3 GameObject::toWorld(Vec3 point) const { return toSpaceOf(nullptr, point); }

Vec3 GameObject::toSpaceOf(const GameObject* above, Vec3 point) const
{
    // Each level scales, rotates, then shifts: with scale 2, no rotation and position 10, x = 3
    // becomes 16. If `above` is null or no ancestor, the walk ends in world space.
    for (const GameObject* at = this; at && at != above; at = at->parent_)
        point = at->position_ + at->rotation_ * (point * at->scale_);
    return point;
}

Vec3 GameObject::fromWorld(Vec3 point) const
{
    // Undoes toWorld() in reverse, outermost ancestor first: 16 becomes (16 - 10) / 2 = 3. An axis
    // with scale 0 cannot be undone and yields 0.
    if (parent_) point = parent_->fromWorld(point);
    point = rotation_.inverse() * (point - position_);
    auto unscale = [](float value, float scale) { return scale == 0 ? 0 : value / scale; };
    return {unscale(point.x, scale_.x), unscale(point.y, scale_.y), unscale(point.z, scale_.z)};
}

Quat GameObject::worldRotation() const { return parent_ ? parent_->worldRotation() * rotation_ : rotation_; }
// A product per axis, which ignores rotations between the levels.
Vec3 GameObject::worldScale() const { return parent_ ? parent_->worldScale() * scale_ : scale_; }
void GameObject::setWorldPosition(Vec3 position) { setPosition(parent_ ? parent_->fromWorld(position) : position); }
void GameObject::setWorldRotation(Quat rotation)
{
    setRotation(parent_ ? parent_->worldRotation().inverse() * rotation : rotation);
}

// A caller can compare this with an earlier result to learn whether the world place may have
// changed. With a stamp of 5 here and 9 on the parent it returns 9; the next move of either gives
// a number above 9.
uint64_t GameObject::placeVersion() const
{
    uint64_t latest = 0;
    for (const GameObject* at = this; at; at = at->parent_) latest = std::max(latest, at->moved_);
    return latest;
}

// ---- Activation

void GameObject::setActive(bool on)
{
    on_ = on;
    updateActive();
}

void GameObject::updateActive()
{
    // First updates the state of the whole tree, then creates new components, then calls the hooks.
    std::vector<Ref<Component>> changed;
    collectChanges(parent_ ? parent_->active_ : true, changed);
    for (const auto& component : changed)
        if (component) component->create();
    // Reads the state afresh, because an earlier hook may have switched the object or component
    // again.
    for (const auto& component : changed)
        if (component) component->run(component->enabled_ && component->object_->active_);
}

void GameObject::collectChanges(bool parentActive, std::vector<Ref<Component>>& changed)
{
    const bool active = parentActive && on_;
    // Descendants depend on this result alone, so if it stays the same, nothing below changes
    // either.
    if (active == active_) return;
    active_ = active;
    if (!active) ++timesSwitchedOff_;
    for (const auto& component : components_) changed.emplace_back(component.get());
    for (const auto& child : children_) child->collectChanges(active, changed);
}

void GameObject::add(std::unique_ptr<Component> component)
{
    Component& added = *component;
    added.object_ = this;
    components_.push_back(std::move(component));
    if (!active_) return;
    added.create();
    // Tests active_ again, because created() may have switched the object off.
    added.run(added.enabled_ && active_);
}

// ---- Lifetime

void GameObject::destroy()
{
    if (std::exchange(destroyed_, true)) return;
    Frame::toDestroy(*this);
}

void GameObject::keepAcrossScenes()
{
    setParent(nullptr);
    // setParent() stays within the current scene, so a second move brings the new root into the
    // kept one.
    attach(detach(), nullptr, &Scenes::kept());
}

Ref<Scene> GameObject::scene() const { return scene_; }

/// Calls the disabled() and destroyed() hooks of the object and its descendants, without freeing them.
void GameObject::die()
{
    // Switches off the whole subtree first, so its disabled() hooks precede the destroyed() hooks.
    // The loops use indexes because a hook may add to the lists.
    setActive(false);
    for (size_t i = 0; i < components_.size(); ++i) components_[i]->die();
    for (size_t i = 0; i < children_.size(); ++i) children_[i]->die();
}

// A separate pass after die(), so that the destroyed() hooks of the whole subtree have run before
// the first life ends.
void GameObject::endLives()
{
    endLife();
    for (const auto& component : components_) component->endLife();
    for (const auto& child : children_) child->endLives();
}

// ---- Component

Component::Component() = default;
Component::~Component() = default;

Ref<GameObject> Component::object() const { return object_; }

Component::Handler Component::handler(const std::string&) { return nullptr; }
EventList* Component::event(const std::string&) { return nullptr; }

void Component::setEnabled(bool enabled)
{
    enabled_ = enabled;
    // Before add() there is no object; add() then applies the stored setting.
    if (object_) run(enabled_ && object_->active_);
}

void Component::destroy()
{
    if (std::exchange(destroyed_, true)) return;
    Frame::toDestroy(*this);
}

void Component::stopTasks() { Tasks::stopAll(*this); }

void Component::create()
{
    // Disabled components are created too, as long as their object is active. The flag is set
    // before the hook, so that switching the object off and on inside created() does not call it
    // twice.
    if (created_ || !object_->active_) return;
    created_ = true;
    Guard("created", [&] { created(); });
}

void Component::run(bool running)
{
    // Without created() there is no enabled(); create() comes first.
    if (running == running_ || (running && !created_)) return;
    running_ = running;
    if (running) {
        // Registered before the hook, so that enabled() can switch the component off again and
        // removeRunning() finds its entry.
        Frame::addRunning(*this);
        Guard("enabled", [&] { enabled(); });
    } else {
        Frame::removeRunning(*this);
        Guard("disabled", [&] { disabled(); });
    }
}

void Component::die()
{
    run(false);
    // destroyed() is called only if created() was, and clearing the flag prevents a second call.
    if (std::exchange(created_, false)) Guard("destroyed", [&] { destroyed(); });
}
