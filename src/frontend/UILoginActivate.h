#pragma once

#include "engine/Layout.h"
#include "net/protocol/Enums.h"

/// Sign-in buttons: by name, or as a guest of this device. Hides those that the build's store does not support.
class UILoginActivate : public Component
{
public:
    using Slots = std::array<bool, 4>;
    /// Returns which buttons a store's build offers.
    static Slots ShownIn(eMARKETTYPE store);

    std::array<Ref<GameObject>, 4> activeObjects;

    /// Moves the visible buttons to the first positions.
    void SetButtonPosition();

    LAYOUT_FIELDS(activeObjects)

protected:
    void started() override;

private:
    std::array<std::optional<Vec3>, 4> transPos; // initial positions
};
