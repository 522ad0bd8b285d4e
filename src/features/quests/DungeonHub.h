#pragma once

#include "engine/ui/Table.h"
#include "features/quests/DungeonWindow.h"
#include "net/protocol/Enums.h"

#include <functional>

/// Base of the two windows that lead to the dungeons, with a row for each kind: those for one player, and those for a
/// party. They do not open in a dungeon.
class DungeonHub : public DungeonWindow
{
public:
    Ref<Table> dungeonTable; // has the rows, in a list that moves sideways

    void OnOpen() override;
    /// Marks the kinds in which something is left to do today. A row's badge has its kind for a key.
    void CheckNewContent(bool update) override;

    LAYOUT_FIELDS(dungeonTable)

protected:
    void started() override;

    using Found = std::function<void(eZONETYPE)>;
    virtual void FindOpen(const Found& callback) const = 0;
};
