/*
 * Puts the epic quests into one list by following each quest's link to its successor, then answers
 * questions about progress by comparing positions in that list. The constructor fills the list
 * once from the quest table, and the other methods only read it. A player's progress is not
 * stored: it is derived on each call from the current quest passed in, and everything earlier in
 * the list counts as completed.
 */
#include "tables/Story.h"

#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"

#include <algorithm>
#include <set>

using enum eQUESTSTATE;

Story::Story(TableManager& tables) : tables_(tables)
{
    std::map<int32_t, int32_t> nextOf;
    for (const _TABLE_Quest* const row : tables.mTableQuest.Values())
        if (row->dwQuestType == +eQUESTTYPE::QUESTTYPE_EPIC) nextOf[row->dwID] = row->dwQuestNextID;
    // Chains contain only ids that are keys of the map, so a successor that is missing or not epic
    // ends its chain and is never looked up.
    for (const auto& chain : chains(std::move(nextOf)))
        for (const int32_t id : chain) quests_.push_back(tables.mTableQuest.Find(id));
}

size_t Story::find(int32_t questID) const
{
    return static_cast<size_t>(std::ranges::find(quests_, questID, &_TABLE_Quest::dwID) - quests_.begin());
}

eQUESTSTATE Story::stateOf(int32_t questID, const _QUEST_DATA& present) const
{
    if (present.nQuestID == 0) return QUESTSTATE_NONE;
    if (questID == present.nQuestID) return present.eQuestState;
    // An id outside the story has the position past the end, so it is never earlier and gives
    // QUESTSTATE_NONE.
    return find(questID) < find(present.nQuestID) ? QUESTSTATE_COMPLETE : QUESTSTATE_NONE;
}

const _TABLE_POSITION* Story::whereIs(const _TABLE_POSITION& home, const _QUEST_DATA& present) const
{
    const auto hasCome = [&](const _TABLE_POSITION& place) {
        return place.dwReqQuest == 0 || stateOf(place.dwReqQuest, present) != QUESTSTATE_NONE;
    };
    const _TABLE_POSITION* there = hasCome(home) ? &home : nullptr;
    // Remembers the visited ids, since a dwMovesTo that leads back to an earlier row would
    // otherwise loop forever.
    std::set<uint32_t> before{home.dwID};
    for (uint32_t next = home.dwMovesTo; next != 0 && before.insert(next).second;) {
        const _TABLE_POSITION* const later = tables_.mTablePosition.Find(next);
        if (!later) break;
        // A place not yet reached does not stop the walk, so a later one with a met requirement
        // still wins.
        if (hasCome(*later)) there = later;
        next = later->dwMovesTo;
    }
    return there;
}

void Story::sort(std::vector<const _TABLE_Quest*>& quests) const
{
    // Quests outside the story share the last position; the stable sort keeps them in their given
    // order.
    std::ranges::stable_sort(quests, {}, [this](const _TABLE_Quest* quest) { return find(quest->dwID); });
}

std::vector<const _TABLE_Quest*> Story::zoneRewards() const
{
    std::vector<const _TABLE_Quest*> rewards = tables_.mTableQuest.Values();
    std::erase_if(rewards,
                  [](const _TABLE_Quest* row) { return row->dwQuestType != +eQUESTTYPE::QUESTTYPE_ZONE_REWARD; });
    // The sort key is an iterator to the first story quest of the same two groups. Rewards without
    // such a quest get end() and come last, and ties stay in key order.
    std::ranges::stable_sort(rewards, {}, [this](const _TABLE_Quest* reward) {
        return std::ranges::find_if(quests_, [reward](const _TABLE_Quest* quest) {
            return quest->dwMainQuestGroup == reward->dwMainQuestGroup &&
                   quest->dwZoneQuestGroup == reward->dwZoneQuestGroup;
        });
    });
    return rewards;
}

std::vector<std::vector<int32_t>> Story::chains(std::map<int32_t, int32_t> nextOf)
{
    std::set<int32_t> first, named;
    for (const auto& [quest, next] : nextOf) named.insert(next);
    for (const auto& [quest, next] : nextOf)
        if (!named.contains(quest)) first.insert(quest);
    std::vector<std::vector<int32_t>> chains;
    while (!nextOf.empty()) {
        // With 1→2, 2→0, 5→6 and 6→5, only 1 is no one's successor, so the chains are {1, 2} and
        // then the cycle {5, 6}.
        auto& chain = chains.emplace_back();
        // Only cycles remain in the end.
        int32_t quest = first.empty() ? nextOf.begin()->first : first.extract(first.begin()).value();
        // Extracting an id also marks it as used, which ends cycles and keeps an id out of a
        // second chain when two quests share a successor.
        while (const auto found = nextOf.extract(quest)) {
            chain.push_back(quest);
            quest = found.mapped();
        }
    }
    return chains;
}
