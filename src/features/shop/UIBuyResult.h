#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

#include <span>

struct _TABLE_SHOP;

/// Shows what has been drawn: a dragon, then one thing after the other.
class UIBuyResult : public UIInternalBase
{
public:
    const _TABLE_SHOP* tbl = nullptr; // what was bought
    Action actionRetry;               // buys it again; none: that is not offered

    void SetData(const _ITEM_DATA& itemData) { UNBUILT(); }
    void SetData(std::span<const _ITEM_DATA> itemData) { UNBUILT(); }
};
