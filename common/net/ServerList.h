#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>
#include <string>

/// A game server, as the server list describes it.
struct SERVER2
{
    int32_t serverid = 0;
    std::string name;
    std::string gameaddr;
    int32_t gameport = 0;
    std::string webaddr;
    int32_t webport = 0;
    int32_t traffic = 0; // 100: full
    int32_t active = 0;  // 0: closed
    int32_t places = 5;  // for characters of one account; earlier hosts do not say it

    UserText Name() const; // in the player's language, if the host has one that is known there

    FIELDS(serverid, name, gameaddr, gameport, webaddr, webport, traffic, active, places)
};
