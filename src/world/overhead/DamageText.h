#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"

#include <string>

/// Each kind looks and moves in its own way.
enum class eDamageText : int32_t {
    Hit,
    Critical,
    Heal,
    MyHit = 4, // on the own character
    Miss,
    MP,
    Additional,
    HPGain,
    HPLoss,
    Passive, // the name of a skill
};

/// Moves and grows all the time that it shows: its letters are drawn once, for its full size, and then follow as they are.
/// To draw them anew for the sizes on the way would soon fill the page that all letters share.
class NumberLabel : public Label
{
protected:
    void layOut() override {}
};

/// A number that rises from somebody. It is drawn flat on the screen, where its place in the world shows: neither trees
/// nor figures hide it.
class DamageText : public Component
{
public:
    Ref<NumberLabel> text; // its tweens are the number's movement
    float lifeTime = 1;

    /// None when there are no numbers of this type.
    static Ref<DamageText> Add(const Ref<GameObject>& target, const Vec3& offset, const std::string& textData,
                               eDamageText type);

    void SetData(const std::string& numText, float time);
    void Invoke_Destroy();
    /// As long as its longest tween, and a second at least.
    void CalcLifeTime();

    LAYOUT_FIELDS(text)

protected:
    void created() override;
    void afterUpdated() override { follow(); }
    Priority priority() const override { return Priority::OverheadTexts; }

private:
    void follow();

    Vec3 place_; // in the world
};
