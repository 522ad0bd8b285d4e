/*
 * Turns the layout's paths into objects on first use, then switches them together.
 */
#include "ui/ObjectList.h"

#include "engine/ui/ToggledObjects.h"

void ObjectList::setActive(const Component& owner, bool active)
{
    // std::exchange empties paths_, so each path is looked up once. A failed lookup stays in the
    // list as null, which the loop below skips.
    for (const std::string& path : std::exchange(paths_, {})) objects.push_back(find(owner, path));
    for (const auto& object : objects)
        if (object) object->setActive(active);
}

Ref<GameObject> ObjectList::find(const Component& owner, const std::string& path)
{
    const auto below = owner.object()->find(path);
    return below ? below : ToggledObjects::findAround(owner.object(), path);
}

void fromJson(const Json& json, ObjectList& list) { fromJson(json, list.paths_); }
