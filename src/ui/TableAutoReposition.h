#pragma once

#include "engine/ui/Table.h"

/// Component that lays out a table again when the component's object is shown or hidden.
class TableAutoReposition : public Component
{
public:
    Ref<Table> uiTable;
    LAYOUT_FIELDS(uiTable)

protected:
    void enabled() override;
    void disabled() override;
};
