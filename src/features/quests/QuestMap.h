#pragma once

#include "engine/Slots.h"
#include "features/quests/QuestInfo.h"

#include <vector>

/// Quests of one kind, in the order in which they have come; but a new one takes the place of the one that left last.
class QuestMap
{
public:
    std::vector<Held<QuestInfo>> All() const;
    /// None when it is not there.
    Held<QuestInfo> Find(int32_t questID) const;
    void Add(const Held<QuestInfo>& quest);
    void Remove(int32_t questID);
    void Clear();

private:
    std::vector<Held<QuestInfo>> places_; // null where one has left
    std::vector<size_t> free_;            // the last one first to be taken
};
