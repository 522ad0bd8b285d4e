#pragma once

#include "engine/ui/Table.h"

/// Lays out a table when its object is shown or hidden.
class TableAutoReposition : public Component
{
public:
    Ref<Table> uiTable;
    LAYOUT_FIELDS(uiTable)

protected:
    void enabled() override;
    void disabled() override;
};
