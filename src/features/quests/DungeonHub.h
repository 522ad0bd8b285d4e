#pragma once

#include "engine/ui/Table.h"
#include "features/quests/DungeonWindow.h"
#include "net/protocol/Enums.h"

#include <functional>

/// Base of the dungeon list windows for single players and for parties. Each list item stands for a dungeon type; the unlocked
/// types come first. Does not open in a dungeon.
class DungeonHub : public DungeonWindow
{
public:
    Ref<Table> dungeonTable; // parent of the list items, in a horizontal scroll view

    void OnOpen() override;
    /// Updates the badges of the list items. The dungeon types that FindOpen() reports have a badge, with the type as its key.
    void CheckNewContent(bool update) override;

    LAYOUT_FIELDS(dungeonTable)

protected:
    void created() override;
    void started() override;

    using Found = std::function<void(eZONETYPE)>;
    virtual void FindOpen(const Found& callback) const = 0;
};
