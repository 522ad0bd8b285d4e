#pragma once

#include "engine/ui/Table.h"

/// A table that is put in order again as soon as its object is shown or hidden.
class TableAutoReposition : public Component
{
public:
    Ref<Table> uiTable;
    LAYOUT_FIELDS(uiTable)

protected:
    void enabled() override;
    void disabled() override;
};
