#pragma once

#include "engine/ui/Table.h"

/// Component that lays out a table in the frame after the component's object was shown or hidden.
class RepositionTable : public Component
{
public:
    Ref<Table> table;
    LAYOUT_FIELDS(table)

protected:
    void enabled() override;
    void disabled() override;
};
