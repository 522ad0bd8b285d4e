/*
 * Queues requests to load and unload scenes, and carries them out in replaceAndBuild(). Until
 * then, load(), add() and unload() only append to lists in sceneState. The first scene in its list
 * holds the kept objects, so kept() has to run before another scene is added, and
 * replaceAndBuild() removes scenes only from index 1 on.
 */
#include "engine/Scene.h"

#include "engine/Frame.h"
#include "engine/Guard.h"
#include "engine/Log.h"

namespace
{
struct Pending
{
    std::string name;
    Scenes::Contents contents;
    bool replaces;
    std::shared_ptr<SceneLoad> load;
};

/// Global state of the scenes. Constant-initialized, because a static initialiser in another file sets the builder.
struct SceneState
{
    std::vector<std::unique_ptr<Scene>> scenes; // the first contains the objects that are kept across scenes
    Ref<Scene> active;
    std::vector<Pending> pending;
    std::vector<std::string> toUnload;
    std::shared_ptr<void> loading; // held while a scene is being built; see keepLoading()
    Scenes::Builder builder = nullptr;
};
constinit SceneState sceneState;

std::shared_ptr<SceneLoad> request(std::string name, Scenes::Contents contents, bool replaces)
{
    auto load = std::make_shared<SceneLoad>();
    sceneState.pending.push_back({std::move(name), std::move(contents), replaces, load});
    return load;
}
} // namespace

std::vector<Ref<GameObject>> Scene::roots() const
{
    std::vector<Ref<GameObject>> all;
    for (const auto& root : roots_) all.emplace_back(root.get());
    return all;
}

std::shared_ptr<SceneLoad> Scenes::load(std::string name, Contents contents)
{
    return request(std::move(name), std::move(contents), true);
}
std::shared_ptr<SceneLoad> Scenes::add(std::string name, Contents contents)
{
    return request(std::move(name), std::move(contents), false);
}
void Scenes::unload(const std::string& name) { sceneState.toUnload.push_back(name); }

Scene& Scenes::kept()
{
    if (sceneState.scenes.empty()) sceneState.scenes.push_back(std::make_unique<Scene>("Kept across scenes"));
    return *sceneState.scenes.front();
}

std::shared_ptr<void> Scenes::keepLoading() { return sceneState.loading; }

// Falls back to the first scene after the kept one, and creates an unnamed scene if there is none,
// so the result is not null even after setActive(nullptr).
Ref<Scene> Scenes::active()
{
    kept();
    if (!sceneState.active) {
        if (sceneState.scenes.size() < 2) sceneState.scenes.push_back(std::make_unique<Scene>(""));
        sceneState.active = sceneState.scenes[1].get();
    }
    return sceneState.active;
}

void Scenes::setActive(const Ref<Scene>& scene) { sceneState.active = scene; }

Ref<Scene> Scenes::find(const std::string& name)
{
    for (const auto& scene : sceneState.scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

std::vector<Ref<Scene>> Scenes::all()
{
    std::vector<Ref<Scene>> all;
    for (const auto& scene : sceneState.scenes) all.emplace_back(scene.get());
    return all;
}

Ref<GameObject> Scenes::findObject(std::string_view name)
{
    // Searches depth-first. An inactive object ends the search of its whole subtree, so an active
    // child below it is not found.
    auto search = [&](auto& self, const GameObject& object) -> Ref<GameObject> {
        if (!object.isActive()) return nullptr;
        if (object.name == name) return const_cast<GameObject*>(&object);
        for (const auto& child : object.children())
            if (auto found = self(self, *child)) return found;
        return nullptr;
    };
    for (const auto& scene : sceneState.scenes)
        for (const auto& root : scene->roots())
            if (auto found = search(search, *root)) return found;
    return nullptr;
}

void Scenes::setBuilder(Builder builder) { sceneState.builder = builder; }

void Scenes::remove(size_t index)
{
    // roots() returns a copy of the list, so the loop does not depend on roots_ while objects are
    // destroyed.
    for (const auto& root : sceneState.scenes[index]->roots()) root->destroy();
    Frame::removeDestroyed();
    sceneState.scenes.erase(sceneState.scenes.begin() + static_cast<std::ptrdiff_t>(index));
}

// Removes from the back, so the kept scene goes last.
void Scenes::destroyAll()
{
    while (!sceneState.scenes.empty()) remove(sceneState.scenes.size() - 1);
}

void Scenes::replaceAndBuild()
{
    // Emptying the list first leaves requests made during the loop for the next call.
    for (const std::string& name : std::exchange(sceneState.toUnload, {}))
        for (size_t i = sceneState.scenes.size(); i-- > 1;)
            if (sceneState.scenes[i]->name == name) remove(i);

    for (const Pending& next : std::exchange(sceneState.pending, {})) {
        if (next.replaces)
            while (sceneState.scenes.size() > 1) remove(sceneState.scenes.size() - 1);
        kept();
        const Ref<Scene> scene = sceneState.scenes.emplace_back(std::make_unique<Scene>(next.name)).get();
        if (next.replaces) sceneState.active = scene;

        // An added scene is active only while it is built. If the former one is null by then, the
        // new scene stays active.
        const Ref<Scene> before = std::exchange(sceneState.active, scene); // new objects go into the active scene
        // The deleter frees nothing: it reports the end of the load when the last copy of this
        // pointer is released. Its captured `load` keeps the SceneLoad alive until then.
        sceneState.loading = std::shared_ptr<SceneLoad>(next.load.get(), [load = next.load](SceneLoad*) {
            load->progress = 1;
            load->done = true;
            load->finished();
        });
        bool built = false;
        Guard("building a scene", [&] {
            built = next.contents ? next.contents() : sceneState.builder && sceneState.builder(next.name, scene);
        });
        if (before) sceneState.active = before;

        if (!built) Log::error("There is no scene \"" + next.name + "\".");
        // Set before the pointer is released, so that listeners of finished() can read it. A
        // failed load also ends with `done` set.
        next.load->failed = !built;
        sceneState.loading.reset(); // the load ends here, unless keepLoading() is still held
    }
}
