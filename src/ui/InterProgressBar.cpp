/*
 * Shows a message for a set time, with or without a bar, and then runs one of two actions. Set()
 * defers to SetMessage(), which stores the actions and starts the bar and a timer of equal length.
 * Finishing, cancelling and closing all lead to End().
 */
#include "ui/InterProgressBar.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterProgressBar.prefab", InterProgressBar)
}

/// Returns the window, or null if it is not loaded.
Ref<InterProgressBar> InterProgressBar::Loaded()
{
    const auto windows = NGUIManager::Get();
    return windows ? windows->GetUI<InterProgressBar>(NGType::ProgressBar, false) : nullptr;
}

void InterProgressBar::Set(const std::string& message, float delay, bool bar, Action onFinished, Action onCancle)
{
    // The lambda copies the message, as the reference may be gone by the next frame. Until then,
    // Forget() and isBarActive() still see the previous state.
    NGUIManager::StartCoroutine_NextFrame({[=] {
        NGUIManager::instance()
            ->GetUI<InterProgressBar>(NGType::ProgressBar, true)
            ->SetMessage(message, delay, bar, onFinished, onCancle);
    }});
}

void InterProgressBar::Forget()
{
    // The window stays open and ends as usual, but runs no action.
    if (const auto window = Loaded()) window->onFinished = window->onCancle = nullptr;
}

bool InterProgressBar::isBarActive()
{
    const auto window = Loaded();
    return window && window->tweenSlider->object()->isActive();
}

void InterProgressBar::SetMessage(const std::string& message, float delay, bool bar, Action onFinished, Action onCancle)
{
    this->onFinished = std::move(onFinished);
    this->onCancle = std::move(onCancle);
    labelMessage->object()->setActive(bar);
    labelMessageOnly->object()->setActive(!bar);
    (bar ? labelMessage : labelMessageOnly)->setText(message);
    if (bar) {
        tweenSlider->duration = delay;
        tweenSlider->UpdateSlider(0, true);
        tweenSlider->Play(1);
    }
    OnOpen();
    // Otherwise the timer of a replaced message would end the new one early.
    CancelCalls(this);
    CallAfter(delay, {this, &InterProgressBar::InvokeClose});
}

/// Ends the delay: runs `action`, then closes the window.
void InterProgressBar::End(Action action, bool bBack)
{
    // `action` is a copy and survives this. Clearing the members first keeps a nested close from
    // running an action twice.
    onFinished = onCancle = nullptr;
    CancelCalls(this);
    Guard("the end of a progress bar", [&] { action(); });
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterProgressBar::OnCancle() { End(onCancle, false); }
// Going back cancels only while the bar is active; with a plain message, it counts as finished.
void InterProgressBar::OnClose(bool bBack) { End(bBack && isBarActive() ? onCancle : onFinished, bBack); }
