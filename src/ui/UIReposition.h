#pragma once

#include "engine/Layout.h"

/// Puts all below its object in order after the contents have changed: the tables, and boxes that follow their texts.
/// Then its own widget takes the size of the whole, and the scroll view around it goes back to its start.
class UIReposition : public Component
{
public:
    /// Set it, and all this happens once the frame's updates are done, or when the object is shown again.
    bool bDirty = false;
    /// Without waiting for the end of the frame.
    void Reposition();
    /// Told where all of it lies, in the parent of its object.
    Callback<void(const Rect& bounds)> onRepositionDone;

    LAYOUT_FIELDS()

protected:
    void enabled() override;
    void afterUpdated() override;

private:
    void Check();
    void LayOut();
};
