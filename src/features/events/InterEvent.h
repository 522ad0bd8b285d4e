#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// The events.
class InterEvent : public NGUIBehaviour
{
public:
    void UpdateData(const _EVENT_DATA& event) { UNBUILT(); }
};
