#include "engine/ui/ToggledObjects.h"

#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/ui/Toggle.h"

namespace
{
COMPONENT(ToggledObjects)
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
    auto find = [&](const std::vector<std::string>& paths, std::vector<Ref<GameObject>>& found) {
        for (const std::string& path : paths) {
            Ref<GameObject> at = object()->parent();
            while (at && !at->find(path)) at = at->parent();
            if (at)
                found.push_back(at->find(path));
            else
                Log::warning("The toggled objects of \"" + object()->name + "\": there is no \"" + path + "\".");
        }
    };
    find(std::exchange(activatePaths_, {}), activate);
    find(std::exchange(deactivatePaths_, {}), deactivate);

    const auto toggle = object()->get<Toggle>();
    if (!toggle) return;
    toggle->onChange.add(this, [this] { apply(); });
    apply(toggle->value());
}
