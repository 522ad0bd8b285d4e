#pragma once

#include "engine/Component.h"

/// A thing of a zone that becomes see-through while it hides the own character.
class CamRayFadeComponent : public Component
{
public:
    /// In: until it hides again what is behind it. All the way takes `duration` seconds.
    void Fade(bool fadeIn, float duration);
    bool isFadeInComplete() const { return alphaCur == alphaMax; }

protected:
    void updated() override;

private:
    static constexpr float alphaMin = 0.2f, alphaMax = 1;

    float alphaCur = alphaMax, target_ = alphaMax, perSecond_ = 0;
};
