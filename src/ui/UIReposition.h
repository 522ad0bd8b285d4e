#pragma once

#include "engine/Layout.h"

/// Lays out the tables and text boxes below its object after a content change. Then resizes its own widget to fit, and scrolls
/// the surrounding view to the start.
class UIReposition : public Component
{
public:
    /// Dirty flag: triggers the layout after this frame's updates, or when the object is shown.
    bool bDirty = false;
    /// Lays out now; if the object is hidden, when it is shown.
    void Reposition();
    /// Called with the new bounds, in coordinates of the object's parent.
    Callback<void(const Rect& bounds)> onRepositionDone;

    LAYOUT_FIELDS()

protected:
    void enabled() override;
    void afterUpdated() override;

private:
    void Check();
    void LayOut();
};
