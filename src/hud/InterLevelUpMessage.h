#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

#include <string>

class AutoSize;
class TweenStarter;

/// Celebrates a level that the player has reached:
///
///     InterLevelUpMessage::Set("The valley of mist is open to you!", 12, 3);
class InterLevelUpMessage : public NGUIBehaviour
{
public:
    /// It fades after so many seconds, at least one. `onClose` runs when it is gone, or gives way to the next one.
    static void Set(const std::string& message, int32_t level, float delay, Action onClose = {});
    void SetMessage(const std::string& message, int32_t level, float delay, Action onClose = {});
    void OnClose(bool bBack) override;

    Ref<Label> labelLevelNum, labelMessage;
    Ref<TweenAlpha> tweenAlpha; // of all of it; closes it
    Ref<Widget> scrollSprite;   // unrolls
    Ref<GameObject> icon;       // where the effect plays

    LAYOUT_FIELDS(labelLevelNum, labelMessage, tweenAlpha, scrollSprite, icon)

protected:
    void created() override;

private:
    Action onClose;
    Ref<AutoSize> autoSize;
    Ref<TweenStarter> tweenStarter;
};
