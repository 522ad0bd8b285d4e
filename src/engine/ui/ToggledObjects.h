#pragma once

#include "engine/Layout.h"

/// Shows or hides other objects when the toggle on its own object sends onChange: those in `activate` are shown if the toggle
/// is on, those in `deactivate` if it is off.
class ToggledObjects : public Component
{
public:
    std::vector<Ref<GameObject>> activate;
    std::vector<Ref<GameObject>> deactivate;

    /// Shows the objects in `activate` and hides those in `deactivate`, or the reverse if `on` is false.
    void apply(bool on) const;
    /// Calls apply(on) with the value of Toggle::current() or, if that is null, of the toggle on this component's object. Does
    /// nothing without a toggle.
    void apply() const;

    /// Searches for a path from the parent of `object`, then from each further ancestor, and returns the first object found.
    /// Logs a warning and returns null if there is none.
    static Ref<GameObject> findAround(const Ref<GameObject>& object, const std::string& path);
    /// In layouts, `activate` and `deactivate` contain the paths of the objects: see findAround().
    LAYOUT_FIELDS((activatePaths_, "activate"), (deactivatePaths_, "deactivate"))

protected:
    void created() override;

private:
    std::vector<std::string> activatePaths_, deactivatePaths_;
};
