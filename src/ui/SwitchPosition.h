#pragma once

#include "engine/Layout.h"

/// Moves another object to one place while its own shows, and to another while it is hidden.
class SwitchPosition : public Component
{
public:
    Vec3 enablePosition, disablePosition;
    Ref<GameObject> target;

    /// Takes the place where the target is now.
    void SetEnablePosition();
    void SetDisablePosition();

    /// Layouts name the target as those in an ObjectList.
    LAYOUT_FIELDS(enablePosition, disablePosition, (targetPath_, "target"))

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    std::string targetPath_;
};
