#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "net/protocol/Enums.h"
#include "net/StartupDirectory.h"

#include <optional>
#include <string>

struct HttpReply;

/// Service discovery: downloads the start-up directory (StartupDirectory), a list of service addresses, from the patch host.
class StartupServices : public MonoSingleton<StartupServices>
{
public:
    static constexpr const char* StartupKey = "StartupKey"; // name of the setting with the last valid download

    using Services = StartupDirectory;

    /// Sets the patch host, such as "127.0.0.1:8080". Call before the first scene starts.
    static void SetPatchHost(std::string host);
    static std::string GetHostUrl(); // "http://127.0.0.1:8080/"
    static std::string GetStartupUrl();

    /// Downloads the list of services (StartupDirectory). If an unencrypted request fails, restores the last valid list from the
    /// settings. Calls `callback` with whether a valid list was downloaded or restored.
    void RequestServices(Callback<void(bool)> callback);
    enum class Answer {
        Missing,
        Useless, // from a host, but unreadable
        Foreign, // not from a host, for example the login page of a hotel network
        Blocked, // the host supports encryption, but something in between prevents it
        Unsaved  // the disk is full or read-only
    };
    /// Returns the reason why a reply cannot be used.
    static Answer FailureOf(const HttpReply& reply);
    /// Returns the reason why the last RequestServices() has failed.
    Answer GetFailure() const { return m_Failure; }
    bool IsService() const { return m_Services.has_value(); }
    /// Returns the entry for the store and this client version, or else the store's default; null if there is none. The pointer
    /// is valid until the next RequestServices() or DataParse().
    const Service* GetService(eMARKETTYPE store) const;
    std::string GetShareUrl() const;

    /// Parses a downloaded StartupDirectory, which replaces the current one. False if `data` is invalid; the current one is
    /// lost then, too.
    bool DataParse(std::string_view data);

private:
    bool Take(const std::string& download);
    bool Restore(const std::string& error);

    std::optional<Services> m_Services;
    Answer m_Failure = Answer::Missing;
};
