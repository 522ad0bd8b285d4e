#pragma once

#include <filesystem>
#include <string>

// The data folder of a game service, as other processes see it.
namespace server
{
/// Publishes the address of the service, such as "0.0.0.0:8080", in a file in `folder`. Removes the file if `address` is empty.
void announce(const std::filesystem::path& folder, const std::string& address);

/// Whether `address`, such as "192.168.1.20:8080", certainly leads to the service that uses the folder. False if in doubt.
bool answersAt(const std::filesystem::path& folder, const std::string& address);

/// Returns the published address in the form for clients on this machine, such as "127.0.0.1:8080" for "0.0.0.0:8080". Empty if
/// none is published.
std::string localAddress(const std::filesystem::path& folder);

/// Whether the folder is locked, as it is while a game service runs.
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
