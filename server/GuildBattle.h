#pragma once

#include "server/BattleZone.h"

struct _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO;
struct _TABLE_GUILDWAR;

namespace server
{
/// Where two guilds fight. Whoever defeats somebody gets points for himself, and as many for his guild: they buy help.
class GuildBattle : public BattleZone
{
public:
    using BattleZone::BattleZone;

    /// The one that a player is in. Refuses who is in none.
    static GuildBattle& of(Player& player);

    void describe(_PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO& info) const;
    /// Refuses what is not for him, or costs more than there is.
    void buy(Player& player, const _TABLE_GUILDWAR& goods);
    int32_t points(int32_t side) const { return points_.at(side - 1); }

protected:
    void prepare() override;
    void felled(const Creature& creature, Player& killer) override;
    void killed(const Player& victim, Player& killer) override;
    void ended(int32_t winner) override;

private:
    void earn(const Player& player, int32_t points);
    /// Of what kind a side's guards are now.
    int32_t guardOf(int32_t side) const;

    std::array<int32_t, 2> points_{}; // of the guilds
};
} // namespace server
