#pragma once

#include <filesystem>
#include <string>

// The data folder of a game service, as other processes see it.
namespace server
{
/// Publishes the service's address in its folder, such as "0.0.0.0:8080", for answersAt() and error messages. `address`: empty
/// when the service ends.
void announce(const std::filesystem::path& folder, const std::string& address);

/// Whether this address, as from HostFolder::addressOf, leads to the service that uses the folder. Other ports of this machine
/// may be tunnels to strangers.
bool answersAt(const std::filesystem::path& folder, const std::string& address);

/// Returns the published address as this machine reaches it: "127.0.0.1:8080" for "0.0.0.0:8080". Empty without a service.
std::string localAddress(const std::filesystem::path& folder);

/// Whether a service uses this folder, even if it is just starting or ending.
bool isInUse(const std::filesystem::path& folder);

/// Exclusive lock of a service on its folder. Ends with the process at the latest. Throws if another service has it.
class FolderLock
{
public:
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

private:
    int folder_;
};
} // namespace server
