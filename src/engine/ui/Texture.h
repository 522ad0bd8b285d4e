#pragma once

#include "engine/ui/Widget.h"

/// A picture of its own, or a rectangle of it, tinted by the widget's colour; also what a camera draws.
class Texture : public Widget
{
public:
    Held<Picture> picture() const override { return picture_; }
    void setPicture(Held<Picture> picture);
    /// The part that shows: left, bottom, right, top, from 0 to 1.
    Rect uvRect() const { return uvRect_; }
    void setUvRect(const Rect& rect);

    /// Takes the size of what shows.
    void makePixelPerfect() override;

    LAYOUT_FIELDS((picture_, "picture"), (uvRect_, "uvRect"))

protected:
    void fill(Geometry& geometry) override;

private:
    Held<Picture> picture_;
    Rect uvRect_{0, 0, 1, 1};
};
LAYOUT_COMPILED_ONCE(Texture)
