#pragma once

#include "engine/Slots.h"
#include "features/quests/QuestInfo.h"

#include <vector>

/// List of quests of one type. A new quest takes a free slot, or is added at the end.
class QuestMap
{
public:
    std::vector<Held<QuestInfo>> All() const;
    /// Returns the quest with this id, or null.
    Held<QuestInfo> Find(int32_t questID) const;
    void Add(const Held<QuestInfo>& quest);
    void Remove(int32_t questID);
    void Clear();

private:
    std::vector<Held<QuestInfo>> places_; // null: free slot
    std::vector<size_t> free_;            // free slots; the last one is used first
};
