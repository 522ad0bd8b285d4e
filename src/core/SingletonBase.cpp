/*
 * Looks for a matching component on the shared object, and constructs one there if none matches.
 * SingletonBase calls this with its lock held, and keeps the result.
 */
#include "core/SingletonBase.h"

#include "core/Utils.h"
#include "engine/GameObject.h"

Component* singleton_detail::onSharedObject(bool (*isOne)(const Component&), std::unique_ptr<Component> (*construct)())
{
    const auto object = Utils::FindOrCreate("Singleton");
    for (const auto& component : object->getAll<Component>())
        if (isOne(*component)) return component.get();

    object->keepAcrossScenes();
    auto component = construct();
    // Taken before the move empties `component`.
    Component* const made = component.get();
    object->add(std::move(component));
    return made;
}
