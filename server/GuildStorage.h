#pragma once

#include "engine/DateTime.h"
#include "features/guild/GuildData.h"
#include "net/protocol/records/Groups.h"

#include <vector>

namespace server
{
class GameService;
class Player;
struct Guild;

/// What a guild has together, and where it came from and went.
struct GuildStorage
{
    uint32_t guild = 0; // its number
    std::vector<_MUNPA_STORAGE_ITEM> items;
    std::vector<MunpaStorageLog> log; // the latest last
    int32_t lastSerial = 0;
    DateTime week; // that the rewards of the members count for

    /// An empty one, as long as nothing is in it.
    static GuildStorage& of(const GameService& service, const Guild& guild);
    /// What the tables know.
    _MUNPA_STORAGE record(GameService& service) const;
    /// Equal things lie together. Refuses what there is no place for.
    void add(const Player& player, int32_t item, int32_t count, eMUNPA_STORAGE_GET_STRING from);
    /// Refuses when there are not so many.
    void take(int32_t serial, int32_t count, uint32_t receiver, const std::string& name, DateTime now);

    /// Of whatever stacks there are. Refuses when there are not so many.
    void use(int32_t item, int32_t count);

    FIELDS(guild, items, log, lastSerial, week)

private:
    void write(MunpaStorageLog entry);
};

/// With each week, members can get things from the storage anew.
void renewRewards(const GameService& service, Guild& guild);
} // namespace server
