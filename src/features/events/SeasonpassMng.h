#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

struct _QUEST_DATA;

/// The season pass.
class SeasonpassMng : public MonoSingleton<SeasonpassMng>
{
public:
    void UpdatePoint(int32_t point) { UNBUILT(); }
    void AddPoint(int32_t point) { UNBUILT(); }
    void RefreshQuest() { UNBUILT(); }
    void ClearQuest() { UNBUILT(); }
    void UpdateDailyQuest(const _QUEST_DATA& quest) { UNBUILT(); }
    void UpdateWeeklyQuest(const _QUEST_DATA& quest) { UNBUILT(); }
    void RemoveDailyQuest(int32_t questID) { UNBUILT(); }
    void RemoveWeeklyQuest(int32_t questID) { UNBUILT(); }
    /// Whether there is one at present.
    bool btnActive() { return false; }
};
