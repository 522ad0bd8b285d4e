#pragma once

#include "net/protocol/records/Groups.h"
#include "server/features/guild/Guilds.h"
#include "server/world/Dungeon.h"

struct _TABLE_GUILD_DUNGEON;

namespace server
{
/// Dungeon of a guild, with one boss for all members. Guild::vault stores the damage that the boss has taken. The level of the
/// next boss depends on the result of the fight.
class GuildDungeon : public Dungeon
{
public:
    GuildDungeon(GameService& service, const _TABLE_ZONE& row) : Dungeon(service, row, true) {}

    /// Notifies members when the dungeon opens or closes, and when its boss dies. Call every second.
    static void update(GameService& service);
    /// Returns the dungeon's state for this member.
    static _MUNPA_DUNGEON describe(const Player& player);
    /// Throws Refusal if the player is not a member of a guild, or while the guild's dungeon has no boss to fight.
    static void checkEntry(const Player& player);
    /// Restores the player's used-up time. The price is in `currency`: rubies or the player's guild coins.
    static void buyTime(Player& player, const _TABLE_ZONE& dungeon, ePOINT currency);

    void enter(Player& player) override;
    void update() override;
    void hurt(Creature& creature, int32_t lost, Player& attacker) override;

protected:
    void countSecond() override;
    std::vector<Reward> goodsFor(const Player& player) const override;
    void resetHealth(Creature&) override {}

private:
    bool isMember(const Player& player) const;
    void begin(Guild& guild);
    void won(Guild& guild, const Player& by);

    uint32_t guild_ = 0; // id of the first visitor's guild
    DateTime opening_;
    const _TABLE_GUILD_DUNGEON* level_ = nullptr;
};
} // namespace server
