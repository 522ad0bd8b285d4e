#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// Data folders of the client without --data, one for each host. Keeps the credentials and content of a host from others.
class HostFolder
{
public:
    /// Returns the normalized address of a host, such as "192.168.1.20:8080". Throws std::invalid_argument.
    static std::string addressOf(const std::string& typed, int port = 8080);

    /// Returns the data folder for this host. On first use, copies the player's settings and the device mark. `isOwn`: the
    /// service of single-player mode, which uses `data` itself, unless the address has its own device number.
    static std::filesystem::path enter(const std::filesystem::path& data, const std::string& address,
                                       bool isOwn = false);

    /// For earlier versions with a single folder: moves it to the last host. Call before any other use of the data.
    static void divide(const std::filesystem::path& data);

    /// Returns the device number in a folder, which identifies a guest; empty without one. Ignores line breaks.
    static std::string numberIn(const std::filesystem::path& folder);
    static constexpr const char* numberFile = "device-id";
    /// Stores the public key of the host after a sign-in; see PassPhrase. `seals`: the sign-in was encrypted.
    static void keepKey(const std::string& host, bool seals);
    /// Returns another address of this host, at which the player has signed in. Empty if the current one is known.
    static std::string knownAddressOf(const std::string& host);
    /// Whether the host's key has changed at this address, or encryption is missing: a possible man in the middle.
    static bool isAnother(const std::string& host, bool seals);
    // Names of settings for the host
    static constexpr const char* markKey = "DeviceMark";
    static constexpr const char* sealsKey = "HostOpensSealed"; // kept after signing out
};
