#pragma once

#include "core/MonoSingleton.h"

/// Asks whether the player may be tracked. Android does not ask.
class AppTrackingMng : public MonoSingleton<AppTrackingMng>
{
public:
    void CheckAppTracking(const Callback<void(bool)>&) {}
    int AuthorizationStatus() const { return 0; }
};
