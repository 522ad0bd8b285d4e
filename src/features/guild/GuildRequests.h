#pragma once

#include "engine/Callback.h"
#include "engine/Guard.h"
#include "engine/Json.h"
#include "features/guild/GuildData.h"

#include <string>
#include <vector>

/// Sends a guild request to the web API. `done` receives the reply, or null if the request has failed. If the player's session
/// ends first, `done` may never run.
void RequestMunpa(const std::string& action, uint32_t munpaid, Callback<void(const Json*)> done);
/// Reads a list of records, and leaves out invalid ones.
template <class Row> std::vector<Row> MunpaRows(const Json& list)
{
    std::vector<Row> rows;
    for (const Json& entry : list.items()) Guard("a row about a guild", [&] { rows.push_back(fromJson<Row>(entry)); });
    return rows;
}
