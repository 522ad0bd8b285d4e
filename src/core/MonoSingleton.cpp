/*
 * Finds or builds the component behind MonoSingleton::instance(), which calls findActive() first
 * and make() only if that returns null. Both work on plain Component pointers; the template passes
 * in the type test and the constructor call. fullName() supplies the name for new objects and
 * messages.
 */
#include "core/MonoSingleton.h"

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/StackTrace.h"

namespace
{
/// Returns the qualified name of a class, with "." in place of "::".
std::string fullName(const std::type_info& type)
{
    std::string name;
    // The first colon of "a::B" adds the dot, and the second finds it at the end and adds nothing:
    // "a.B".
    for (const char letter : typeName(type))
        if (letter != ':')
            name += letter;
        else if (name.back() != '.')
            name += '.';
    return name;
}
} // namespace

Component* singleton_detail::findActive(bool (*isOne)(const Component&))
{
    for (const auto& scene : Scenes::all())
        for (const auto& root : scene->roots())
            for (const auto& component : root->getAllBelow<Component>())
                if (isOne(*component)) return component.get();
    return nullptr;
}

Component* singleton_detail::make(const std::type_info& type, std::unique_ptr<Component> (*construct)())
{
    const std::string name = fullName(type);
    std::unique_ptr<Component> component;
    // If the constructor throws, `component` stays null and no object is created for it.
    Guard(("Problem during the creation of " + name).c_str(), [&] { component = construct(); });
    if (!component) return nullptr;

    // Taken before the move below empties `component`.
    Component* const made = component.get();
    const auto object = GameObject::create(name);
    object->add(std::move(component));
    object->keepAcrossScenes();
    return made;
}

void singleton_detail::warnOfQuit(const std::type_info& type)
{
    Log::warning("Singleton Instance '" + fullName(type) +
                 "' already destroyed on application quit. Won't create again - returning null.");
}
