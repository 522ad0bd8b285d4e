#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/TouchHandler.h"

/// Slider: a progress bar that the player can change.
class Slider : public ProgressBar, public TouchHandler
{
public:
    EventList onDragFinished; // the finger was released

    static Ref<Slider> current() { return ProgressBar::current().as<Slider>(); }

    void setEnabled(bool enabled) override;

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "Slider"; }
    void pressed(bool down) override;
    void dragged(Vec2 units) override;
    bool keepsDrags() const override { return true; }
    bool refusesTouches() const override { return !isEnabled(); }

    void buildParts(LayoutBuilder& builder) override;

protected:
    /// Returns the value for a finger's position.
    virtual float valueAt(Vec2 world) const;
};
LAYOUT_COMPILED_ONCE(Slider)
