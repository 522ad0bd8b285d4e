#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Groups.h"

/// The war of the guilds, beside the small map.
class MunpaArenaAlarm : public Component
{
public:
    static Ref<MunpaArenaAlarm> Get() { UNBUILT(); }
    /// Of a day of war, as hours and minutes.
    std::string GetOpenTime() const { UNBUILT(); }
    /// How many seconds the battle lasts, or else the time to enter.
    int32_t Time() const { UNBUILT(); }
    void CheckArenaStart() { UNBUILT(); }
    void ReceiveArenaState(const _MUNPA_ARENA& state) { UNBUILT(); }
    void ReceiveGameResult(int32_t result) { UNBUILT(); }
};
