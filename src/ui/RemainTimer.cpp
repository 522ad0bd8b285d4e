/*
 * Refreshes a countdown label every 0.2 seconds and runs an action once the game time has passed
 * the end.
 */
#include "ui/RemainTimer.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(RemainTimer)
}

void RemainTimer::SetTimer(float seconds, Action newActionFinish)
{
    expireTime = Time::game() + seconds;
    actionFinish = std::move(newActionFinish);
    label = object()->get<Label>();
    // A restart must drop the earlier repeating call, or two would run side by side.
    CancelCalls(this);
    CallEvery(0, 0.2f, {this, &RemainTimer::Invoke_Second});
}

void RemainTimer::disabled() { CancelCalls(this); }

void RemainTimer::Invoke_Second()
{
    if (expireTime < Time::game()) {
        // Cancelled before the action, because a restart inside it registers a new call that must
        // survive.
        CancelCalls(this);
        actionFinish(); // may restart the timer
    }
    label->setText(UICommon::GetStringTimeSpanSimple(TimeSpan::seconds(expireTime - Time::game())));
}
