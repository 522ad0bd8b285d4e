/*
 * Collects the tweens on its object and restarts them together. created() makes the first search
 * and, if a ready frame is wanted, hides the widget and stops the tweens. started() triggers the
 * first automatic playback, enabled() the later ones.
 */
#include "ui/TweenStarter.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(TweenStarter)
}

void TweenStarter::created()
{
    GetTwenner();
    if (!enable_readyFrame || tweeners.empty()) return;
    uiWidget = object()->getOrAdd<Widget>();
    uiWidget->setAlpha(0);
    for (const auto& tween : tweeners) tween->setEnabled(false);
}

void TweenStarter::started()
{
    is_started = true;
    if (enable_execute) Execute();
}

void TweenStarter::enabled()
{
    // Does nothing until started() has run, so that the first showing does not play the tweens
    // twice.
    if (is_started && enable_execute) Execute();
}

void TweenStarter::GetTwenner() { tweeners = object()->getAll<Tweener>(); }

void TweenStarter::Execute()
{
    if (!is_started) GetTwenner();
    if (tweeners.empty()) return;
    if (enable_readyFrame)
        startTask(ReadyFrame());
    else
        ResetToBeginning(true);
}

Task TweenStarter::ReadyFrame()
{
    // The widget is set only if created() found tweens and a ready frame was wanted; otherwise
    // playback begins at once.
    if (uiWidget) {
        uiWidget->setAlpha(0);
        co_await NextFrame();
        uiWidget->setAlpha(1);
    }
    ResetToBeginning(true);
}

void TweenStarter::Stop()
{
    if (!is_started) GetTwenner();
    for (const auto& tween : tweeners) tween->finish();
}

void TweenStarter::ResetToBeginning() { ResetToBeginning(false); }

void TweenStarter::ResetToBeginning(bool andPlay)
{
    if (tweeners.empty()) GetTwenner();
    for (const auto& tween : tweeners) {
        tween->reset();
        // Without `andPlay`, the tweens rest in their initial state.
        tween->setEnabled(andPlay);
    }
}
