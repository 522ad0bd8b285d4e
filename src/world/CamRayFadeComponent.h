#pragma once

#include "engine/Component.h"

/// Fader for an object that blocks the camera's view: changes the opacity of its models gradually.
class CamRayFadeComponent : public Component
{
public:
    /// Starts to fade to opaque if `fadeIn` is true, otherwise to nearly transparent. A complete fade takes `duration` seconds.
    void Fade(bool fadeIn, float duration);
    bool isFadeInComplete() const { return alphaCur == alphaMax; }

protected:
    void updated() override;

private:
    static constexpr float alphaMin = 0.2f, alphaMax = 1;

    float alphaCur = alphaMax, target_ = alphaMax, perSecond_ = 0;
};
