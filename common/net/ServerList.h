#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>
#include <string>

/// A game server in the server list.
struct SERVER2
{
    int32_t serverid = 0;
    std::string name;
    std::string gameaddr;
    int32_t gameport = 0;
    std::string webaddr;
    int32_t webport = 0;
    int32_t traffic = 0; // load in percent; 100: full
    int32_t active = 0;  // 0: closed
    int32_t places = 5;  // character slots per account; missing from earlier hosts

    UserText Name() const; // in the player's language, if the host has a known translation

    FIELDS(serverid, name, gameaddr, gameport, webaddr, webport, traffic, active, places)
};
