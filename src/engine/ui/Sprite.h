#pragma once

#include "engine/ui/Atlas.h"
#include "engine/ui/Widget.h"

/// A part of an atlas, stretched to the widget's size except for its border. A name that the atlas does not know shows
/// nothing. Without any atlas the sprite is a quiet box of its own colour, so that a window without art is readable.
class Sprite : public Widget
{
public:
    Sprite();
    ~Sprite() override;

    const Held<Atlas>& atlas() const { return atlas_; }
    void setAtlas(Held<Atlas> atlas);
    const std::string& spriteName() const { return spriteName_; }
    void setSpriteName(std::string_view name);
    /// Where it is in the atlas; none when it shows nothing of it.
    const AtlasSprite* atlasSprite() const { return atlas_ ? atlas_->find(spriteName_) : nullptr; }

    /// How much of it shows, from 0 to 1: from the left, from the bottom, or around the centre. There an amount that
    /// falls ends at the top, and its edge runs clockwise.
    float fillAmount() const { return fillAmount_; }
    void setFillAmount(float amount);
    MEMBER_ENUM(FillDirection, int32_t, Horizontal, Vertical, Radial)
    FillDirection fillDirection() const { return fillDirection_; }
    void setFillDirection(FillDirection direction);
    /// Left and right change places, those of the fill too.
    bool mirrored() const { return mirrored_; }
    void setMirrored(bool mirrored);

    /// Takes the size that it has in the atlas.
    void makePixelPerfect() override;

    Held<Picture> picture() const override;
    /// Without the sprite's padding.
    Rect drawingRect() const override;
    /// The part of the atlas' picture that it shows, from 0 to 1.
    Rect drawingUv() const;

    LAYOUT_FIELDS((atlas_, "atlas"), (spriteName_, "spriteName"), (fillAmount_, "fillAmount"),
                  (fillDirection_, "fillDirection"), (mirrored_, "mirrored"))

protected:
    void fill(Geometry& geometry) override;

private:
    void addBox(Geometry& geometry, const Rect& rect, Color tint) const;
    void addSliced(Geometry& geometry, const Rect& rect, Color tint) const;
    void keepFilled(std::vector<Vertex>& quads, const Rect& rect) const;

    Held<Atlas> atlas_;
    std::string spriteName_;
    float fillAmount_ = 1;
    FillDirection fillDirection_ = FillDirection::Horizontal;
    bool mirrored_ = false;
};
LAYOUT_COMPILED_ONCE(Sprite)
