#pragma once

#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

/// Progress bar that delays an action. The player can cancel the action before the bar is full:
///
///     InterProgressBar::Set(TableHelper::GetString(raisingText), 2, true, finished);
class InterProgressBar : public NGUIBehaviour
{
public:
    Ref<Label> labelMessage;     // above the bar, and hidden with it
    Ref<Label> labelMessageOnly; // used without a bar
    Ref<TweenSlider> tweenSlider;

    /// Opens the window in the next frame, for `delay` seconds, and then runs `onFinished`. The cancel button runs `onCancle`
    /// instead; the back key presses this button. `bar` false: shows the message without a progress bar.
    static void Set(const std::string& message, float delay = 1, bool bar = true, Action onFinished = {},
                    Action onCancle = {});
    /// Discards `onFinished` and `onCancle` of the open window without running them.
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
