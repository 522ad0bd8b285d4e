#pragma once

#include <filesystem>
#include <string>

// The folder in which a game service keeps its characters, as others see it.
namespace server
{
/// Where the service that has this folder listens: "0.0.0.0:8080"; or "", nowhere any more. Who tries to start another one
/// there is told, and answersAt knows it.
void announce(const std::filesystem::path& folder, const std::string& address);

/// Whether who connects to this address, as HostFolder::addressOf gives it, reaches the service that has the folder now.
/// Not every port of this machine is its own: behind one, there may be a tunnel to a stranger.
bool answersAt(const std::filesystem::path& folder, const std::string& address);

/// A service has this folder. It may be about to start, or to end.
bool isInUse(const std::filesystem::path& folder);

/// Keeps a folder for one service, until it ends in whatever way. Throws when another has it.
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
