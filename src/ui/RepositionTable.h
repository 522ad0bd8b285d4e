#pragma once

#include "engine/ui/Table.h"

/// Lays out a table in the frame after its object was shown or hidden.
class RepositionTable : public Component
{
public:
    Ref<Table> table;
    LAYOUT_FIELDS(table)

protected:
    void enabled() override;
    void disabled() override;
};
