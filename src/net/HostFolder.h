#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

/// Data folders for the hosts at one address. Each host with a key has its own folder, so that no other host receives the
/// player's credentials for it:
///
///     hosts/192.168.1.20:8080           the first host at this address
///     hosts/192.168.1.20:8080+1a2b3c4d  another one that has replaced it there, named after its public key
///
/// Each folder stores the key of its host, and further addresses of this host; see HostIdentity. For a host without encryption,
/// the key is empty. For the service of single-player mode, the client uses the data folder itself.
class HostFolder
{
public:
    using Path = std::filesystem::path;

    /// Returns the normalized address of a host, such as "192.168.1.20:8080". Throws std::invalid_argument.
    static std::string addressOf(const std::string& typed, int port = 8080);

    /// `data`: the client's data folder, which contains the folders of all hosts. `address`: from addressOf().
    HostFolder(Path data, std::string address) : data_(std::move(data)), address_(std::move(address)) {}

    /// Returns the folder for this address whose settings were saved last. `keyDigits`: if not empty, searches instead for the
    /// host whose key begins with these digits, at any address. Empty if there is none.
    std::optional<Path> last(const std::string& keyDigits = "") const;
    /// Returns the folder whose settings were saved last, among those of all hosts and of the player's own service.
    Path lastOfAll() const;
    /// Returns the existing folder to use for the host with this key, also if the host had another address. An empty key finds
    /// only a folder for this address that stores no key. Empty if there is none.
    std::optional<Path> find(const std::string& key) const;
    /// Returns the keys of the hosts that are known at this address.
    std::vector<std::string> keysHere() const;
    /// Switches App::dataPath() to the folder of the host with this key. Copies settings such as the language from the previous
    /// folder.
    void enter(const std::string& key) const;

    /// Converts the data of earlier versions, which had a single folder: copies the account to the folder of the last host.
    /// Call it before any other use of the data.
    static void divide(const Path& data);

    /// Returns the public key of the host that a folder belongs to; empty if no key is stored there.
    static std::string keyIn(const Path& folder);
    /// Stores the host's public key in the App::dataPath(). Throws std::system_error.
    static void keepKey(const std::string& key);

    /// Returns the device number stored in a folder, which identifies a guest. Empty if there is none.
    static std::string numberIn(const Path& folder);
    static constexpr const char* numberFile = "device-id";

private:
    bool isOfAddress(const Path& folder) const;
    void keepAddress(const Path& folder) const;
    Path newFolder(const std::string& key) const;

    const Path data_;
    const std::string address_;
};
