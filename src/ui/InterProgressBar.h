#pragma once

#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

/// Progress bar before an action, which the player can cancel until its end:
///
///     InterProgressBar::Set(TableHelper::GetString(raisedText), 2, false, finished);
class InterProgressBar : public NGUIBehaviour
{
public:
    Ref<Label> labelMessage;     // above the bar, and hidden with it
    Ref<Label> labelMessageOnly; // used without a bar
    Ref<TweenSlider> tweenSlider;

    /// Opens the window in the next frame, for `delay` seconds, and then runs `onFinished`. The cancel button and the back key
    /// run `onCancle` instead. `bar` false: shows only the message; the back key then runs `onFinished` early.
    static void Set(const std::string& message, float delay = 1, bool bar = true, Action onFinished = {},
                    Action onCancle = {});
    /// Drops `onFinished` and `onCancle`, when the player leaves the game.
    static void Forget();
    static bool isBarActive();

    void SetMessage(const std::string& message, float delay, bool bar, Action onFinished, Action onCancle);
    void OnCancle();
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(labelMessage, labelMessageOnly, tweenSlider)
    LAYOUT_HANDLERS(OnCancle)

private:
    static Ref<InterProgressBar> Loaded();
    void InvokeClose() { OnClose(false); }
    void End(Action action, bool bBack);

    Action onFinished, onCancle;
};
