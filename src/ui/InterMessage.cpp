/*
 * Shows toasts in a single shared window. Set() and Withdraw() find the window through
 * NGUIManager, and SetMessage() fills it. As the window is reused, SetMessage() sets every part
 * again, including those that the new message lacks. The alpha tween's delay determines how long
 * the text stays, and OnClose() runs the caller's action.
 */
#include "ui/InterMessage.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/Panel.h"
#include "ui/AutoSize.h"
#include "ui/NGUIManager.h"
#include "ui/TweenStarter.h"
#include "ui/UIFx.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterMessage.prefab", InterMessage)

const std::string shimmer = "FX_UI_InterMessage_01";

void moveTo(const Ref<GameObject>& object, float y)
{
    const Vec3 place = object->position();
    object->setPosition({place.x, y, place.z});
}
} // namespace

void InterMessage::created()
{
    autoSize = tweenAlpha->object()->get<AutoSize>();
    tweenStarter = tweenAlpha->object()->get<TweenStarter>();
}

void InterMessage::Set(const std::string& message, float delay, bool deco, Action onClose,
                       const std::optional<std::string>& title, const std::string& spriteName)
{
    NGUIManager::instance()
        ->GetUI<InterMessage>(NGType::Message, true)
        ->SetMessage(message, delay, deco, std::move(onClose), title, spriteName);
}

void InterMessage::SetMessage(const std::string& message, float delay, bool deco, Action onClose,
                              const std::optional<std::string>& title, const std::string& spriteName)
{
    labelMessage->setText(message);
    labelTitle->object()->setActive(title.has_value());
    labelTitle->setText(title.value_or(""));
    // Moves the message down by 26 to make room for a title, and back to the middle without one.
    moveTo(labelMessage->object(), title ? -26.0f : 0.0f);
    goDeco->setActive(deco);

    const bool hasIcon = !spriteName.empty();
    icon->object()->setActive(hasIcon);
    icon->setSpriteName(spriteName);
    moveTo(object(), hasIcon ? -120.0f : 0.0f);

    constexpr float bytesPerSecond = 15; // 15 Latin or 5 Chinese letters
    // The longest of three times wins: 60 bytes need 60 / 15 = 4 seconds, even with a `delay` of
    // 2. An empty message still gets 1 second.
    tweenAlpha->delay = std::max({1.0f, delay, static_cast<float>(message.size()) / bytesPerSecond});
    // With an icon, scaling and moving take no time.
    tweenScale->duration = hasIcon ? 0 : 0.3f;
    tweenPosition->duration = hasIcon ? 0 : 0.5f;
    if (IsActive()) { // restarts the animation for a replaced toast
        if (autoSize) autoSize->Refresh();
        if (tweenStarter) tweenStarter->Execute();
    }

    // Overwrites the action of a replaced toast, which therefore does not run.
    this->onClose = std::move(onClose);
    if (hasIcon) UIFx::Inst()->SetFx("Fx_UI_Contentsopen_01", icon->object());
    // Removes the shimmer of the former toast; the next line cancels one that is still waiting.
    // Otherwise two could appear when toasts follow each other quickly.
    if (const auto former = tweenPosition->object()->find(shimmer + "(Clone)")) former->destroy();
    CancelCall({this, &InterMessage::ShowMessageFx});
    CallAfter(0.5f, {this, &InterMessage::ShowMessageFx});
    OnOpen();
}

void InterMessage::Withdraw(const std::string& message)
{
    // With false, the result can be null, in which case there is nothing to withdraw.
    const auto toast = NGUIManager::instance()->GetUI<InterMessage>(NGType::Message, false);
    if (toast && toast->IsOpened() && toast->labelMessage->text() == message) toast->OnClose(false);
}

/// Shows the shimmer effect directly behind the message.
void InterMessage::ShowMessageFx()
{
    UIFx::Inst()->SetFx(shimmer, tweenPosition->object(), object()->get<Panel>()->depth() - 1);
}

void InterMessage::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    // The member is emptied before the action runs, and the window is already closed. The action
    // can thus show a new toast without losing that toast's own `onClose`, and a second close does
    // not repeat the action.
    std::exchange(onClose, {})();
}
