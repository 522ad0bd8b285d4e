#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

class Table;
struct _USER_DATA;

/// The order in which all bags show their items. It lasts until the client ends.
class UIInventorySort : public UIInternalBase
{
public:
    /// Gives a table of item slots the player's order. With a user, what is worn comes first.
    static void Setting(const Ref<Table>& uiTable, const Held<_USER_DATA>& userData) { UNBUILT(); }

    Ref<Table> uiTable; // that of the bag that it belongs to
    Action onExecute;   // after the player has chosen
};
