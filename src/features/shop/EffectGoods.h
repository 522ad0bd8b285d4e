#pragma once

#include "net/protocol/records/Items.h"

struct _TABLE_EFFECTGOODS;

/// Entry in the lists of the effects window.
struct EffectGoods
{
    _EFFECT_DATA goodsData; // player's record; empty for an effect for sale
    const _TABLE_EFFECTGOODS* tbl = nullptr;

    bool isOwned() const { return goodsData.nSerial != 0; }
    bool isRunning() const;
};
