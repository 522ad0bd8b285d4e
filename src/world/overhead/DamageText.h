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

/// Label for animated texts, such as damage numbers. Scales glyphs that are rasterised only at full size: new glyphs for each
/// size would soon fill the glyph atlas.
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

    /// Shows the text `textData` at `target`. Returns null if the pool has no text object of this type.
    static Ref<DamageText> Add(const Ref<GameObject>& target, const Vec3& offset, const std::string& textData,
                               eDamageText type);

    void SetData(const std::string& numText, float time);
    void Invoke_Destroy();
    /// Sets `lifeTime` to the time until all tweens have ended, at least one second.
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
