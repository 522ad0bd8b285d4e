#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct LayoutRecipe;
class Scene;

/// A node of the scene graph, with a name, a transform, components and child objects.
class GameObject final : public Object
{
public:
    /// Creates an object without components, switched on, below the parent or at the root of the active scene.
    static Ref<GameObject> create(std::string name, const Ref<GameObject>& parent = {});
    /// Creates an inactive object: components can be added and filled before any of their hooks run.
    static Ref<GameObject> createInactive(std::string name, const Ref<GameObject>& parent = {});
    ~GameObject() override;

    std::string name;
    std::string tag;
    int layer = 0;
    static constexpr int layers = 32; // number of layers

    // ---- Activation: an object is active when it and all its ancestors are switched on.
    bool isOn() const { return on_; }
    bool isActive() const { return active_; }
    void setActive(bool on);
    /// Counts how often the object has become inactive.
    uint32_t timesSwitchedOff() const { return timesSwitchedOff_; }

    // ---- Components
    template <std::derived_from<Component> T> Ref<T> add()
    {
        auto* const component = new T;
        add(std::unique_ptr<Component>(component));
        return component;
    }
    void add(std::unique_ptr<Component> component);

    /// Returns the first component of class T or a derived class; null if there is none.
    template <class T> Ref<T> get() const;
    template <class T> Ref<T> getOrAdd()
    {
        Ref<T> found = get<T>();
        return found ? found : add<T>();
    }
    template <class T> std::vector<Ref<T>> getAll() const
    {
        std::vector<Ref<T>> all;
        collect(all, false, true);
        return all;
    }
    /// Returns the components of class T in this object and its descendants, parents first. `alsoInactive`: also those of
    /// inactive objects.
    template <class T> std::vector<Ref<T>> getAllBelow(bool alsoInactive = false) const
    {
        std::vector<Ref<T>> all;
        collect(all, true, alsoInactive);
        return all;
    }
    template <class T> Ref<T> getBelow(bool alsoInactive = false) const
    {
        if (!alsoInactive && !active_) return nullptr;
        if (Ref<T> found = get<T>()) return found;
        for (const auto& child : children_)
            if (Ref<T> found = child->template getBelow<T>(alsoInactive)) return found;
        return nullptr;
    }
    /// Returns the component of class T of this object, or of the nearest ancestor that has one; null if there is none.
    template <class T> Ref<T> getAbove() const
    {
        for (const GameObject* at = this; at; at = at->parent_)
            if (Ref<T> found = at->get<T>()) return found;
        return nullptr;
    }

    // ---- Hierarchy
    Ref<GameObject> parent() const { return parent_; }
    /// Moves the object below `parent`; null: to the root of its scene. `keepWorldPlace`: keeps the world transform, not the
    /// local one.
    void setParent(const Ref<GameObject>& parent, bool keepWorldPlace = true);
    size_t childCount() const { return children_.size(); }
    Ref<GameObject> child(size_t i) const { return i < children_.size() ? children_[i].get() : nullptr; }
    std::vector<Ref<GameObject>> children() const;
    /// Finds a child by name, or a descendant by its path "Panel/Title", also an inactive one.
    Ref<GameObject> find(std::string_view path) const;
    /// Whether find() on the parent also finds the children of this object. Set for containers such as the frame of a scroll
    /// view.
    bool isWrapper = false;
    size_t siblingIndex() const;
    void setSiblingIndex(size_t index);
    bool isBelow(const Ref<GameObject>& other) const; // also true for the object itself

    // ---- Transform: relative to the parent, and in world space
    const Vec3& position() const { return position_; }
    const Quat& rotation() const { return rotation_; }
    const Vec3& scale() const { return scale_; }
    void setPosition(Vec3 position);
    void setRotation(Quat rotation);
    void setScale(Vec3 scale);
    Vec3 worldPosition() const { return toWorld({}); }
    Quat worldRotation() const;
    Vec3 worldScale() const;
    void setWorldPosition(Vec3 position);
    void setWorldRotation(Quat rotation);
    Vec3 toWorld(Vec3 point) const;
    Vec3 fromWorld(Vec3 point) const;
    /// Converts a point from this object's space to the space of the ancestor `above`; null: to world space.
    Vec3 toSpaceOf(const GameObject* above, Vec3 point) const;
    /// Version number that grows whenever the world transform changes, also through an ancestor.
    uint64_t placeVersion() const;

    // ---- Lifetime
    /// Marks the object for destruction. The engine destroys marked objects, with their descendants, at the end of each frame.
    void destroy();
    /// Moves the object to the root of the kept scene, which survives scene changes.
    void keepAcrossScenes();
    Ref<Scene> scene() const;

    /// Layout recipe that describes the object; null if there is none.
    std::shared_ptr<const LayoutRecipe> recipe;

private:
    friend class Component;
    friend class Scene;
    friend class Frame;

    GameObject(std::string name, bool on) : name(std::move(name)), on_(on) {}
    static Ref<GameObject> create(std::string name, const Ref<GameObject>& parent, bool on);
    std::vector<std::unique_ptr<GameObject>>& siblings() const;
    std::unique_ptr<GameObject> detach();
    std::unique_ptr<Component> detach(Component& component);
    void attach(std::unique_ptr<GameObject> self, GameObject* parent, Scene* scene);
    void setScene(Scene* scene);
    void updateActive();
    void collectChanges(bool parentActive, std::vector<Ref<Component>>& changed);
    void die();
    void endLives();
    void* first(void* (*as)(Component& component)) const;

    template <class T> void collect(std::vector<Ref<T>>& all, bool below, bool alsoInactive) const
    {
        if (!alsoInactive && !active_) return;
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) all.emplace_back(found);
        if (below)
            for (const auto& child : children_) child->collect(all, true, alsoInactive);
    }

    GameObject* parent_ = nullptr;
    Scene* scene_ = nullptr;
    std::vector<std::unique_ptr<GameObject>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    Vec3 position_, scale_{1, 1, 1};
    Quat rotation_;
    uint64_t moved_ = 0;
    uint32_t timesSwitchedOff_ = 0;
    bool on_ = true;
    bool active_ = false;
    bool destroyed_ = false;
};

template <class T> Ref<T> GameObject::get() const
{
    return static_cast<T*>(first([](Component& component) -> void* { return dynamic_cast<T*>(&component); }));
}
