#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace server
{
class GameService;

/// What the host tells his service, as in `game_service --remove Tang`: docs/hosting.md has them all.
struct HostCommand
{
    std::string option, name;

    static bool isOne(const std::string& option);
    /// Something that is saved: the host relies on it from then on.
    bool changes() const;
    /// Brings back this character from a copy of the data, which stays as it is. What the service reads in its place lies in
    /// `scratch`, a folder that is to be removed afterwards.
    static HostCommand restore(const std::string& name, const std::filesystem::path& copy,
                               const std::filesystem::path& scratch);
    /// Returns what he reads. Throws std::runtime_error when it cannot be done.
    std::string run(GameService& service) const;
    /// The same by the service that runs in this folder; none: there is no such service.
    std::optional<std::string> send(const std::filesystem::path& folder) const;
};

/// Where a service that runs hears them: a socket in its folder, for whom the folder belongs to.
class CommandSocket
{
public:
    explicit CommandSocket(GameService& service);
    CommandSocket(const CommandSocket&) = delete;
    ~CommandSocket();

    /// To be called all the time.
    void update();

private:
    GameService& service_;
    const int folder_, socket_;
};
} // namespace server
