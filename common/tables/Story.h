#pragma once

#include "net/protocol/records/User.h"

#include <cstdint>
#include <map>
#include <vector>

struct _TABLE_POSITION;
struct _TABLE_Quest;
class TableManager;

/// The main quests, in the order in which each names the next.
class Story
{
public:
    explicit Story(TableManager& tables);

    const std::vector<const _TABLE_Quest*>& quests() const { return quests_; }
    /// Its place among them; behind the last one when it does not belong to them.
    size_t find(int32_t questID) const;
    /// Of a quest, for a player who has come to `present`.
    eQUESTSTATE stateOf(int32_t questID, const _QUEST_DATA& present) const;

    /// Where he is who lives at this place: some come only with the story, then there is none before; and some go
    /// somewhere else with it.
    const _TABLE_POSITION* whereIs(const _TABLE_POSITION& home, const _QUEST_DATA& present) const;
    void sort(std::vector<const _TABLE_Quest*>& quests) const;
    /// Those for whole zones, in the order in which it comes to them.
    std::vector<const _TABLE_Quest*> zoneRewards() const;

    /// Of numbers of quests, with the next one of each. The story is the first chain; no row leads to any other, and the
    /// service does not start with such rows.
    static std::vector<std::vector<int32_t>> chains(std::map<int32_t, int32_t> nextOf);

private:
    TableManager& tables_;
    std::vector<const _TABLE_Quest*> quests_;
};
