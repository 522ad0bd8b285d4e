#pragma once

#include "local/LocalService.h"

namespace server
{
/// Starts a game with a sample character at a local service, to view and test windows.
class SampleGame : public LocalService
{
public:
    /// New: starting equipment only. Rich: sample data for most windows. Neither character enters a zone.
    enum class Character { New, Rich };
    /// Empties the folder, and returns once the character is in the game.
    explicit SampleGame(const std::filesystem::path& folder, Character character = Character::New);
    Player& player;
    /// Adds items of many kinds to the inventory. The character wears plain items, so that the inventory contains better ones.
    static void fillBag(Player& player);
    /// Adds materials for smithy and workshop.
    static void fillSmithy(Player& player);
    /// Adds pets, and essences and equipment for pets.
    static void fillPets(Player& player);

    /// Publishes sample intro and exit banners.
    void publishBanners();
};
} // namespace server
