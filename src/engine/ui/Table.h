#pragma once

#include "engine/ui/Container.h"

/// Lines of children of different sizes: a column is as wide as its widest, a line as high as its highest.
class Table : public Container
{
public:
    int columns = 1; // 0: all in one line
    Vec2 padding;    // between columns, and between lines
    bool upwards = false;
    /// Where a smaller one lies in its cell.
    Pivot cellAlignment = Pivot::TopLeft;

    LAYOUT_FIELDS(columns, padding, upwards, cellAlignment)

protected:
    void place(const std::vector<Ref<GameObject>>& items) override;
};
LAYOUT_COMPILED_ONCE(Table)
