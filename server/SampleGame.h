#pragma once

#include "server/LocalService.h"

namespace server
{
/// The client plays a new character, at a game service in its own process: to look at windows, and to test them.
class SampleGame : public LocalService
{
public:
    /// Returns once the character is in the game. The folder is emptied first.
    explicit SampleGame(const std::filesystem::path& folder);
    Player& player;

    /// Before the first zone, and for who leaves.
    void publishBanners();
};
} // namespace server
