#pragma once

#include "engine/Fields.h"
#include "engine/Json.h"

#include <string>
#include <string_view>
#include <vector>

/// Switches of the start-up directory, one byte each.
enum class StartupFlag {
    STORE,        // goods are shown by store
    POPUP,        // no banners
    NOTIFICATION, // no notices
    COUPON,       // no coupons
    SANDBOX
};
enum class ServerEndPoint { SESSION, WEB };

struct EndPoint
{
    std::string ip = "127.0.0.1";
    int32_t port = 15000;

    /// "http://127.0.0.1:15000/"
    std::string ToString() const;

    FIELDS(ip, port)
};

struct Server
{
    int32_t id = 0;
    std::string name;
    std::vector<EndPoint> points{2}; // by ServerEndPoint; a server without any is left out of the directory

    FIELDS(id, name, points)
};

/// What the start-up directory says for one store and version of the client.
struct Service
{
    int32_t store = 0; // an eMARKETTYPE, or one that only newer clients know
    std::string version;
    std::string url;    // the client's data is fetched below it
    std::string appUrl; // where the player finds a newer client
    std::vector<Server> servers;
    std::string external;             // SHA-256 of the packed game tables, in hexadecimal digits
    Json::Bytes flag{0, 0, 0, 0, 0};  // by StartupFlag
    std::string questions, community; // the host's web pages for his players; empty where he has none
    int32_t ageRating = -1;           // 0 for all, or 15, once an authority has rated the game
    bool isStoreClosed = false;       // the host lets nobody buy anything for real money

    bool IsFlag(StartupFlag key) const;

    FIELDS(store, version, url, appUrl, servers, external, flag, questions, community, ageRating, isStoreClosed)
};

/// What a patch host tells its clients first. See StartupServices, which downloads it.
struct StartupDirectory
{
    std::string shareUrl;
    std::vector<Service> defaults, services;

    FIELDS(shareUrl, defaults, services)

    /// Reads one as it is downloaded. Throws std::runtime_error.
    static StartupDirectory read(std::string_view data);
};
