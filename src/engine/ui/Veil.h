#pragma once

#include "engine/Layout.h"

/// Overlay that covers the screen behind a popup, such as a tooltip. A touch on the overlay or a game key closes the popup.
class Veil : public Component
{
public:
    bool forKeysOnly = false; // touches only close the tooltip

    /// The object whose touch event opened the popup; null if the popup opened in another way. Touching this object again only
    /// closes the popup.
    const Ref<GameObject>& cause() const { return cause_; }

    LAYOUT_FIELDS(forKeysOnly)

protected:
    void enabled() override;

private:
    Ref<GameObject> cause_;
};
