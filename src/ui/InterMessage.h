#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenScale.h"
#include "ui/NGUIBehaviour.h"

class AutoSize;
class TweenStarter;

/// The toast: a short text that needs no answer and fades by itself. There is one at a time; a new one takes its place.
class InterMessage : public NGUIBehaviour
{
public:
    Ref<Label> labelMessage;
    Opt<Label> labelTitle;
    Opt<Sprite> icon;
    Opt<TweenScale> tweenScale;
    Ref<TweenAlpha> tweenAlpha; // closes the window at its end
    Ref<TweenPosition> tweenPosition;
    Opt<GameObject> goDeco;

    /// It shows for `delay` seconds, and as long as it takes to read. The action runs when it has closed.
    static void Set(const std::string& message, float delay = 1, bool deco = false, Action onClose = {},
                    const std::optional<std::string>& title = {}, const std::string& spriteName = {});
    void SetMessage(const std::string& message, float delay = 1, bool deco = false, Action onClose = {},
                    const std::optional<std::string>& title = {}, const std::string& spriteName = {});
    /// This is not true any more.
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
