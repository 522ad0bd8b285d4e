#pragma once

#include "engine/ui/Slider.h"

/// Scroll bar: shows which part of the contents is visible, and scrolls them.
class ScrollBar : public Slider
{
public:
    /// Visible share of the contents, from 0 to 1.
    float size() const { return size_; }
    void setSize(float size);

    std::string_view themeName() const override { return "ScrollBar"; }
    void pressed(bool down) override;
    void buildParts(LayoutBuilder& builder) override;

protected:
    void show() override;
    float valueAt(Vec2 world) const override;

private:
    float shownSize() const; // minimum for touch input

    float size_ = 1;
    float grip_ = 0; // distance of the finger from the thumb's centre
};
LAYOUT_COMPILED_ONCE(ScrollBar)
