#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"

struct _TABLE_ITEM;

/// What there is to know of an item that is not worn.
class ItemInfoUse : public Component
{
public:
    Opt<Label> labelType, labelClass, labelDescription;

    void SetTable(const _TABLE_ITEM* row) { tbl = row; }
    /// Shows itself, unless there is no row.
    void SetData();

    LAYOUT_FIELDS(labelType, labelClass, labelDescription)

private:
    const _TABLE_ITEM* tbl = nullptr;
};
