/*
 * Keeps quests in places with stable numbers: a removed quest leaves a null that a later Add()
 * fills, so the others do not move, and All() returns a copy without the gaps.
 */
#include "features/quests/QuestMap.h"

#include <algorithm>

std::vector<Held<QuestInfo>> QuestMap::All() const
{
    auto all = places_;
    std::erase(all, nullptr);
    return all;
}

Held<QuestInfo> QuestMap::Find(int32_t questID) const
{
    const auto all = All();
    const auto found = std::ranges::find(all, questID, &QuestInfo::QuestID);
    return found == all.end() ? nullptr : *found;
}

void QuestMap::Add(const Held<QuestInfo>& quest)
{
    if (free_.empty()) return places_.push_back(quest);
    places_[free_.back()] = quest;
    free_.pop_back();
}

void QuestMap::Remove(int32_t questID)
{
    for (size_t i = 0; i < places_.size(); ++i) {
        // Skipping null places means that a second Remove() with the same id does not list a slot
        // as free twice.
        if (!places_[i] || places_[i]->QuestID != questID) continue;
        places_[i] = nullptr;
        free_.push_back(i);
    }
}

void QuestMap::Clear()
{
    places_.clear();
    free_.clear();
}
