#pragma once

#include "net/protocol/records/Groups.h"
#include "server/Dungeon.h"
#include "server/Guilds.h"

struct _TABLE_GUILD_DUNGEON;

namespace server
{
/// The dungeon of a guild, with one boss for all its members. He keeps his wounds until it closes, also while nobody is
/// in it: what has become of him stands in Guild::vault. At the next opening the next one waits; if he was only wounded,
/// the one before him, but only once a day.
class GuildDungeon : public Dungeon
{
public:
    GuildDungeon(GameService& service, const _TABLE_ZONE& row) : Dungeon(service, row, true) {}

    /// Tells members when it opens and closes. To be called every second.
    static void update(GameService& service);
    /// As this member sees it.
    static _MUNPA_DUNGEON describe(const Player& player);
    /// Refuses who is no member, and everybody while there is nobody to fight.
    static void checkEntry(const Player& player);
    /// All his time there anew, once it is used up, for rubies or his own guild gold.
    static void buyTime(Player& player, const _TABLE_ZONE& dungeon, ePOINT currency);

    void enter(Player& player) override;
    void update() override;
    void hurt(Creature& creature, int32_t lost, Player& attacker) override;

protected:
    void countSecond() override;
    std::vector<Reward> goodsFor(const Player& player) const override;
    void resetHealth(Creature&) override {}

private:
    void begin(Guild& guild);
    void won(Guild& guild, const Player& by);

    uint32_t guild_ = 0; // of who has come first
    DateTime opening_;
    const _TABLE_GUILD_DUNGEON* level_ = nullptr;
};
} // namespace server
