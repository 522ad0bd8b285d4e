#pragma once

#include "engine/ui/Atlas.h"
#include "engine/ui/Widget.h"

/// Sprite from an atlas, with nine-slice scaling. Without an atlas, draws a plain box, which keeps windows without art
/// readable. Names of invisible sprites, such as "none", then draw nothing.
class Sprite : public Widget
{
public:
    Sprite();
    ~Sprite() override;

    const Held<Atlas>& atlas() const { return atlas_; }
    void setAtlas(Held<Atlas> atlas);
    const std::string& spriteName() const { return spriteName_; }
    void setSpriteName(std::string_view name);
    /// Returns the sprite's entry in the atlas; null if there is none.
    const AtlasSprite* atlasSprite() const { return atlas_ ? atlas_->find(spriteName_) : nullptr; }

    /// Visible share of the sprite, from 0 to 1. A decreasing share hides the sprite from the right (Horizontal), from the top
    /// (Vertical), or clockwise, starting at the top (Radial).
    float fillAmount() const { return fillAmount_; }
    void setFillAmount(float amount);
    MEMBER_ENUM(FillDirection, int32_t, Horizontal, Vertical, Radial)
    FillDirection fillDirection() const { return fillDirection_; }
    void setFillDirection(FillDirection direction);
    /// Whether the sprite is mirrored horizontally. A partial fill is mirrored, too.
    bool mirrored() const { return mirrored_; }
    void setMirrored(bool mirrored);

    /// Resizes the widget to the sprite's natural size.
    void makePixelPerfect() override;

    Held<Picture> picture() const override;
    /// Returns Widget::drawingRect() without the sprite's padding.
    Rect drawingRect() const override;
    /// Returns the sprite's region of the atlas picture in texture coordinates, from 0 to 1. Empty if there is no such sprite.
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
