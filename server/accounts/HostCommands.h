#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace server
{
class GameService;

/// Admin command for the game service, such as `game_service --remove Tang`. See docs/hosting.md.
struct HostCommand
{
    std::string option, name;

    static bool isOne(const std::string& option);
    /// Whether the command changes saved data.
    bool changes() const;
    /// Returns the command to restore a character from `copy`, a backup of the data. Copies the backup to the folder `scratch`,
    /// and migrates it there. The command reads `scratch`, so remove the folder only after running it.
    static HostCommand restore(const std::string& name, const std::filesystem::path& copy,
                               const std::filesystem::path& scratch);
    /// Runs the command and returns its output. Throws std::runtime_error on failure.
    std::string run(GameService& service) const;
    /// Sends the command to the service that runs in `folder`, and returns the command's output. Returns nothing if no service
    /// can be reached. Throws std::runtime_error if the command fails, or if the service does not reply in time.
    std::optional<std::string> send(const std::filesystem::path& folder) const;

    /// Seconds that send() waits for a reply. A command may save all data to a slow disk.
    inline static int timeout = 60;
};

/// Unix domain socket for admin commands, in the folder of a running service. Its file permissions admit only the user who runs
/// the service.
class CommandSocket
{
public:
    explicit CommandSocket(GameService& service);
    CommandSocket(const CommandSocket&) = delete;
    ~CommandSocket();

    /// Runs the next pending command, if any. Call continuously.
    void update();

private:
    GameService& service_;
    const int folder_, socket_;
};
} // namespace server
