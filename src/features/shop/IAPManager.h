#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

/// What is bought for real money.
class IAPManager : public SingletonBase<IAPManager>
{
public:
    /// Once; later calls do nothing.
    void StartIAP() { UNBUILT(); }
};
