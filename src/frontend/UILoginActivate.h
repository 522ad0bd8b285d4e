#pragma once

#include "engine/Layout.h"
#include "net/protocol/Enums.h"

/// Sign-in buttons. Hides the buttons that the build's store does not support.
class UILoginActivate : public Component
{
public:
    using Slots = std::array<bool, 4>;
    /// Returns which sign-in buttons are visible in the build for `store`.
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
