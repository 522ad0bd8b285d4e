#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "net/protocol/Enums.h"
#include "net/StartupDirectory.h"

#include <optional>
#include <string>

/// The start-up directory: where everything else is. The patch host's is the only address that the client knows itself.
class StartupServices : public MonoSingleton<StartupServices>
{
public:
    static constexpr const char* StartupKey = "StartupKey"; // of the last good download, in the settings

    using Services = StartupDirectory;

    /// "127.0.0.1:8080"; to be set before the first scene starts.
    static void SetPatchHost(std::string host);
    static std::string GetStartupUrl();

    /// Downloads the directory; without a connection, the last good one is taken. The callback hears whether there
    /// is one.
    void RequestServices(Callback<void(bool)> callback);
    enum class Answer {
        Missing,
        Useless, // a host's, which cannot be read
        Foreign  // of something that is no host, such as the page where a hotel wants its guests to sign in
    };
    /// What has come in place of a directory.
    Answer GetFailure() const { return m_Failure; }
    bool IsService() const { return m_Services.has_value(); }
    /// What holds for the store and this version of the client, or null. It stays until the next RequestServices.
    const Service* GetService(eMARKETTYPE store) const;
    std::string GetShareUrl() const;

    /// Reads a directory as it is downloaded. False, and there is none any more, when that fails.
    bool DataParse(std::string_view data);

private:
    bool Take(const std::string& download);
    bool Restore(const std::string& error);

    std::optional<Services> m_Services;
    Answer m_Failure = Answer::Missing;
};
