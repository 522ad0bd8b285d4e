#pragma once

#include "engine/ui/Slider.h"

/// Shows which part of something long is in view, and moves it.
class ScrollBar : public Slider
{
public:
    /// How much is in view, from 0 to 1.
    float size() const { return size_; }
    void setSize(float size);

    std::string_view themeName() const override { return "ScrollBar"; }
    void pressed(bool down) override;
    void buildParts(LayoutBuilder& builder) override;

protected:
    void show() override;
    float valueAt(Vec2 world) const override;

private:
    float shownSize() const; // large enough for a finger

    float size_ = 1;
    float grip_ = 0; // how far from the middle of what is filled the finger went down
};
LAYOUT_COMPILED_ONCE(ScrollBar)
