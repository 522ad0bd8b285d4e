#pragma once

#include "net/protocol/records/Groups.h"
#include "server/BattleZone.h"
#include "server/Guilds.h"

struct _TABLE_SCHEDULE;

namespace server
{
/// The war of the guilds, each day: in the hours before it they sign up, then each has an opponent, and two of them fight
/// in a battle of their own. What has become of them stands in Guild::war.
struct GuildWar
{
    static constexpr int32_t schedule = 1705;
    static const _TABLE_SCHEDULE& hours(GameService& service);

    /// Finds opponents, and tells members what has changed. To be called every second.
    static void update(GameService& service);
    static _MUNPA_ARENA stateOf(GameService& service, const Guild& guild);
    /// None for who has no guild.
    static _MUNPA_ARENA stateFor(const Player& player);
    /// Who has just come into a guild, or left it.
    static void tellState(Player& player);
    /// Refuses at other hours.
    static void signUp(GameService& service, Guild& guild);
    static void withdraw(GameService& service, Guild& guild);

    /// Where he fights for his guild. Refuses whose guild has no opponent.
    static BattlePlace placeOf(const Player& player);
    /// `winner`: the side, or 0.
    static void ended(GameService& service, const Zone& battle, int32_t winner);

private:
    static void findOpponents(GameService& service);
};
} // namespace server
