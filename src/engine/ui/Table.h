#pragma once

#include "engine/ui/Container.h"

/// Table layout for children of different sizes. A column is as wide as its widest child, a row as high as its highest.
class Table : public Container
{
public:
    int columns = 1; // 0: everything in one row
    Vec2 padding;    // between columns and rows
    bool upwards = false;
    /// Alignment of smaller children in their cells.
    Pivot cellAlignment = Pivot::TopLeft;

    LAYOUT_FIELDS(columns, padding, upwards, cellAlignment)

protected:
    void place(const std::vector<Ref<GameObject>>& items) override;
};
LAYOUT_COMPILED_ONCE(Table)
