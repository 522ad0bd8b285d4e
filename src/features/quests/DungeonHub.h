#pragma once

#include "engine/ui/Table.h"
#include "features/quests/DungeonWindow.h"
#include "net/protocol/Enums.h"

#include <functional>

/// Base of the windows that list dungeon types. Each list item stands for one type; the unlocked types come first. Does not
/// open in a dungeon.
class DungeonHub : public DungeonWindow
{
public:
    Ref<Table> dungeonTable; // parent of the list items, in a horizontal scroll view

    void OnOpen() override;
    /// Shows a badge on the list items of the dungeon types that FindOpen() reports, and hides the badges of the other list
    /// items.
    void CheckNewContent(bool update) override;

    LAYOUT_FIELDS(dungeonTable)

protected:
    void created() override;
    void started() override;

    using Found = std::function<void(eZONETYPE)>;
    virtual void FindOpen(const Found& callback) const = 0;
};
