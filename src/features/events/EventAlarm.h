#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"

/// The event of the hour, beside the small map.
class EventAlarm : public Component
{
public:
    static Ref<EventAlarm> Get() { UNBUILT(); }
    void SetData() { UNBUILT(); }
    void SetData(const _EVENT_DATA& event) { UNBUILT(); }
    void UpdateData(const _EVENT_DATA& event) { UNBUILT(); }
    void UpdateLanguage() { UNBUILT(); }
};
