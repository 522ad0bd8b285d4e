#pragma once

#include "engine/Layout.h"
#include "net/protocol/Enums.h"

/// The buttons to sign in with: by name, and on this device. Those that do not fit the store of the build are hidden,
/// and the others close up.
class UILoginActivate : public Component
{
public:
    using Slots = std::array<bool, 4>;
    /// Which of them a store's build offers.
    static Slots ShownIn(eMARKETTYPE store);

    std::array<Ref<GameObject>, 4> activeObjects;

    /// Moves those that show to the first places.
    void SetButtonPosition();

    LAYOUT_FIELDS(activeObjects)

protected:
    void started() override;

private:
    std::array<std::optional<Vec3>, 4> transPos; // where they were at first
};
