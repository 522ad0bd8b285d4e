#pragma once

#include "engine/Component.h"

class Skeleton;

/// Component of a character part, such as hair or armour, whose meshes use the skeleton of the character.
class PartsInfo : public Component
{
public:
    /// Binds the meshes to a skeleton, whose bones they refer to by name.
    void Bind(const Ref<Skeleton>& bones);
};
