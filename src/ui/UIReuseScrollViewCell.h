#pragma once

#include "engine/Component.h"
#include "engine/Slots.h"

/// Base of the data for a cell of a UIReuseGrid.
struct IReuseCellData
{
    virtual ~IReuseCellData() = default;
    int32_t Index = 0; // index in the grid's data, set by the grid
};

/// Cell of a UIReuseGrid. Shows changing data.
class UIReuseScrollViewCell : public Component
{
public:
    virtual void UpdateData(const Held<IReuseCellData>& data) = 0;
    /// Index of the current data; -1 if there is none.
    int32_t Index() const { return index_; }

private:
    friend class UIReuseGrid;
    int32_t index_ = -1;
};
