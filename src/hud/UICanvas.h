#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

class Entity;
class UIEntityText;

/// The texts over the heads of all that stands in the zone.
class UICanvas : public MonoSingleton<UICanvas>
{
public:
    /// Unless it is there already.
    static void LoadUICanvas() { UNBUILT(); }
    /// Those of this entity; new ones, unless its model has some. None for pets.
    Ref<UIEntityText> AddUIEntityText(const Ref<Entity>& entity) { UNBUILT(); }
};
