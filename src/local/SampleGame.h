#pragma once

#include "local/LocalService.h"

namespace server
{
/// The client plays a new character, at a game service in its own process: to look at windows, and to test them.
class SampleGame : public LocalService
{
public:
    /// New: with what all have who begin. Rich: with one of everything, and windows show its figure without a zone, too.
    enum class Character { New, Rich };
    /// Returns once the character is in the game. The folder is emptied first.
    explicit SampleGame(const std::filesystem::path& folder, Character character = Character::New);
    Player& player;
    /// One of everything. It wears the plain things, so that others are better.
    static void fillBag(Player& player);
    /// And what the smithy and the workshop need.
    static void fillSmithy(Player& player);
    /// And more pets, with essences and what they wear.
    static void fillPets(Player& player);

    /// Before the first zone, and for who leaves.
    void publishBanners();
};
} // namespace server
