#pragma once

#include "engine/Component.h"
#include "engine/Slots.h"

/// What a cell of a UIReuseGrid shows: derive the data from this.
struct IReuseCellData
{
    virtual ~IReuseCellData() = default;
    int32_t Index = 0; // its place in the grid's list; the grid sets it
};

/// A cell of a UIReuseGrid, which shows now this of its data, now that.
class UIReuseScrollViewCell : public Component
{
public:
    virtual void UpdateData(const Held<IReuseCellData>& data) = 0;
    /// Of the data that it shows; -1 before the first.
    int32_t Index() const { return index_; }

private:
    friend class UIReuseGrid;
    int32_t index_ = -1;
};
