#pragma once

#include "engine/ui/Table.h"

/// A table that is put in order again in the frame after its object was shown or hidden.
class RepositionTable : public Component
{
public:
    Ref<Table> table;
    LAYOUT_FIELDS(table)

protected:
    void enabled() override;
    void disabled() override;
};
