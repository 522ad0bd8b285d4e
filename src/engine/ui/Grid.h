#pragma once

#include "engine/ui/Container.h"

/// Grid layout: places the children at the centres of equally large cells.
class Grid : public Container
{
public:
    float cellWidth = 100, cellHeight = 100;
    MEMBER_ENUM(Arrangement, int32_t, Horizontal, Vertical)
    Arrangement arrangement = Arrangement::Horizontal; // direction of the lines
    int perLine = 0;                                   // cells in each line; 0: no limit

    /// Returns the centre of a cell, relative to the top left corner of the grid.
    Vec2 placeOf(size_t index) const { return placeOf(index, 0, 0); }

    LAYOUT_FIELDS(cellWidth, cellHeight, arrangement, perLine)

protected:
    void place(const std::vector<Ref<GameObject>>& items) override;

private:
    Vec2 placeOf(size_t index, float left, float top) const;
};
LAYOUT_COMPILED_ONCE(Grid)
