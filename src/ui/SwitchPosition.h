#pragma once

#include "engine/Layout.h"

/// Moves a target object to one of two positions, depending on whether this component's object is visible.
class SwitchPosition : public Component
{
public:
    Vec3 enablePosition, disablePosition;
    Ref<GameObject> target;

    /// Stores the target's current position as `enablePosition`.
    void SetEnablePosition();
    /// Stores the target's current position as `disablePosition`.
    void SetDisablePosition();

    /// In a layout, "target" is the path of the object to move.
    LAYOUT_FIELDS(enablePosition, disablePosition, (targetPath_, "target"))

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    std::string targetPath_;
};
