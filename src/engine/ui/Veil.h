#pragma once

#include "engine/Layout.h"

/// Overlay that covers the screen behind a tooltip. A touch or a game key closes the tooltip.
class Veil : public Component
{
public:
    bool forKeysOnly = false; // touches only close the tooltip

    /// The object that opened the tooltip; touching it again only closes the tooltip.
    const Ref<GameObject>& cause() const { return cause_; }

    LAYOUT_FIELDS(forKeysOnly)

protected:
    void enabled() override;

private:
    Ref<GameObject> cause_;
};
