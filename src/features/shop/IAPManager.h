#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

struct _TABLE_SHOP;

/// What is bought for real money.
class IAPManager : public SingletonBase<IAPManager>
{
public:
    /// Once; later calls do nothing.
    void StartIAP() { UNBUILT(); }
    /// The store takes the money, the game server hands over the goods.
    void OnPurchase(const _TABLE_SHOP& tbl) { UNBUILT(); }
};
