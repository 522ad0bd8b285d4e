#pragma once

#include "core/MonoSingleton.h"
#include "engine/Json.h"
#include "net/HostFolder.h"
#include "net/StartupServices.h"

#include <optional>
#include <string>

/// Host key verification: recognises the host by its public key before the client loads anything from it, and then selects the
/// folder with the player's account there.
///
/// The client stores the key of each host (HostFolder). It sends a request that only this host can decrypt (PassPhrase::seal),
/// and whose encrypted reply names the host's TLS key. From then on, Http::pin requires that key. A man in the middle sees one
/// encrypted request, and can only prevent the reply. The player is asked then.
class HostIdentity : public MonoSingleton<HostIdentity>
{
public:
    enum class Result {
        Verified,
        Other,       // another key than this address had, or than the player was told
        Unencrypted, // an earlier version, or a man in the middle
        Failed       // see GetFailure()
    };

    /// Selects a host, and sets the App::dataPath() to the folder that was last used for this host, if any. `data`: folder
    /// for all hosts. `typed`: an address, optionally with the first digits of the host's key:
    /// "192.168.1.20:8080/0123456789abcdef0123". Throws std::invalid_argument.
    /// Without a call, the host is the player's own service, which uses the App::dataPath() and may have a new key at any time.
    static void SetHost(const std::filesystem::path& data, const std::string& typed);
    /// Returns the address in `typed`, normalized by HostFolder::addressOf.
    static std::string AddressIn(const std::string& typed) { return Split(typed).first; }

    /// Requests the host's key, and calls `callback` with the result. Forgets the result of an earlier check.
    void Check(Callback<void(Result)> callback);
    /// Continues with the host of the last Check(): a verified one, or one to which the player has agreed. Enters its folder.
    /// Later requests are encrypted if the host has a key. False if the folder cannot be written.
    bool Accept();

    /// Returns the verified key of the current host. Empty for hosts without encryption.
    const std::string& Key() const { return m_Key; }
    /// Whether the accepted host has no encryption.
    bool IsUnencrypted() const { return m_IsUnencrypted; }
    StartupServices::Answer GetFailure() const { return m_Failure; }

private:
    static std::pair<std::string, std::string> Split(const std::string& typed);
    Task Checking(Callback<void(Result)> callback);
    Task Identify();
    Task Ask(std::string key);

    Result m_Result = Result::Failed;
    StartupServices::Answer m_Failure = StartupServices::Answer::Missing;
    Json m_Reply;                    // to the last request; null on failure
    std::string m_Found, m_FoundPin; // key of the host that has answered, and of its TLS certificate
    std::string m_Key;
    bool m_IsUnencrypted = false;
};
