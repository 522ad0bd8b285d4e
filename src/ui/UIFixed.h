#pragma once

#include "engine/ui/Texture.h"

/// Nine-slice image: in a widget larger than the scaled picture, the border stretches and the middle keeps its size.
class UIFixed : public Texture
{
public:
    /// Border width in pixels of the picture.
    struct Border
    {
        float left = 0, bottom = 0, right = 0, top = 0;
        friend bool operator==(const Border&, const Border&) = default;
        FIELDS(left, bottom, right, top)
    };
    const Border& border() const { return mBorder; }
    void setBorder(const Border& border);
    /// Scale of the picture, in units per pixel. The border widths are not scaled.
    float scale() const { return mScale; }
    void setScale(float scale);

    /// Resizes the widget to the picture, rounded up to even numbers.
    void makePixelPerfect() override;
    Rect drawingRect() const override;

    LAYOUT_FIELDS((mBorder, "border"), (mScale, "pixelScale"))

protected:
    void fill(Geometry& geometry) override;

private:
    Border mBorder;
    float mScale = 1;
};
