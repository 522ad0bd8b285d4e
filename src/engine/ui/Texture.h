#pragma once

#include "engine/ui/Widget.h"

/// Widget that shows a picture or a region of it, multiplied by the widget's colour.
class Texture : public Widget
{
public:
    Held<Picture> picture() const override { return picture_; }
    void setPicture(Held<Picture> picture);
    /// Visible region of the picture: left, bottom, right and top, from 0 to 1.
    Rect uvRect() const { return uvRect_; }
    void setUvRect(const Rect& rect);

    /// Resizes the widget to the size of the visible region in pixels.
    void makePixelPerfect() override;

    LAYOUT_FIELDS((picture_, "picture"), (uvRect_, "uvRect"))

protected:
    void fill(Geometry& geometry) override;

private:
    Held<Picture> picture_;
    Rect uvRect_{0, 0, 1, 1};
};
LAYOUT_COMPILED_ONCE(Texture)
