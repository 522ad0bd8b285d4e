#include "ui/InterWait.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/Panel.h"
#include "net/SocketMng.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterWait.prefab", InterWait)

/// None before there are any windows.
Ref<InterWait> overlay()
{
    const auto windows = NGUIManager::Get();
    return windows ? windows->GetUI<InterWait>(NGType::Wait, true) : nullptr;
}
} // namespace

void InterWait::created() { NGUIManager::instance()->AddFocusObject(object()); }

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

/// Once the connection that it was shown for is lost, no reply comes any more.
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
    object()->setActive(bShow);
    ShowSpin(bShowSpin);
    CancelCalls(this);
    actionTooLate_ = bShow ? std::move(actionTooLate) : nullptr;
    if (!bShow) return;
    ++shown;
    CallAfter(waitTime, {this, &InterWait::InvokeTooLate});
    WatchConnection();
}

void InterWait::OnOpenPacket(bool bShow, float delayTime)
{
    object()->setActive(bShow);
    ShowSpin(false);
    CancelCalls(this);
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

/// Without the spinner it only keeps touches away: what plays behind it stays bright.
void InterWait::ShowSpin(bool bShow)
{
    UICommon::Show(spriteIdle, bShow);
    object()->get<Panel>()->setAlpha(bShow ? 1 : 0.02f);
}

void InterWait::InvokeShowIdle() { ShowSpin(true); }

void InterWait::InvokeLost() { OnClose(); }

void InterWait::InvokeTooLate()
{
    object()->setActive(false);
    std::exchange(actionTooLate_, nullptr)();
}
