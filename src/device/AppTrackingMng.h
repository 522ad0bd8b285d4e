#pragma once

#include "core/MonoSingleton.h"

/// Permission for tracking the player. Android does not require it.
class AppTrackingMng : public MonoSingleton<AppTrackingMng>
{
public:
    void CheckAppTracking(const Callback<void(bool)>&) {}
    int AuthorizationStatus() const { return 0; }
};
