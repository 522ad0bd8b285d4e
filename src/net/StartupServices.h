#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Fields.h"
#include "engine/Json.h"
#include "net/protocol/Enums.h"

#include <optional>
#include <string>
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

/// The start-up directory: where everything else is. The patch host's is the only address that the client knows itself.
class StartupServices : public MonoSingleton<StartupServices>
{
public:
    static constexpr const char* StartupKey = "StartupKey"; // of the last good download, in the settings

    struct Services
    {
        std::string shareUrl;
        std::vector<Service> defaults, services;

        FIELDS(shareUrl, defaults, services)
    };

    /// "127.0.0.1:8080"; to be set before the first scene starts.
    static void SetPatchHost(std::string host);
    static std::string GetStartupUrl();

    /// Downloads the directory; without a connection, the last good one is taken. The callback hears whether there
    /// is one.
    void RequestServices(Callback<void(bool)> callback);
    /// Whether the last answer was one that cannot be used.
    bool HasUselessAnswer() const { return m_IsUseless; }
    bool IsService() const { return m_Services.has_value(); }
    /// What holds for the store and this version of the client, or null. It stays until the next RequestServices.
    const Service* GetService(eMARKETTYPE store) const;
    std::string GetShareUrl() const;

    /// Reads a directory as it is downloaded. False, and there is none any more, when that fails.
    bool DataParse(std::string_view data);
    /// The same for anybody. Throws std::runtime_error.
    static Services Read(std::string_view data);

private:
    bool Take(const std::string& download);
    bool Restore(const std::string& error);

    std::optional<Services> m_Services;
    bool m_IsUseless = false;
};
