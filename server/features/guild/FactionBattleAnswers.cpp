// The faction war.

#include "features/guild/FactionLastResult.h"
#include "server/features/guild/FactionBattle.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"

using namespace server;

ANSWER(_PACKET_REQUEST_FACTION_DUNGEON_STATUS_BOARD, _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD)
{
    // Null in any other kind of zone, where there is no faction score to report.
    const auto* const battle = dynamic_cast<const FactionBattle*>(&player.zone());
    if (!battle) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    battle->describe(reply, player);
}

/// Returns the results of past faction wars, the latest first.
WEB_ANSWER(factiondungeonlog)
{
    Json rows = Json::array();
    const auto& wars = service.sharedState->factionWars;
    // FactionBattle::ended() appends each war at the end, so the walk goes backwards. Without
    // wars, `data` is an empty array.
    for (auto war = wars.rbegin(); war != wars.rend(); ++war)
        rows.add(toJson(FactionLastResult{+war->winner, war->level, war->bestFighter, war->day.text("yyyyMMdd")}));
    reply.set("data", rows);
}
