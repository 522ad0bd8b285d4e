#pragma once

#include "engine/Component.h"

class Skeleton;

/// Marks the template of a skinned part without its own skeleton: hair, face, armour.
class PartsInfo : public Component
{
public:
    /// Binds the meshes to a skeleton, whose bones they refer to by name.
    void Bind(const Ref<Skeleton>& bones);
};
