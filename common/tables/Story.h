#pragma once

#include "net/protocol/records/User.h"

#include <cstdint>
#include <map>
#include <vector>

struct _TABLE_POSITION;
struct _TABLE_Quest;
class TableManager;

/// The main quests, in the order of their chain.
class Story
{
public:
    explicit Story(TableManager& tables);

    const std::vector<const _TABLE_Quest*>& quests() const { return quests_; }
    /// Returns the position of a main quest in the story. For any other id, returns the number of main quests.
    size_t find(int32_t questID) const;
    /// Returns the state of a main quest for a player whose current main quest is `present`.
    eQUESTSTATE stateOf(int32_t questID, const _QUEST_DATA& present) const;

    /// Returns the current position of an NPC, which can change as the story advances. Starts at `home`, follows dwMovesTo, and
    /// returns the last position whose dwReqQuest is 0 or a main quest that the player has accepted or completed. Null if there
    /// is none.
    const _TABLE_POSITION* whereIs(const _TABLE_POSITION& home, const _QUEST_DATA& present) const;
    void sort(std::vector<const _TABLE_Quest*>& quests) const;
    /// Returns the quests of type QUESTTYPE_ZONE_REWARD, in story order.
    std::vector<const _TABLE_Quest*> zoneRewards() const;

    /// Builds chains of ids. `nextOf` maps each id to its successor. Closed cycles come last.
    static std::vector<std::vector<int32_t>> chains(std::map<int32_t, int32_t> nextOf);

private:
    TableManager& tables_;
    std::vector<const _TABLE_Quest*> quests_;
};
