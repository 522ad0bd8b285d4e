#pragma once

#include "engine/Component.h"
#include "engine/Slots.h"

#include <map>

class Mesh;
class Model;

/// On a part of an effect that lies on the ground: it takes the height and the slope of the ground below its parent, and
/// the direction that the parent looks in. A wide one lies on every hill and in every hollow.
class GroundMark : public Component
{
protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    void bend(Model& model);

    bool isWide_ = false;
    std::map<const Model*, Held<Mesh>> even_; // the meshes of a wide one, as they were made
};
