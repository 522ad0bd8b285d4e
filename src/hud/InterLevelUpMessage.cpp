/*
 * Shows the level-up window and reports its end through a callback. The static entry fetches the
 * window from NGUIManager and hands it the data; closing it or showing a newer message then runs
 * the stored callback.
 */
#include "hud/InterLevelUpMessage.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/TweenWidth.h"
#include "ui/AutoSize.h"
#include "ui/NGUIManager.h"
#include "ui/TweenStarter.h"
#include "ui/UIFx.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterLevelUpMessage.prefab", InterLevelUpMessage)
}

void InterLevelUpMessage::created()
{
    autoSize = tweenAlpha->object()->get<AutoSize>();
    tweenStarter = tweenAlpha->object()->get<TweenStarter>();
}

void InterLevelUpMessage::Set(const std::string& message, int32_t level, float delay, Action onClose)
{
    NGUIManager::instance()
        ->GetUI<InterLevelUpMessage>(NGType::LevelUpMessage, true)
        ->SetMessage(message, level, delay, std::move(onClose));
}

void InterLevelUpMessage::SetMessage(const std::string& message, int32_t level, float delay, Action onClose)
{
    constexpr int rolledUp = 56, unrolled = 356;
    // The member already holds the new callback when the old one runs, so a replaced message still
    // reports its end.
    std::exchange(this->onClose, std::move(onClose))();
    labelMessage->setText(message);
    labelLevelNum->setText(std::to_string(level));
    tweenAlpha->delay = std::max(1.0f, delay);
    if (IsActive()) {
        if (autoSize) autoSize->Refresh();
        if (tweenStarter) tweenStarter->Execute();
    }
    OnOpen();
    UIFx::Inst()->SetFx("FX_UI_LevelUp_01", icon);
    scrollSprite->setWidth(rolledUp);
    scrollSprite->object()->getOrAdd<TweenWidth>()->playTo(unrolled, 0.3f);
}

void InterLevelUpMessage::OnClose(bool bBack)
{
    if (!IsOpened()) return;
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // Empties the member before the call, so that a callback that shows a new message does not
    // lose the new callback.
    std::exchange(onClose, {})();
}
