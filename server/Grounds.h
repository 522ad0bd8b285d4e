#pragma once

#include "engine/Landscape.h"
#include "engine/Navigation.h"

#include <future>
#include <map>
#include <memory>
#include <string>

namespace server
{
class GameService;

/// Terrain heights and navmeshes of the zones, by scene: many zones share one.
class Grounds
{
public:
    explicit Grounds(GameService& service) : service_(service) {}

    /// Returns the ground of a zone, or null without one.
    const Ground* groundOf(int32_t zone);
    /// Returns the navmesh of a zone, or null until it is built in the background.
    std::shared_ptr<Navigation::Built> navigationOf(int32_t zone);
    /// Waits for the navmesh, which takes a moment. Null if navmeshes are off.
    std::shared_ptr<Navigation::Built> awaitNavigationOf(int32_t zone);
    /// Builds the navmeshes of all field zones in the background, so that no player waits for them. Call continuously.
    void update();

private:
    using Way = std::shared_future<std::shared_ptr<Navigation::Built>>;
    /// Returns the navmesh of a zone, which may still be in progress. Invalid if navmeshes are off.
    Way wayOf(int32_t zone);

    GameService& service_;
    std::map<std::string, std::shared_ptr<const Ground>> grounds_; // by scene, as is `ways_`
    std::map<std::string, Way> ways_;
    bool isPrepared_ = false; // update() has begun
};
} // namespace server
