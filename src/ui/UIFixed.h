#pragma once

#include "engine/ui/Texture.h"

/// A frame whose middle never grows: in a widget that is larger than the picture, the middle keeps its size, and the
/// border stretches to the edges.
class UIFixed : public Texture
{
public:
    /// How wide the border is, in the picture's pixels.
    struct Border
    {
        float left = 0, bottom = 0, right = 0, top = 0;
        friend bool operator==(const Border&, const Border&) = default;
        FIELDS(left, bottom, right, top)
    };
    const Border& border() const { return mBorder; }
    void setBorder(const Border& border);
    /// How many units a pixel of the picture is wide.
    float scale() const { return mScale; }
    void setScale(float scale);

    /// Takes the picture's size, rounded up to even numbers.
    void makePixelPerfect() override;
    Rect drawingRect() const override;

    LAYOUT_FIELDS((mBorder, "border"), (mScale, "pixelScale"))

protected:
    void fill(Geometry& geometry) override;

private:
    Border mBorder;
    float mScale = 1;
};
