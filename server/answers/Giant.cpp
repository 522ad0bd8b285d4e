/*
 * Answers two questions about the giant of a zone: its present state, for a player in the game,
 * and the ranking of those who damaged it, for a web request. Both take their figures from the
 * zone's GiantsGrave.
 */
#include "net/protocol/packets/Dungeons.h"
#include "server/Answer.h"
#include "server/GiantsGrave.h"

ANSWER(_PACKET_REQUEST_SKULL_DUNGEION_INFO, _PACKET_RESPONSE_SKULL_DUNGEION_INFO)
{
    constexpr int32_t lives = 3, hasFallen = 4;
    auto& grave = server::GiantsGrave::of(player.service, request.nZoneID);
    if (!grave.isOpen()) return;
    reply.nOpen = 1;
    reply.nCreatureHP = grave.health();
    reply.nState = reply.nCreatureHP > 0 ? lives : hasFallen;
}

WEB_ANSWER(loadzonedamagerankingall)
{
    constexpr int64_t today = 1;
    constexpr size_t places = 100;
    const int32_t zone = static_cast<int32_t>(request["zoneid"].toInt());
    std::vector<std::pair<int32_t, const server::Player*>> ranking;
    for (const auto& damage : server::GiantsGrave::of(service, zone).damages()) {
        // Type 1 counts today's damage alone, other types add the earlier damage: 30 today and 50
        // before give 30 or 80.
        const int32_t sum = damage.today + (request["type"].toInt() == today ? 0 : damage.before);
        const server::Player* const player = service.player(damage.player);
        if (player && sum > 0) ranking.emplace_back(sum, player);
    }
    std::ranges::sort(ranking, std::greater(), &std::pair<int32_t, const server::Player*>::first);

    Json rows = Json::array();
    // first() must not be asked for more than the span holds, hence the minimum with the ranking's
    // size.
    for (const auto& [damage, player] : std::span(ranking).first(std::min(places, ranking.size())))
        rows.add(Json::object({{"zoneid", zone},
                               {"playerid", player->record.dwPlayerID},
                               {"savetype", request["type"]},
                               {"nickname", player->record.szNickName.str()},
                               {"damage", damage}}));
    reply.set("data", Json::object({{"count", ranking.size()}, {"data", rows}}));
}
