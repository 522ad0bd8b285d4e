#pragma once

// Request handlers (routes) of the service. Files named …Answers.cpp have an entry for each request:
//
//     ANSWER(_PACKET_REQUEST_MUNPA_AGIT_FIREPLACE, _PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE)
//     {
//         player.pay(ePOINT::MUNPAGOLD, fire.dwConSumeValue); // refuses when there is too little
//         reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
//     }
//
//     HEAR(_PACKET_REQUEST_PLAYER_MOVE) { … request.Move … }  // a request without a reply
//
//     WEB_ANSWER(loadmail) { reply.set("mails", mails); }     // the body of the request: request["playerid"].toInt()
//
// The "playerid" or "accountid" of a web request is checked: it is the caller's, who has entered the game. Handlers for other
// players state that: WEB_ANSWER(loadotherplayer, RequestAccess::PlayingForOthers).
//
// The reply's nReturnCode, or "returncode", is preset to 1. `throw Refusal{code}` sends an empty reply with that code: check
// first, then change the player. Packets sent with player.send() during the handler follow the reply.

#include "engine/Json.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/PacketType.h"
#include "server/GameService.h"
#include "server/player/Player.h"

namespace server
{
/// Throws Refusal unless `condition` holds.
inline void demand(bool condition)
{
    if (!condition) throw Refusal{ErrorCode::ERROR_CONDITION};
}
/// Returns the table row, or throws Refusal for null.
template <class Row> const Row& found(const Row* row)
{
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    return *row;
}

struct PacketAnswer
{
    int32_t request;
    int32_t reply; // 0: none
    void (*run)(Player& player, const void* request, void* reply);
};

/// Authorization for a web request: the permission that the caller needs.
enum class RequestAccess {
    Anyone,           // no sign-in required
    SignedIn,         // a signed-in account, not yet in the game
    Playing,          // a player who has entered the game; own ids only
    PlayingForOthers, // a player who has entered the game; any ids
};

struct WebAnswer
{
    std::string_view action;
    void (*run)(GameService& service, const WebRequest& call, const Json& request, Json& reply, HttpFields& headers);
    RequestAccess access = RequestAccess::Playing;
};

/// Registers a request handler. Throws at the start of the program if the request already has a handler.
bool registerHandler(PacketAnswer answer);
bool registerHandler(WebAnswer answer);
/// Returns the handler of a request, or null.
const PacketAnswer* findAnswer(int32_t request);
const WebAnswer* findAnswer(std::string_view action);
void logUnanswered(const std::string& request); // once for each request
/// Returns the encoded reply to a request that failed with the return code `code`. Empty if the request has no reply.
std::vector<uint8_t> refusalOf(int32_t request, int32_t code);

#define ANSWER(Request, Reply)                                                                                         \
    static void answer##Request(server::Player& player, const Request& request, Reply& reply);                         \
    [[maybe_unused]] static const bool known##Request = server::registerHandler(                                       \
        {Request##_ID, Reply##_ID, [](server::Player& player, const void* request, void* reply) {                      \
             answer##Request(player, *static_cast<const Request*>(request), *static_cast<Reply*>(reply));              \
         }});                                                                                                          \
    static void answer##Request([[maybe_unused]] server::Player& player, [[maybe_unused]] const Request& request,      \
                                [[maybe_unused]] Reply& reply)

#define HEAR(Request)                                                                                                  \
    static void hear##Request(server::Player& player, const Request& request);                                         \
    [[maybe_unused]] static const bool known##Request =                                                                \
        server::registerHandler({Request##_ID, 0, [](server::Player& player, const void* request, void*) {             \
                                     hear##Request(player, *static_cast<const Request*>(request));                     \
                                 }});                                                                                  \
    static void hear##Request([[maybe_unused]] server::Player& player, [[maybe_unused]] const Request& request)

#define WEB_ANSWER(action, ...)                                                                                        \
    static void web_##action(server::GameService& service, const server::WebRequest& call, const Json& request,        \
                             Json& reply, HttpFields& headers);                                                        \
    [[maybe_unused]] static const bool known_##action = server::registerHandler({#action, web_##action, __VA_ARGS__}); \
    static void web_##action([[maybe_unused]] server::GameService& service,                                            \
                             [[maybe_unused]] const server::WebRequest& call, [[maybe_unused]] const Json& request,    \
                             [[maybe_unused]] Json& reply, [[maybe_unused]] HttpFields& headers)
} // namespace server
