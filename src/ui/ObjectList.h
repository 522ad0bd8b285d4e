#pragma once

#include "engine/Layout.h"

/// List of objects that a component activates and deactivates together.
class ObjectList
{
public:
    std::vector<Ref<GameObject>> objects;
    void setActive(const Component& owner, bool active);

    /// Finds `path` below the owner, or below its nearest ancestor that has it. Null, with a warning, if there is none.
    static Ref<GameObject> find(const Component& owner, const std::string& path);
    /// Reads the paths of the objects from a layout.
    friend void fromJson(const Json& json, ObjectList& list);

private:
    std::vector<std::string> paths_; // resolved later: objects around the component may not exist yet
};
