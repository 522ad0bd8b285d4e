#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

class TweenStarter;

/// A message on a scroll that unrolls, and closes by itself or at a touch.
class InterQuestAZMessage : public NGUIBehaviour
{
public:
    Ref<Label> labelStep, labelMessage;
    Ref<TweenAlpha> tweenAlpha; // closes the window at its end
    Ref<Sprite> scrollSprite;

    /// `step` stands above the message, if there is any. `delay`: until it fades, in seconds.
    static void Set(const std::string& message, const std::string& step, float delay, Action onClose);
    /// The player leaves the game: nothing follows any more.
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
