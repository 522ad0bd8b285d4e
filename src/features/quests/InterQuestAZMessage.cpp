/*
 * Shows a message in a single window and runs a callback when it closes. Set() fetches the window
 * and hands over to SetMessage(), which stores the callback, opens the window and starts the
 * unrolling. OnClose() takes the callback out and runs it, unless Forget() has discarded it
 * before.
 */
#include "features/quests/InterQuestAZMessage.h"

#include "engine/LayoutBuilder.h"
#include "ui/NGUIManager.h"
#include "ui/TweenStarter.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterQuestAZMessage.prefab", InterQuestAZMessage)
}

void InterQuestAZMessage::created() { tweenStarter = tweenAlpha->object()->get<TweenStarter>(); }

void InterQuestAZMessage::Set(const std::string& message, const std::string& step, float delay, Action onClose)
{
    NGUIManager::instance()
        ->GetUI<InterQuestAZMessage>(NGType::QuestAZMessage, true)
        ->SetMessage(message, step, delay, std::move(onClose));
}

void InterQuestAZMessage::Forget()
{
    if (const auto window = NGUIManager::instance()->GetUI<InterQuestAZMessage>(NGType::QuestAZMessage, false))
        window->onClose = {};
}

void InterQuestAZMessage::SetMessage(const std::string& message, const std::string& step, float delay, Action onClose)
{
    labelStep->object()->setActive(!step.empty());
    labelStep->setText(step);
    labelMessage->object()->setPosition({0, step.empty() ? 0.0f : -16.0f, 0});
    labelMessage->setText(message);
    tweenAlpha->delay = std::max(1.0f, delay);
    if (IsActive()) tweenStarter->Execute(); // the window is still open with an earlier message
    this->onClose = std::move(onClose);
    OnOpen();
    startTask(OpenScroll());
}

Task InterQuestAZMessage::OpenScroll()
{
    constexpr int rolledUp = 56, step = 30, steps = 10;
    for (int i = 0; i <= steps; ++i) {
        // The width grows from 56 to 56 + 10 * 30 = 356 in 11 settings, which takes about 0.3
        // seconds.
        scrollSprite->setSize(rolledUp + i * step, scrollSprite->height());
        co_await Seconds(0.03f);
    }
}

void InterQuestAZMessage::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // The member is emptied before the callback runs, so a callback that shows the next message
    // can store a new one without losing it.
    std::exchange(onClose, {})();
}
