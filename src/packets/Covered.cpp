#include "packets/Covered.h"

#include "engine/Timed.h"
#include "net/SocketMng.h"
#include "ui/InterWait.h"

/// Shows the loading overlay for at most 10 seconds; while disconnected, only for a frame.
void WaitingCover::show()
{
    const auto connection = SocketMng::Get();
    const bool canAnswer = !connection || connection->State == SocketMng::SocketState::Connected;
    InterWait::Show(true, canAnswer ? 10 : 0);
}

int32_t WaitingCover::latest() { return InterWait::shown; }

void WaitingCover::hide(int32_t cover)
{
    if (cover == InterWait::shown) InterWait::Show(false);
}

void ReloadOnRefusal::missed()
{
    constexpr float pause = 5; // seconds; combines several losses
    static const Action load = &ReloadOnRefusal::refused;
    if (!IsCallPending(load)) CallAfter(pause, load);
}
