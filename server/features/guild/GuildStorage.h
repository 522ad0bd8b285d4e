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

/// Shared items of a guild, with a log of additions and of gifts to members.
struct GuildStorage
{
    uint32_t guild = 0; // guild id
    std::vector<_MUNPA_STORAGE_ITEM> items;
    std::vector<MunpaStorageLog> log; // the latest last
    int32_t lastSerial = 0;
    DateTime week; // week that Guild::Member::rewards counts for

    /// Returns the guild's storage. Creates an empty one if there is none.
    static GuildStorage& of(const GameService& service, const Guild& guild);
    /// Returns the storage as a record for clients. Omits items that are not in the item table.
    _MUNPA_STORAGE record(GameService& service) const;
    /// Adds items to an existing stack or a new one. Throws Refusal if the storage is full.
    void add(const Player& player, int32_t item, int32_t count, eMUNPA_STORAGE_GET_STRING from);
    /// Removes items from the stack `serial`, and logs the receiver. Throws Refusal if the stack has too few.
    void take(int32_t serial, int32_t count, uint32_t receiver, const std::string& name, DateTime now);

    /// Removes items from one or more stacks. Throws Refusal if there are too few; the caller then has to restore the storage.
    void use(int32_t item, int32_t count);

    FIELDS(guild, items, log, lastSerial, week)

private:
    void write(MunpaStorageLog entry);
};

/// Weekly reset: in a new week, sets the number of rewards that each member has received from the storage to 0.
void renewRewards(const GameService& service, Guild& guild);
} // namespace server
