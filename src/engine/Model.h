#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// What a creature or thing looks like. Without a model of its own it is a plain shape of this size.
class Model : public Component
{
public:
    Vec3 size{1, 2, 1}; // in metres, standing on the ground

    LAYOUT_FIELDS(size)
};

/// A box in which the object can be hit.
class BoxCollider : public Component
{
public:
    Vec3 size{1, 1, 1};
    Vec3 center;

    LAYOUT_FIELDS(size, center)
};
