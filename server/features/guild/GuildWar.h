#pragma once

#include "net/protocol/records/Groups.h"
#include "server/features/guild/Guilds.h"
#include "server/world/BattleZone.h"

struct _TABLE_SCHEDULE;

namespace server
{
/// Scheduled guild wars. Guilds sign up beforehand, and are matched in pairs. Each pair fights in its own battle. Guild::war
/// stores the state.
struct GuildWar
{
    static constexpr int32_t schedule = 1705;
    static const _TABLE_SCHEDULE& hours(GameService& service);

    /// Matches the signed-up guilds, and notifies their members about the progress of the war. Call every second.
    static void update(GameService& service);
    static _MUNPA_ARENA stateOf(GameService& service, const Guild& guild);
    /// Returns the state of the player's guild in the war. Empty for applicants, and for players without a guild.
    static _MUNPA_ARENA stateFor(const Player& player);
    /// Sends the player the result of stateFor(). Does nothing if the content has no guild wars.
    static void tellState(Player& player);
    /// Signs the guild up. Throws Refusal outside the sign-up hours.
    static void signUp(GameService& service, Guild& guild);
    static void withdraw(GameService& service, Guild& guild);

    /// Returns the player's side and battle. Throws Refusal if the guild has no opponent, or once the fight has begun.
    static BattlePlace placeOf(const Player& player);
    /// Saves the result. `winner`: the side, or 0 for a draw.
    static void ended(GameService& service, const Zone& battle, int32_t winner);

private:
    static void findOpponents(GameService& service);
};
} // namespace server
