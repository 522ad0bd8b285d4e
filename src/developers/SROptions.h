/*
 * Describes each setting as a pair of read and write callbacks and each command as one callback,
 * so that the code that shows them does not need to know what they act on. A new member also goes
 * into the FIELDS list.
 */
#pragma once

#include "engine/Fields.h"

#include <cstdint>
#include <functional>
#include <limits>

/// Developer options and commands, shown in the OptionsPanel by category.
class SROptions
{
public:
    template <class T> struct Value
    {
        const char* category;
        std::function<T()> read;
        std::function<void(T)> write;
        const char* label = nullptr; // name in the log after a change; null: not logged
        // lowest() and not min(): for float, min() is the smallest positive number and would leave
        // out zero and negative values.
        T least = std::numeric_limits<T>::lowest(), most = std::numeric_limits<T>::max();

        void change(T value) const;
    };
    struct Order
    {
        const char* category;
        std::function<void()> run;
    };

    SROptions();
    static SROptions& Current();

    Value<int32_t> DevOrderID______________, ServiceStep, EventControl;
    Order SetDevelopOrder;
    Value<int32_t> WarpZoneID______________;
    Order SendWarpZone;
    Value<bool> Camera_Rotation;
    Value<float> Speed, Pow, Duration, Amount;
    Value<bool> NetworkLog, VerboseLog;
    Order WriteErrorReport;

    FIELDS(DevOrderID______________, ServiceStep, EventControl, SetDevelopOrder, WarpZoneID______________, SendWarpZone,
           Camera_Rotation, Speed, Pow, Duration, Amount, NetworkLog, VerboseLog, WriteErrorReport)

private:
    int32_t devOrder_ = 0, warpZone_ = 101;
};
