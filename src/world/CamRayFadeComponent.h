#pragma once

#include "engine/Component.h"

/// Fades an object of a zone while it hides the player's character.
class CamRayFadeComponent : public Component
{
public:
    /// Fades to opaque (`fadeIn`) or to transparent. A complete fade takes `duration` seconds.
    void Fade(bool fadeIn, float duration);
    bool isFadeInComplete() const { return alphaCur == alphaMax; }

protected:
    void updated() override;

private:
    static constexpr float alphaMin = 0.2f, alphaMax = 1;

    float alphaCur = alphaMax, target_ = alphaMax, perSecond_ = 0;
};
