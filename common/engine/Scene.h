#pragma once

#include "engine/Callback.h"
#include "engine/GameObject.h"

/// Group of objects that are loaded and unloaded together.
class Scene final : public Object
{
public:
    explicit Scene(std::string name) : name(std::move(name)) {}
    const std::string name;

    std::vector<Ref<GameObject>> roots() const;

private:
    friend class GameObject;
    friend class Scenes;
    friend class Frame;
    std::vector<std::unique_ptr<GameObject>> roots_;
};

/// Progress of loading a scene. The scene is built at the end of a frame.
struct SceneLoad
{
    float progress = 0;
    bool done = false;
    bool failed = false;
    Listeners<> finished;
};

/// The loaded scenes. New objects without a parent go into the active scene. A separate scene holds the objects that are kept
/// when scenes are replaced.
class Scenes
{
public:
    /// Creates the objects of a scene. False if there is no such scene.
    using Contents = std::function<bool()>;

    /// Replaces all scenes by a new one at the end of this frame. Objects that are kept across scenes remain. `contents` fills
    /// the new scene; without it, the function passed to setBuilder() does.
    static std::shared_ptr<SceneLoad> load(std::string name, Contents contents = {});
    /// Loads a scene in addition to the others.
    static std::shared_ptr<SceneLoad> add(std::string name, Contents contents = {});
    /// Delays the end of the load whose scene is being built, until the returned object is released. Null if no scene is being
    /// built.
    static std::shared_ptr<void> keepLoading();

    /// Unloads a scene at the end of this frame.
    static void unload(const std::string& name);

    static Ref<Scene> active();
    static void setActive(const Ref<Scene>& scene);
    static Ref<Scene> find(const std::string& name);
    static std::vector<Ref<Scene>> all();

    /// Returns the first active object of this name in any scene.
    static Ref<GameObject> findObject(std::string_view name);
    /// Returns the first component of this class on an active object in any scene.
    template <class T> static Ref<T> findComponent()
    {
        for (const auto& scene : all())
            for (const auto& root : scene->roots())
                if (Ref<T> found = root->template getBelow<T>()) return found;
        return nullptr;
    }

    /// Fills a new scene with objects. False, or an exception, if there is no such scene.
    using Builder = bool (*)(const std::string& name, const Ref<Scene>& scene);
    static void setBuilder(Builder builder);

private:
    friend class GameObject;
    friend class Frame;
    static Scene& kept();
    static void remove(size_t index);
    static void replaceAndBuild();
    static void destroyAll();
};
