#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// The client's data, without --data. What one host knows of the player, and what it has brought, lies in a folder of its
/// own: no other host gets his key, or rules by what was left behind.
class HostFolder
{
public:
    /// One way to write the address of a host, whichever was typed or copied: "192.168.1.20:8080". Without a port, it is
    /// the one where a game service listens. Throws std::invalid_argument.
    static std::string addressOf(const std::string& typed, int port = 8080);

    /// Where the data for this address lies. The first time, what the player has chosen for himself comes along from where
    /// he has played last, and the mark of his device. `isOwn`: the service there is the one that he also plays with alone.
    /// Then he is the same there, with the same data, unless he has played there before with others.
    static std::filesystem::path enter(const std::filesystem::path& data, const std::string& address,
                                       bool isOwn = false);

    /// For earlier versions: they had one folder for all hosts, and knew only where they had been last. That host goes on
    /// knowing the player. To be called before anything else is done with the data.
    static void divide(const std::filesystem::path& data);

    /// The number of the device in a folder, a guest's key; empty without one. It may have been pasted, with a line break.
    static std::string numberIn(const std::filesystem::path& folder);
    static constexpr const char* numberFile = "device-id";
    /// The player has signed in with the host that has this key. See PassPhrase. `seals`: he could seal his sign-in for it.
    static void keepKey(const std::string& host, bool seals);
    /// The address under which he has done so before, if it was never this one; otherwise empty.
    static std::string knownAddressOf(const std::string& host);
    /// Last time, another one has answered at this address, or it could open what was sealed: somebody may want to read it.
    static bool isAnother(const std::string& host, bool seals);
    // In the settings for the host
    static constexpr const char* markKey = "DeviceMark";
    static constexpr const char* sealsKey = "HostOpensSealed"; // stays when the player signs out
};
