#pragma once

#include "engine/Layout.h"

/// Moves another object between two positions, when its own object is shown or hidden.
class SwitchPosition : public Component
{
public:
    Vec3 enablePosition, disablePosition;
    Ref<GameObject> target;

    /// Stores the target's current position as the one for a visible object.
    void SetEnablePosition();
    /// Stores the target's current position as the one for a hidden object.
    void SetDisablePosition();

    /// Layouts contain the path of the target, as in an ObjectList.
    LAYOUT_FIELDS(enablePosition, disablePosition, (targetPath_, "target"))

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    std::string targetPath_;
};
