/*
 * Translates a WebSocket close code into a fixed message by searching a small table.
 */
#pragma once

#include <cstdint>

/// WebSocket close code with its message.
struct CloseError
{
    int32_t code;
    const char* message;

    static const CloseError& Get(int32_t code)
    {
        static constexpr CloseError known[] = {
            {1001, "Endpoint going away."},
            {1002, "Protocol error."},
            {1003, "Unsupported message."},
            {1005, "No status."},
            {1006, "Abnormal disconnection."},
            {1009, "Data frame too large."},
            {0, "Unknown."},
        };
        // The entry with code 0 must stay last: it ends the search, so that an unlisted code such
        // as 1008 gets "Unknown."
        const CloseError* error = known;
        while (error->code != code && error->code != 0) ++error;
        return *error;
    }
};
