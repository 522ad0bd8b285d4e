#pragma once

#include "engine/ui/Widget.h"

/// Stretches another widget over the screen but for notches and rounded corners.
class CanvasSafeArea : public Component
{
public:
    Ref<Widget> panel;
    /// In pixels from the bottom left.
    virtual void ApplySafeArea(const Rect& area);

    LAYOUT_FIELDS(panel)

protected:
    void updated() override;

private:
    Rect lastSafeArea;
};
