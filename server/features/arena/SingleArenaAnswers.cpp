/*
 * Answers the client's packets and the web requests about arenas. The handlers convert the
 * request's fields, pass the work to SingleArena or, for one of the rankings, to TeamArena, and
 * fill `reply` from the result. They keep no state: a SingleArena is built for each call, and
 * lasting data lives in the player's record and the service.
 */
#include "server/features/arena/SingleArena.h"

#include "engine/Json.h"
#include "net/protocol/packets/Arena.h"
#include "server/features/arena/TeamArena.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"

using namespace server;

ANSWER(_PACKET_REQUEST_ENTER_ARENA, _PACKET_RESPONSE_ENTER_ARENA)
{
    demand(request.nZoneID == SingleArena::zone);
    SingleArena(player.service).challenge(player, static_cast<uint32_t>(request.nDuelPlayerID));
    // Read after challenge(), which can cost rubies and moves the player.
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.Pos = player.record.Pos;
}

ANSWER(_PACKET_REQUEST_ARENA_RESULT, _PACKET_REPONSE_ARENA_RESULT)
{
    reply.ArenaData = SingleArena(player.service).finish(player, request.nWin == 1);
    reply.fAbility = player.record.fAbility;
}

ANSWER(_PACKET_REQUEST_ARENA_PET, _PACKET_RESPONSE_ARENA_PET)
{
    reply.ArenaData = SingleArena(player.service).choosePet(player, request.nPetID);
}

WEB_ANSWER(arenalist)
{
    Player& player = playerOf(service, request);
    reply.set("data", describe(service, SingleArena(service).opponentsOf(player)));
}

/// Returns the ranking of the single or the team arena.
WEB_ANSWER(arenaranking)
{
    // The cast takes any number, so isArena() must check it before the choice below, which treats
    // everything except ZONETYPE_ARENA as the team arena.
    const auto arena = static_cast<eZONETYPE>(request["arenatype"].toInt());
    demand(isArena(arena));
    const bool isSingle = arena == eZONETYPE::ZONETYPE_ARENA;
    reply.set("data", describe(service, isSingle ? SingleArena(service).best() : TeamArena::of(service).best()));
}

/// Returns the player's latest fights in the single arena, as challenger or opponent.
WEB_ANSWER(arenalog)
{
    const auto player = static_cast<int32_t>(playerOf(service, request).record.dwPlayerID);
    Json fights = Json::array();
    for (const ArenaLogData& fight : service.sharedState->arenas.singleFights)
        if (fight.playerid == player || fight.duelplayerid == player) fights.add(toJson(fight));
    reply.set("data", fights);
}
