/*
 * Links a toggle to the objects that it shows or hides. On creation, paths from the layout become
 * references, the toggle's onChange is connected, and the current value is applied once.
 */
#include "engine/ui/ToggledObjects.h"

#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/ui/Toggle.h"

namespace
{
COMPONENT(ToggledObjects)
}

Ref<GameObject> ToggledObjects::findAround(const Ref<GameObject>& object, const std::string& path)
{
    // Starting at the nearest ancestor lets repeated windows use the same path, each finding its
    // own objects.
    for (auto at = object->parent(); at; at = at->parent())
        if (const auto found = at->find(path)) return found;
    Log::warning("\"" + object->name + "\" looks for \"" + path + "\", which is not there.");
    return nullptr;
}

void ToggledObjects::apply(bool on) const
{
    for (const auto& object : activate)
        if (object) object->setActive(on);
    for (const auto& object : deactivate)
        if (object) object->setActive(!on);
}

void ToggledObjects::apply() const
{
    const auto toggle = Toggle::current() ? Toggle::current() : object()->get<Toggle>();
    if (toggle) apply(toggle->value());
}

void ToggledObjects::created()
{
    // The exchange empties the paths, so they are resolved once. A path that is not found leaves a
    // null entry, which apply() skips.
    for (const std::string& path : std::exchange(activatePaths_, {})) activate.push_back(findAround(object(), path));
    for (const std::string& path : std::exchange(deactivatePaths_, {}))
        deactivate.push_back(findAround(object(), path));

    const auto toggle = object()->get<Toggle>();
    if (!toggle) return;
    toggle->onChange.add(this, [this] { apply(); });
    // Uses this object's toggle directly, since Toggle::current() may be another one whose handler
    // is creating this object.
    apply(toggle->value());
}
