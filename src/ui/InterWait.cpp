#include "ui/InterWait.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "net/SocketMng.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterWait.prefab", InterWait)

/// Returns the overlay; null if there is no window manager.
Ref<InterWait> overlay()
{
    const auto windows = NGUIManager::Get();
    return windows ? windows->GetUI<InterWait>(NGType::Wait, true) : nullptr;
}
} // namespace

void InterWait::created()
{
    NGUIManager::instance()->AddFocusObject(object());
    if (const auto shade = object()->find("shade")) shade_ = shade->get<Widget>();
    darkness_ = shade_->alpha();
}

void InterWait::Show(bool bShow, float waitTime, Action actionTooLate, bool bShowSpin)
{
    if (const auto wait = overlay()) wait->OnOpen(bShow, waitTime, std::move(actionTooLate), bShowSpin);
}

void InterWait::ShowPacket(bool bShow, float delayTime)
{
    if (const auto wait = overlay()) wait->OnOpenPacket(bShow, delayTime);
}

void InterWait::Close()
{
    if (const auto wait = overlay()) wait->OnClose();
}

/// Makes the overlay close when the connection is lost, because no reply can arrive then. Applies only if there is a connection
/// at the time of the call.
void InterWait::WatchConnection()
{
    const auto connection = SocketMng::Get();
    if (!connection) return;
    for (auto* lost : {&connection->OnClose, &connection->OnError}) {
        const Action close(this, &InterWait::InvokeLost);
        lost->remove(close);
        if (connection->State == SocketMng::SocketState::Connected) lost->add(close);
    }
}

void InterWait::OnOpen(bool bShow, float waitTime, Action actionTooLate, bool bShowSpin)
{
    Cover(bShow, bShowSpin);
    actionTooLate_ = bShow ? std::move(actionTooLate) : nullptr;
    if (!bShow) return;
    ++shown;
    CallAfter(waitTime, {this, &InterWait::InvokeTooLate});
    WatchConnection();
}

void InterWait::OnOpenPacket(bool bShow, float delayTime)
{
    Cover(bShow, false);
    if (!bShow) return;
    ++shown;
    CallAfter(delayTime, {this, &InterWait::InvokeShowIdle});
    WatchConnection();
}

void InterWait::OnClose()
{
    object()->setActive(false);
    CancelCalls(this);
}

/// Shows or hides the overlay, which blocks touches at once. With the spinner, dims the screen only after 0.3 s, so that the
/// screen does not flicker for short requests.
void InterWait::Cover(bool bShow, bool bShowSpin)
{
    constexpr float unseen = 0.002f, late = 0.3f; // lowest alpha that still receives touches; seconds
    CancelCalls(this);
    if (!bShowSpin || !object()->isActive()) shade_->setAlpha(unseen);
    object()->setActive(bShow);
    UICommon::Show(spriteIdle, bShowSpin);
    if (bShow && bShowSpin) CallAfter(late, {this, &InterWait::Darken});
}

void InterWait::Darken() { shade_->setAlpha(darkness_); }

void InterWait::InvokeShowIdle()
{
    UICommon::Show(spriteIdle, true);
    Darken();
}

void InterWait::InvokeLost() { OnClose(); }

void InterWait::InvokeTooLate()
{
    object()->setActive(false);
    std::exchange(actionTooLate_, nullptr)();
}
