#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// The events.
class InterEvent : public NGUIBehaviour
{
public:
    void UpdateData(const _EVENT_DATA& event) { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};
