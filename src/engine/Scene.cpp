/*
 * Keeps the list of scenes and the one that is active. load(), add() and unload() only queue a
 * request; replaceAndBuild() carries the queues out, unloads first, so no scene vanishes while its
 * objects ask for a change. The kept scene holds index 0, which neither unloading nor replacing
 * reaches; destroyAll() takes it last.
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
    // True: every scene but the kept one goes before this one is built.
    bool replaces;
    std::shared_ptr<SceneLoad> load;
};

/// Other sources register themselves here before main().
struct State
{
    std::vector<std::unique_ptr<Scene>> scenes; // the first is the kept one
    Ref<Scene> active;
    std::vector<Pending> pending;
    std::vector<std::string> toUnload;
    std::shared_ptr<void> loading; // while one is being built
    Scenes::Builder builder = nullptr;
};
// constinit has it ready before dynamic initialisers run, so a builder that another source sets
// that early is not overwritten.
constinit State state;

std::shared_ptr<SceneLoad> request(std::string name, Scenes::Contents contents, bool replaces)
{
    auto load = std::make_shared<SceneLoad>();
    state.pending.push_back({std::move(name), std::move(contents), replaces, load});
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
void Scenes::unload(const std::string& name) { state.toUnload.push_back(name); }

// Made on first use. Whoever appends a scene must call this first, or the new scene would take
// index 0.
Scene& Scenes::kept()
{
    if (state.scenes.empty()) state.scenes.push_back(std::make_unique<Scene>("Kept across scenes"));
    return *state.scenes.front();
}

std::shared_ptr<void> Scenes::keepLoading() { return state.loading; }

// With none active, takes the scene after the kept one, and makes a nameless one if there is none.
Ref<Scene> Scenes::active()
{
    kept();
    if (!state.active) {
        if (state.scenes.size() < 2) state.scenes.push_back(std::make_unique<Scene>(""));
        state.active = state.scenes[1].get();
    }
    return state.active;
}

void Scenes::setActive(const Ref<Scene>& scene) { state.active = scene; }

// With equal names the earliest in the list wins.
Ref<Scene> Scenes::find(const std::string& name)
{
    for (const auto& scene : state.scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

std::vector<Ref<Scene>> Scenes::all()
{
    std::vector<Ref<Scene>> all;
    for (const auto& scene : state.scenes) all.emplace_back(scene.get());
    return all;
}

Ref<GameObject> Scenes::findObject(std::string_view name)
{
    // Depth first, a parent before its children. An inactive object hides its whole subtree. The
    // lambda gets itself as an argument because it cannot name itself.
    auto search = [&](auto& self, const GameObject& object) -> Ref<GameObject> {
        if (!object.isActive()) return nullptr;
        if (object.name == name) return const_cast<GameObject*>(&object);
        for (const auto& child : object.children())
            if (auto found = self(self, *child)) return found;
        return nullptr;
    };
    for (const auto& scene : state.scenes)
        for (const auto& root : scene->roots())
            if (auto found = search(search, *root)) return found;
    return nullptr;
}

void Scenes::setBuilder(Builder builder) { state.builder = builder; }

void Scenes::remove(size_t index)
{
    // roots() returns a copy, so the loop does not depend on the scene's own list. The objects are
    // removed before the scene that holds them is erased.
    for (const auto& root : state.scenes[index]->roots()) root->destroy();
    Frame::removeDestroyed();
    state.scenes.erase(state.scenes.begin() + static_cast<std::ptrdiff_t>(index));
}

void Scenes::destroyAll()
{
    while (!state.scenes.empty()) remove(state.scenes.size() - 1);
}

void Scenes::replaceAndBuild()
{
    // The exchange empties the queue first: a request made during the work waits for the next call
    // instead of changing the vector under the loop. Going backwards keeps the indices valid after
    // a removal; with three scenes it visits 2, then 1.
    for (const std::string& name : std::exchange(state.toUnload, {}))
        for (size_t i = state.scenes.size(); i-- > 1;)
            if (state.scenes[i]->name == name) remove(i);

    for (const Pending& next : std::exchange(state.pending, {})) {
        if (next.replaces)
            while (state.scenes.size() > 1) remove(state.scenes.size() - 1);
        kept();
        const Ref<Scene> scene = state.scenes.emplace_back(std::make_unique<Scene>(next.name)).get();
        if (next.replaces) state.active = scene;

        const Ref<Scene> before = std::exchange(state.active, scene); // what is built lands in it
        // This pointer does not own the SceneLoad; its deleter reports the end. Whoever holds a
        // copy from keepLoading() delays that until the last copy goes.
        state.loading = std::shared_ptr<SceneLoad>(next.load.get(), [load = next.load](SceneLoad*) {
            load->progress = 1;
            load->done = true;
            load->finished();
        });
        bool built = false;
        Guard("building a scene",
              [&] { built = next.contents ? next.contents() : state.builder && state.builder(next.name, scene); });
        // An added scene hands the active role back here. A replacing one was made active above,
        // so it stays.
        if (before) state.active = before;

        if (!built) Log::error("There is no scene \"" + next.name + "\".");
        // Set before the reset, which may call finished() at once.
        next.load->failed = !built;
        state.loading.reset(); // unless something still loads, it is done
    }
}
