#pragma once

#include "tables/Story.h"
#include "tables/TableManager.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <vector>

namespace server
{
class Player;

constexpr int32_t firstZone = 101;
/// Whether the zone exists and has a spawn point for players.
bool canBeEntered(TableManager& tables, int32_t zone);

/// Repairs dangling references of a saved character to content that the host has removed, such as zones, items or skills. Keeps
/// the removed items and skill levels in case the content returns.
void dropRemovedContent(Player& player);
/// Whether dropRemovedContent() may have more to do for the player, even if the tables have not changed. For example, items that
/// exist again may wait for room in the inventory.
bool mayMissContent(const Player& player);

/// Game tables of an earlier run, to which some characters are still adapted.
class EarlierTables
{
public:
    /// `present`: the current tables.
    EarlierTables(const std::filesystem::path& file, TableManager& present);
    EarlierTables(const EarlierTables&) = delete;
    ~EarlierTables();

    /// Returns the path at which the service keeps earlier tables. `digest`: see Edition::tables.
    static std::filesystem::path fileIn(const std::filesystem::path& folder, uint64_t digest);
    /// Returns the digest in the name of such a file, or nothing for other files.
    static std::optional<uint64_t> digestIn(const std::filesystem::path& file);

    /// Moves a player from removed story quests, and from removed steps of achievement and event chains, to the last earlier one
    /// that still exists, if any. Mails the earned rewards of removed quests.
    void leaveRemovedSteps(Player& player);

private:
    void leaveRemovedQuests(Player& player);

    TableManager before_;
    Story story_, presentStory_;
    std::vector<const _TABLE_Quest*> zoneRewards_, presentZoneRewards_;
};
} // namespace server
