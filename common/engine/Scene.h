#pragma once

#include "engine/Callback.h"
#include "engine/GameObject.h"

/// A tree of objects that is loaded and unloaded as one.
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

/// A scene on its way: built at the end of a frame.
struct SceneLoad
{
    float progress = 0;
    bool done = false;
    bool failed = false;
    Listeners<> finished;
};

/// The loaded scenes. New objects go into the active one; what is kept across scenes has one of its own.
class Scenes
{
public:
    /// Makes what is in a scene. False when there is no such scene.
    using Contents = std::function<bool()>;

    /// In the place of all others, which are destroyed at the end of this frame, before the new one is built. Without
    /// contents given, the builder makes them.
    static std::shared_ptr<SceneLoad> load(std::string name, Contents contents = {});
    /// Beside the others.
    static std::shared_ptr<SceneLoad> add(std::string name, Contents contents = {});
    /// For what is built while a scene loads, and takes longer than that: the scene has loaded once all that hold this are
    /// gone.
    static std::shared_ptr<void> keepLoading();

    /// At the end of this frame.
    static void unload(const std::string& name);

    static Ref<Scene> active();
    static void setActive(const Ref<Scene>& scene);
    static Ref<Scene> find(const std::string& name);
    static std::vector<Ref<Scene>> all();

    /// The first active object of this name, whichever scene it is in.
    static Ref<GameObject> findObject(std::string_view name);
    /// The first active component of this class.
    template <class T> static Ref<T> findComponent()
    {
        for (const auto& scene : all())
            for (const auto& root : scene->roots())
                if (Ref<T> found = root->template getBelow<T>()) return found;
        return nullptr;
    }

    /// Who fills a new scene with its objects. False, or an exception, when there is no such scene.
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
