#pragma once

#include "engine/ui/Table.h"
#include "features/quests/DungeonWindow.h"
#include "net/protocol/Enums.h"

#include <functional>

/// Base of the two dungeon list windows (single player and party), with a list item for each dungeon type. Does not open in a
/// dungeon. Lists the unlocked types first.
class DungeonHub : public DungeonWindow
{
public:
    Ref<Table> dungeonTable; // parent of the list items, in a horizontal scroll view

    void OnOpen() override;
    /// Updates the badges of the dungeon types that can be entered today. The badge key is the type.
    void CheckNewContent(bool update) override;

    LAYOUT_FIELDS(dungeonTable)

protected:
    void created() override;
    void started() override;

    using Found = std::function<void(eZONETYPE)>;
    virtual void FindOpen(const Found& callback) const = 0;
};
