/*
 * Answers two requests about a giant's grave: a packet that asks for the giant's state, and a web
 * request for the damage ranking. Both look up the dungeon by its zone id through
 * GiantsGrave::of(), which refuses zones of other types, and then read from it.
 */
#include "net/protocol/packets/Dungeons.h"
#include "server/net/Answer.h"
#include "server/world/GiantsGrave.h"

ANSWER(_PACKET_REQUEST_SKULL_DUNGEION_INFO, _PACKET_RESPONSE_SKULL_DUNGEION_INFO)
{
    constexpr int32_t lives = 3, hasFallen = 4;
    auto& grave = server::GiantsGrave::of(player.service, request.nZoneID);
    // Health and state keep their default values while the grave is closed.
    if (!grave.isOpen()) return;
    reply.nOpen = 1;
    reply.nCreatureHP = grave.health();
    reply.nState = reply.nCreatureHP > 0 ? lives : hasFallen;
}

WEB_ANSWER(loadzonedamagerankingall)
{
    constexpr int64_t ofWeek = 2;
    constexpr size_t places = 100;
    const int32_t zone = static_cast<int32_t>(request["zoneid"].toInt());
    const auto ranking = server::GiantsGrave::of(service, zone).ranking(request["type"].toInt() == ofWeek);
    Json rows = Json::array();
    // first() requires a count within the span: 30 entries give 30 rows, 250 give 100. The count
    // in the reply stays 250.
    for (const auto& [damage, character] : std::span(ranking).first(std::min(places, ranking.size())))
        rows.add(Json::object({{"zoneid", zone},
                               {"playerid", character->id},
                               {"savetype", request["type"]},
                               {"nickname", character->name.str()},
                               {"damage", damage}}));
    reply.set("data", Json::object({{"count", ranking.size()}, {"data", rows}}));
}
