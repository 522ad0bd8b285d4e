#pragma once

#include "engine/Layout.h"

/// Layout updater: lays out the tables and text boxes in its object, resizes the object's widget to fit, and scrolls the
/// surrounding scroll view to the start. Triggered by bDirty or Reposition().
class UIReposition : public Component
{
public:
    /// Dirty flag: triggers the layout after this frame's updates, or when the object is shown.
    bool bDirty = false;
    /// Lays out the content now. If the object is hidden, lays it out when the object is shown.
    void Reposition();
    /// Receives the bounds of the content after each layout, in coordinates of the object's parent.
    Callback<void(const Rect& bounds)> onRepositionDone;

    LAYOUT_FIELDS()

protected:
    void enabled() override;
    void afterUpdated() override;

private:
    void Check();
    void LayOut();
};
