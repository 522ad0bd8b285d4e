#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenScale.h"
#include "ui/NGUIBehaviour.h"

class AutoSize;
class TweenStarter;

/// Toast: a short message that fades out by itself. A new one replaces the current one.
class InterMessage : public NGUIBehaviour
{
public:
    Ref<Label> labelMessage;
    Opt<Label> labelTitle;
    Opt<Sprite> icon;
    Opt<TweenScale> tweenScale;
    Ref<TweenAlpha> tweenAlpha; // closes the window at the end
    Ref<TweenPosition> tweenPosition;
    Opt<GameObject> goDeco;

    /// Shows the message for `delay` seconds, or longer if reading takes longer. `onClose` runs when the message
    /// closes, but not if another message replaces it.
    static void Set(const std::string& message, float delay = 1, bool deco = false, Action onClose = {},
                    const std::optional<std::string>& title = {}, const std::string& spriteName = {});
    void SetMessage(const std::string& message, float delay = 1, bool deco = false, Action onClose = {},
                    const std::optional<std::string>& title = {}, const std::string& spriteName = {});
    /// Closes the toast if it still shows `message`.
    static void Withdraw(const std::string& message);
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(labelMessage, labelTitle, icon, tweenScale, tweenAlpha, tweenPosition, goDeco)

protected:
    void created() override;

private:
    void ShowMessageFx();

    Ref<AutoSize> autoSize;
    Ref<TweenStarter> tweenStarter;
    Action onClose;
};
