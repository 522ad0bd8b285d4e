#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/TouchHandler.h"

/// A bar whose value the player sets.
class Slider : public ProgressBar, public TouchHandler
{
public:
    EventList onDragFinished; // the finger has left it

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
    /// Which value the place of a finger stands for.
    virtual float valueAt(Vec2 world) const;
};
LAYOUT_COMPILED_ONCE(Slider)
