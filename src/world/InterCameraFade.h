#pragma once

#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

/// Fades the screen to black and back.
class InterCameraFade : public NGUIBehaviour
{
public:
    Ref<TweenAlpha> tweenAlpha;
    bool isCameraTween = false; // a step of a cut-scene waits for the end

    /// Removes the black cover immediately.
    void SetStart();
    void FadeInStart(float _duration, bool _camTween) { Fade(1, 0, _duration, _camTween); }
    void FadeOutStart(float _duration, bool _camTween) { Fade(0, 1, _duration, _camTween); }
    void Fade(float from, float to, float _duration, bool _camTween);

    LAYOUT_FIELDS(tweenAlpha)
    LAYOUT_HANDLERS(On(tweenAlpha, OnFadeEnd))

private:
    void OnFadeStart();
    void OnFadeEnd();
};
