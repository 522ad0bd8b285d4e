/*
 * Puts the epic quests in story order and derives from the present quest alone which others are
 * complete. The constructor links the quests into chains and joins them to one list; a quest's
 * place in that list then decides states, positions and sorting.
 */
#include "tables/Story.h"

#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"

#include <algorithm>

using enum eQUESTSTATE;

Story::Story(TableManager& tables) : tables_(tables)
{
    std::map<int32_t, int32_t> nextOf;
    for (const _TABLE_Quest* const row : tables.mTableQuest.Values())
        if (row->dwQuestType == +eQUESTTYPE::QUESTTYPE_EPIC) nextOf[row->dwID] = row->dwQuestNextID;
    for (const auto& chain : chains(std::move(nextOf)))
        for (const int32_t id : chain) quests_.push_back(tables.mTableQuest.Find(id));
}

// Returns the number of quests for an unknown id, so such quests count as later than the whole
// story and sort to the end.
size_t Story::find(int32_t questID) const
{
    return static_cast<size_t>(std::ranges::find(quests_, questID, &_TABLE_Quest::dwID) - quests_.begin());
}

eQUESTSTATE Story::stateOf(int32_t questID, const _QUEST_DATA& present) const
{
    if (present.nQuestID == 0) return QUESTSTATE_NONE;
    if (questID == present.nQuestID) return present.eQuestState;
    // With the order 1, 2, 3 and quest 2 present, 1 is complete and 3 has no state yet.
    return find(questID) < find(present.nQuestID) ? QUESTSTATE_COMPLETE : QUESTSTATE_NONE;
}

const _TABLE_POSITION* Story::whereIs(const _TABLE_POSITION& home, const _QUEST_DATA& present) const
{
    const auto hasCome = [&](const _TABLE_POSITION& place) {
        return place.dwReqQuest == 0 || stateOf(place.dwReqQuest, present) != QUESTSTATE_NONE;
    };
    // The later place takes precedence once its quest has been reached. Until then home applies,
    // or null if home waits for a quest too.
    if (const auto* const later = tables_.mTablePosition.Find(home.dwMovesTo); later && hasCome(*later)) return later;
    return hasCome(home) ? &home : nullptr;
}

void Story::sort(std::vector<const _TABLE_Quest*>& quests) const
{
    std::ranges::stable_sort(quests, {}, [this](const _TABLE_Quest* quest) { return find(quest->dwID); });
}

std::vector<std::vector<int32_t>> Story::chains(std::map<int32_t, int32_t> nextOf)
{
    // Looks only at the quests that remain, since the loop below removes those already placed.
    const auto isFirst = [&](const auto& quest) {
        return std::ranges::none_of(nextOf, [&](const auto& other) { return other.second == quest.first; });
    };
    std::vector<std::vector<int32_t>> chains;
    while (!nextOf.empty()) {
        auto& chain = chains.emplace_back();
        auto quest = std::ranges::find_if(nextOf, isFirst);
        if (quest == nextOf.end()) quest = nextOf.begin(); // they go round in a circle
        // With 5 to 7, 7 to 9 and 9 to 0, this gives 5, 7, 9 and stops, as there is no quest 0.
        // Erasing each visited quest also ends a circle.
        while (quest != nextOf.end()) {
            chain.push_back(quest->first);
            // Read before erase(), which invalidates the iterator.
            const int32_t next = quest->second;
            nextOf.erase(quest);
            quest = nextOf.find(next);
        }
    }
    return chains;
}
