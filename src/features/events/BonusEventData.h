#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"

#include <string>
#include <vector>

/// A time in which everybody gains more.
class BonusEventData
{
public:
    std::vector<std::string> GetStrings() const { UNBUILT(); }
    /// The callback gets the one that runs now, or none.
    static void ReqeustBonusEvent(Callback<void(const Held<BonusEventData>&)> callback) { UNBUILT(callback); }
};
