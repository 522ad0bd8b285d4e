#pragma once

#include "engine/Layout.h"

/// Objects that a component switches on and off together.
class ObjectList
{
public:
    std::vector<Ref<GameObject>> objects;
    void setActive(const Component& owner, bool active);

    /// Below the component's object, or else below the nearest one above that has it; none, with a warning, without one.
    static Ref<GameObject> find(const Component& owner, const std::string& path);
    /// Layouts name the objects by such paths.
    friend void fromJson(const Json& json, ObjectList& list);

private:
    std::vector<std::string> paths_; // not looked for yet: what lies around the component may still be missing
};
