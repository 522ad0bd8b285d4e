#pragma once

#include "engine/Fields.h"
#include "engine/Json.h"

#include <string>
#include <string_view>
#include <vector>

/// Feature switches of the start-up directory, one byte each.
enum class StartupFlag {
    STORE,        // show goods by store
    POPUP,        // hide banners
    NOTIFICATION, // hide notices
    COUPON,       // hide coupons
    SANDBOX
};
enum class ServerEndPoint { SESSION, WEB };

struct EndPoint
{
    std::string ip = "127.0.0.1";
    int32_t port = 15000;

    /// Returns an address such as "http://127.0.0.1:15000/".
    std::string ToString() const;

    FIELDS(ip, port)
};

struct Server
{
    int32_t id = 0;
    std::string name;
    std::vector<EndPoint> points{2}; // indexed by ServerEndPoint; a server without end points is not listed

    FIELDS(id, name, points)
};

/// Entry of the start-up directory for clients from one app store. In StartupDirectory::services, an entry is for one version
/// of the client; in StartupDirectory::defaults, for all other versions.
struct Service
{
    int32_t store = 0; // an eMARKETTYPE; newer clients may know further ones
    std::string version;
    std::string url;    // base URL of the client's data
    std::string appUrl; // download page for a newer client
    std::vector<Server> servers;
    std::string external;             // SHA-256 of the compressed game tables, in hexadecimal digits
    Json::Bytes flag{0, 0, 0, 0, 0};  // indexed by StartupFlag
    std::string questions, community; // URLs of the host's web pages for players; empty: none
    int32_t ageRating = -1;           // 0: all ages; 15; -1: not rated yet
    bool isStoreClosed = false;       // purchases for real money are disabled

    bool IsFlag(StartupFlag key) const;

    FIELDS(store, version, url, appUrl, servers, external, flag, questions, community, ageRating, isStoreClosed)
};

/// Start-up directory: the addresses and settings of the services. It is the first file that clients load from a host.
struct StartupDirectory
{
    std::string shareUrl;
    std::vector<Service> defaults, services;

    FIELDS(shareUrl, defaults, services)

    /// Parses the downloaded file. Throws std::runtime_error on failure.
    static StartupDirectory read(std::string_view data);
};
