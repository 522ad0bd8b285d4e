#pragma once

#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSlider.h"

/// Lets the player wait before something happens, so that he can still cancel it.
///
///     InterProgressBar::Set(TableHelper::GetString(raisedText), 2, false, finished);
class InterProgressBar : public NGUIBehaviour
{
public:
    Ref<Label> labelMessage;     // above the bar, which is hidden with it
    Ref<Label> labelMessageOnly; // in their place
    Ref<TweenSlider> tweenSlider;

    /// From the next frame on, for so many seconds. The cancel button, or the back key while there is a bar, runs only
    /// the other action. Without a bar, the back key does not wait.
    static void Set(const std::string& message, float delay = 1, bool bar = true, Action onFinished = {},
                    Action onCancle = {});
    /// The player leaves the game: nothing happens any more.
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
