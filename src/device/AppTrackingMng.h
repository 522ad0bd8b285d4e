#pragma once

#include "core/MonoSingleton.h"

/// Stub for the tracking permission, which Android does not require.
class AppTrackingMng : public MonoSingleton<AppTrackingMng>
{
public:
    void CheckAppTracking(const Callback<void(bool)>&) {}
    int AuthorizationStatus() const { return 0; }
};
