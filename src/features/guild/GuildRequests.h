#pragma once

#include "engine/Callback.h"
#include "engine/Guard.h"
#include "engine/Json.h"
#include "features/guild/GuildData.h"

#include <string>
#include <vector>

/// Asks the web API about a guild. Null when there is no answer.
void RequestMunpa(const std::string& action, uint32_t munpaid, Callback<void(const Json*)> done);
/// None that cannot be read hides the others.
template <class Row> std::vector<Row> MunpaRows(const Json& list)
{
    std::vector<Row> rows;
    for (const Json& entry : list.items()) Guard("a row about a guild", [&] { rows.push_back(fromJson<Row>(entry)); });
    return rows;
}
