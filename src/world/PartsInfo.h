#pragma once

#include "engine/Component.h"

class Skeleton;

/// On the template of a part that others wear: hair, a face, armour. It has no bones of its own.
class PartsInfo : public Component
{
public:
    /// From now on these bend it. Its meshes know the names of the bones that they need.
    void Bind(const Ref<Skeleton>& bones);
};
