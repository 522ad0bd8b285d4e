#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"

#include <string>

/// Kinds of animated texts at an entity, such as damage numbers. Each kind has its own template.
enum class eDamageText : int32_t {
    Hit,
    Critical,
    Heal,
    MyHit = 4, // on the player's character
    Miss,
    MP,
    Additional,
    HPGain,
    HPLoss,
    Passive, // name of a passive skill
};

/// Label for animated numbers. Its glyphs are drawn once, at full size, and then scaled: new glyphs for each size would soon
/// fill the glyph atlas.
class NumberLabel : public Label
{
protected:
    void layOut() override {}
};

/// Animated text at an entity, usually a number such as damage. Drawn on the screen, so that trees and figures do not hide the
/// text.
class DamageText : public Component
{
public:
    Ref<NumberLabel> text; // its tweens are the animation
    float lifeTime = 1;

    /// Shows a number at `target`. Returns null if the pool has no number of this type.
    static Ref<DamageText> Add(const Ref<GameObject>& target, const Vec3& offset, const std::string& textData,
                               eDamageText type);

    void SetData(const std::string& numText, float time);
    void Invoke_Destroy();
    /// Sets the lifetime to that of the longest tween, at least a second.
    void CalcLifeTime();

    LAYOUT_FIELDS(text)

protected:
    void created() override;
    void afterUpdated() override { follow(); }
    Priority priority() const override { return Priority::OverheadTexts; }

private:
    void follow();

    Vec3 place_; // world position
};
