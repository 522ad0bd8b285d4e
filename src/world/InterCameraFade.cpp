/*
 * Runs an alpha tween and reports its end: to the cut-scene manager if the fade belongs to a
 * camera tween, otherwise by closing the window.
 */
#include "world/InterCameraFade.h"

#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"
#include "world/CameraTweenManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterCameraFade.prefab", InterCameraFade)
}

void InterCameraFade::SetStart()
{
    tweenAlpha->setEnabled(false);
    tweenAlpha->setValue(0);
}

void InterCameraFade::Fade(float from, float to, float _duration, bool _camTween)
{
    tweenAlpha->from = from;
    tweenAlpha->to = to;
    tweenAlpha->duration = _duration;
    // Must be set before OnFadeStart(), which calls OnFadeEnd() within the same call if the window
    // is inactive.
    isCameraTween = _camTween;
    OnFadeStart();
}

void InterCameraFade::OnFadeStart()
{
    tweenAlpha->play();
    tweenAlpha->reset();
    if (IsActive()) return;
    tweenAlpha->finish(); // nothing to see: ends at once
    OnFadeEnd();
}

void InterCameraFade::OnFadeEnd()
{
    if (!isCameraTween) return OnClose(true);
    if (const auto tweens = Scenes::findComponent<CameraTweenManager>()) tweens->CamFadeComplete();
}
