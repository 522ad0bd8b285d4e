#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

class TweenStarter;

/// Message on a scroll that unrolls. Closes after a delay or a tap.
class InterQuestAZMessage : public NGUIBehaviour
{
public:
    Ref<Label> labelStep, labelMessage;
    Ref<TweenAlpha> tweenAlpha; // fades out, and then closes the window
    Ref<Sprite> scrollSprite;

    /// Shows a message. `step`: line above it, or empty. `delay`: seconds until it fades, at least 1.
    static void Set(const std::string& message, const std::string& step, float delay, Action onClose);
    /// Discards the pending `onClose` callback, so that closing the window does not run it.
    static void Forget();
    void SetMessage(const std::string& message, const std::string& step, float delay, Action onClose);
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(labelStep, labelMessage, tweenAlpha, scrollSprite)

protected:
    void created() override;

private:
    Task OpenScroll();

    Ref<TweenStarter> tweenStarter;
    Action onClose;
};
