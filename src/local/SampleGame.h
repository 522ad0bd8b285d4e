#pragma once

#include "local/LocalService.h"

namespace server
{
/// Local game service with a sample character that is logged in, for viewing and testing windows.
class SampleGame : public LocalService
{
public:
    /// New: a newly created character, but with all tutorials completed. Rich: a character with sample data for most windows.
    enum class Character { New, Rich };
    /// Empties the folder, and logs the character in without loading a zone. Throws if the login fails.
    explicit SampleGame(const std::filesystem::path& folder, Character character = Character::New);
    Player& player;
    /// Adds items of many kinds to the inventory.
    static void fillBag(Player& player);
    /// Adds gold and items for the smithy and for item making (crafting).
    static void fillSmithy(Player& player);
    /// Adds pets, and essences and equipment for pets.
    static void fillPets(Player& player);

    /// Publishes sample intro and exit banners.
    void publishBanners();
};
} // namespace server
