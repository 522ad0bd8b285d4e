#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

#include <string>

class AutoSize;
class TweenStarter;

/// Message about a level-up, with a text and the new level.
class InterLevelUpMessage : public NGUIBehaviour
{
public:
    /// Shows the message. `delay`: seconds until it fades, at least 1. `onClose` runs when the message ends or is replaced.
    static void Set(const std::string& message, int32_t level, float delay, Action onClose = {});
    void SetMessage(const std::string& message, int32_t level, float delay, Action onClose = {});
    void OnClose(bool bBack) override;

    Ref<Label> labelLevelNum, labelMessage;
    Ref<TweenAlpha> tweenAlpha; // fades out, and then closes the window
    Ref<Widget> scrollSprite;   // unrolls
    Ref<GameObject> icon;       // position of the effect

    LAYOUT_FIELDS(labelLevelNum, labelMessage, tweenAlpha, scrollSprite, icon)

protected:
    void created() override;

private:
    Action onClose;
    Ref<AutoSize> autoSize;
    Ref<TweenStarter> tweenStarter;
};
