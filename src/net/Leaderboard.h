#pragma once

#include "core/MonoSingleton.h"
#include "engine/Json.h"
#include "engine/Unbuilt.h"

enum class ReturnCode { Failed = -1, Error = 0, OK = 1 };

/// The game server's web API.
class Leaderboard : public MonoSingleton<Leaderboard>
{
public:
    void SetDebug(bool) { UNBUILT(); }
    void Request(const std::string&, const Json&, Callback<void(ReturnCode, const Json&)> callback)
    {
        UNBUILT(callback);
    }
};
