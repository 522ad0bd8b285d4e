#pragma once

#include "ui/NGUIBehaviour.h"

/// The bosses that come to the open field at their hours.
class InterFieldBoss : public NGUIBehaviour
{
public:
    /// The first hour after this one at which a boss comes. True when that is on the next day.
    static bool GetNextAppearTime(int32_t adventID, int32_t curAppearTime, int32_t& nextAppearTime);
};
