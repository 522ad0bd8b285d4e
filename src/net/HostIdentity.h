#pragma once

#include "core/MonoSingleton.h"
#include "engine/Json.h"
#include "net/HostFolder.h"
#include "net/StartupServices.h"

#include <string>

/// Host key verification: recognises the host by its public key before the client loads anything else from it. Before the
/// client continues with a host whose key is unexpected, it asks the player.
/// To prove its key, the host must decrypt a request (PassPhrase::seal). If its encrypted reply names a TLS key, Accept() pins
/// that key for later requests (Http::pin). The client stores the keys of accepted hosts (HostFolder).
class HostIdentity : public MonoSingleton<HostIdentity>
{
public:
    enum class Result {
        Verified,
        Other,       // another key than this address had, or than the player was told
        Unencrypted, // an earlier version, or a man in the middle
        Failed       // see GetFailure()
    };

    /// Selects a host, and sets App::dataPath() to a provisional folder: HostFolder::last(), or else HostFolder::lastOfAll().
    /// Accept() selects the final one. `data`: folder for all hosts. `typed`: an address, optionally with the first digits of
    /// the host's key: "192.168.1.20:8080/0123456789abcdef0123". Throws std::invalid_argument.
    /// If this function is not called, the host counts as the player's own service, and Check() accepts any key.
    static void SetHost(const std::filesystem::path& data, const std::string& typed);
    /// Returns the address in `typed`, normalized by HostFolder::addressOf.
    static std::string AddressIn(const std::string& typed) { return Split(typed).first; }

    /// Requests the host's key, and calls `callback` with the result. Forgets the result of an earlier check.
    void Check(Callback<void(Result)> callback);
    /// Accepts the host of the last Check(), and switches to its data folder. Call it if the host was verified, or if the
    /// player has agreed. False if the folder cannot be written.
    bool Accept();

    /// Returns the key of the accepted host. Empty before Accept(), and for hosts without encryption.
    const std::string& Key() const { return m_Key; }
    /// Whether the accepted host has no encryption.
    bool IsUnencrypted() const { return m_IsUnencrypted; }
    StartupServices::Answer GetFailure() const { return m_Failure; }

private:
    static std::pair<std::string, std::string> Split(const std::string& typed);
    Task Checking(Callback<void(Result)> callback);
    Task Identify();
    Task Ask(std::string key);
    Task AskForDirectory();

    Result m_Result = Result::Failed;
    StartupServices::Answer m_Failure = StartupServices::Answer::Missing;
    Json m_Reply;                    // to the last request; null on failure
    bool m_IsUnknown = false;        // whether the host does not know the last request
    std::string m_Found, m_FoundPin; // key of the host that has answered, and of its TLS certificate
    std::string m_Key;
    bool m_IsUnencrypted = false;
};
