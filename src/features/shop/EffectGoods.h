#pragma once

#include "net/protocol/records/Items.h"

struct _TABLE_EFFECTGOODS;

/// One in the list of the effect shop.
struct EffectGoods
{
    _EFFECT_DATA goodsData; // the player's; empty when it is for sale
    const _TABLE_EFFECTGOODS* tbl = nullptr;

    bool isOwned() const { return goodsData.nSerial != 0; }
    bool isRunning() const;
};
