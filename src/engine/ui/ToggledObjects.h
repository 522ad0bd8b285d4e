#pragma once

#include "engine/Layout.h"

/// Beside a toggle: objects that show while it is on, and others that show while it is off.
class ToggledObjects : public Component
{
public:
    std::vector<Ref<GameObject>> activate;
    std::vector<Ref<GameObject>> deactivate;

    /// As for a toggle that is on or off.
    void apply(bool on) const;
    /// As for the current toggle; without one, for that on its object.
    void apply() const;

    /// By its path from the nearest object above that has such a one below it; none, with a warning, without one.
    static Ref<GameObject> findAround(const Ref<GameObject>& object, const std::string& path);
    /// Layouts name the objects by such paths.
    LAYOUT_FIELDS((activatePaths_, "activate"), (deactivatePaths_, "deactivate"))

protected:
    void created() override;

private:
    std::vector<std::string> activatePaths_, deactivatePaths_;
};
