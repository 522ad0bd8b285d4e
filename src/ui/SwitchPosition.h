#pragma once

#include "engine/Layout.h"

/// Moves another object between two positions, when its own object is shown or hidden.
class SwitchPosition : public Component
{
public:
    Vec3 enablePosition, disablePosition;
    Ref<GameObject> target;

    /// Stores the current position of the target.
    void SetEnablePosition();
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
