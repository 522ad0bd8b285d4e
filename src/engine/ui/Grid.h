#pragma once

#include "engine/ui/Container.h"

/// Children in the middle of cells of one size.
class Grid : public Container
{
public:
    float cellWidth = 100, cellHeight = 100;
    MEMBER_ENUM(Arrangement, int32_t, Horizontal, Vertical)
    Arrangement arrangement = Arrangement::Horizontal; // lines run to the right, or down
    int perLine = 0;                                   // 0: all in one line

    /// The middle of a cell, as long as its first line is full.
    Vec2 placeOf(size_t index) const { return placeOf(index, 0, 0); }

    LAYOUT_FIELDS(cellWidth, cellHeight, arrangement, perLine)

protected:
    void place(const std::vector<Ref<GameObject>>& items) override;

private:
    Vec2 placeOf(size_t index, float left, float top) const;
};
LAYOUT_COMPILED_ONCE(Grid)
