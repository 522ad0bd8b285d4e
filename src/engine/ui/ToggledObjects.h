#pragma once

#include "engine/Layout.h"

/// Shows some objects while the toggle on its object is on, and others while it is off.
class ToggledObjects : public Component
{
public:
    std::vector<Ref<GameObject>> activate;
    std::vector<Ref<GameObject>> deactivate;

    /// Applies the state `on`.
    void apply(bool on) const;
    /// Applies the state of Toggle::current(), or else of the toggle on its object.
    void apply() const;

    /// Returns an object by its path, relative to the nearest parent that contains it. Null, with a warning, if there is none.
    static Ref<GameObject> findAround(const Ref<GameObject>& object, const std::string& path);
    /// In layouts, the objects are named by paths: see findAround().
    LAYOUT_FIELDS((activatePaths_, "activate"), (deactivatePaths_, "deactivate"))

protected:
    void created() override;

private:
    std::vector<std::string> activatePaths_, deactivatePaths_;
};
