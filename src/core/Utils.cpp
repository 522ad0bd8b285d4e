#include "core/Utils.h"

#include "engine/Scene.h"

Ref<GameObject> Utils::FindOrCreate(std::string_view name)
{
    const auto found = Scenes::findObject(name);
    return found ? found : GameObject::create(std::string(name));
}
