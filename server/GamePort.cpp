// The service's game port: connections, login and packets.

#include "engine/Guard.h"
#include "engine/Time.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "player/Dates.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/features/arena/TeamArena.h"
#include "server/features/events/Attendance.h"
#include "server/features/events/Events.h"
#include "server/features/growth/Achievements.h"
#include "server/features/growth/Books.h"
#include "server/features/quests/Quests.h"
#include "server/features/shop/Shop.h"
#include "server/net/Answer.h"
#include "server/net/RequestInterceptor.h"
#include "server/SharedState.h"
#include "server/world/Channels.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/OtherTables.h"

#include <cstring>

namespace server
{
namespace
{
/// Returns the reply type of a request, or null if it has none.
const PacketType* replyTo(int32_t request)
{
    // A reply has the id after that of its request, except for the two requests below, whose
    // replies are named explicitly.
    int32_t reply = request + 1;
    if (request == _PACKET_REQUEST_ARENA_PET_ID) reply = _PACKET_RESPONSE_ARENA_PET_ID;
    if (request == _PACKET_REQUEST_NICKNAME_COLOR_CHANGE_ID) reply = _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE_ID;
    const PacketType* type = PacketType::fromServer(reply);
    // The neighbouring id may belong to a packet of another kind. Such a request counts as having
    // no reply, and makeReply then returns an empty frame for it.
    return type && type->kind == PacketType::Kind::Reply ? type : nullptr;
}

std::vector<uint8_t> frameOf(const PacketType& type, const void* packet)
{
    std::vector<uint8_t> payload(type.size);
    type.write(packet, payload);
    return ProtocolProcessor::Frame(payload);
}
} // namespace

// While a handler runs, whatever it sends to its own client waits in `following`, so that the
// reply arrives first. Once the connection is closed, frames are dropped.
void Connection::send(std::vector<uint8_t> frame)
{
    if (answering)
        following.push_back(std::move(frame));
    else if (transport)
        transport->send(std::move(frame));
}

GameService::ConnectionPtr GameService::connect(std::unique_ptr<ServerTransport> transport)
{
    auto connection = std::make_shared<Connection>();
    connection->transport = std::move(transport);
    // The reader belongs to the connection, so the raw pointer in its callback lives long enough.
    // A shared pointer there would make the connection own itself and never be freed.
    connection->reader =
        std::make_unique<ProtocolProcessor>([this, at = connection.get()](std::span<const uint8_t> payload) {
            Guard("a request to the game service", [&] { answerPacket(*at, payload); });
        });
    connections_.push_back(connection);
    return connection;
}

void GameService::receive(const ConnectionPtr& connection, std::span<const uint8_t> bytes)
{
    const OtherTables own(tables);
    constexpr size_t piece = 1 << 16; // the reader's buffer also has room for a whole frame
    // The transport is checked again before each piece, since a packet in the last one may have
    // closed the connection. 150,000 bytes are parsed as 65,536, 65,536 and 18,928.
    for (; connection->transport && !bytes.empty(); bytes = bytes.subspan(std::min(piece, bytes.size())))
        connection->reader->Parse(bytes.first(std::min(piece, bytes.size())));
}

void GameService::disconnect(const ConnectionPtr& connection)
{
    const OtherTables own(tables);
    // Logs the player out and closes the transport first. hangUp alone leaves the entry in
    // `connections_`; it is erased here.
    hangUp(*connection);
    std::erase(connections_, connection);
}

/// Logs the connection's player out.
void GameService::leave(Connection& connection)
{
    // Taking the player out of the connection first makes a second call do nothing. hangUp and
    // login both rely on this, as they call it without knowing whether anybody is logged in.
    Player* player = std::exchange(connection.player, nullptr);
    if (!player) return;
    player->zone().leave(*player);
    player->connection = nullptr;
    std::erase(online_, player);
    // From `leftAt`, endDungeons counts the minute until the player is moved out, and login
    // decides whether he keeps his channel.
    player->leftAt = player->usedAt = Time::real();
    if (player->ownDungeon != 0 || player->isInDungeon()) leftInDungeon_.insert(player->record.dwPlayerID);
    accessControl->auditLog.add(*player, "left");
    leaveMap(*player);
}

void GameService::hangUp(Connection& connection)
{
    leave(connection);
    // `transport` is already null when close() runs, so a nested hangUp finds nothing left to
    // close. The null also tells receive and answerPacket to stop.
    if (const auto transport = std::exchange(connection.transport, nullptr)) transport->close();
}

void GameService::answerPacket(Connection& connection, std::span<const uint8_t> payload)
{
    if (!connection.transport) return; // a previous request in the same data has closed the connection
    int32_t id = 0;
    // Copied bytewise, because the payload need not be aligned for an int32_t. With fewer than
    // four bytes the id stays 0.
    if (payload.size() >= sizeof id) std::memcpy(&id, payload.data(), sizeof id);
    const PacketType* type = PacketType::fromClient(id);
    // Before the login, unknown requests close the connection, and others are ignored: clients repeat them after the login.
    // Truncated requests always close it.
    const bool isStranger = !connection.player && id != _PACKET_REQUEST_LOGIN_ID;
    // For a known type the length decides, and for an unknown one whether somebody has logged in.
    // A longer payload than the type needs is accepted.
    if (type ? payload.size() < type->size : isStranger) return hangUp(connection);
    if (isStranger) return;
    if (!type) return logUnanswered(std::to_string(id));
    const Held<void> request = type->read(payload);
    // Clients send these after reading the login reply: revoke the old token, so that a delayed login cannot disconnect them.
    if (id == _PACKET_REQUEST_MYPC_INFO_ID || id == _PACKET_REQUEST_HEARTBEAT_ID)
        accounts->revokeOldResumeToken(connection.player->account);

    // makeReply turns what a handler throws into a refusal, so `answering` is reset after a failed
    // request as well.
    const auto answer = [&] {
        connection.answering = true;
        std::vector<uint8_t> reply = makeReply(connection, *type, request.get());
        connection.answering = false;
        return reply;
    };
    // No value means that the connection is to be closed; an empty frame means only that there is
    // nothing to send.
    std::optional<std::vector<uint8_t>> reply = interceptor ? interceptor->packet(id, payload, answer) : answer();
    if (!reply) return hangUp(connection);
    // `answering` is false again by now, so these go straight to the transport: the reply, then
    // what the handler has sent, and last the bag, once however often it has changed. The request
    // may have logged the player out, hence the check.
    if (!reply->empty()) connection.send(std::move(*reply));
    for (auto& frame : std::exchange(connection.following, {})) connection.send(std::move(frame));
    if (std::exchange(connection.hearsOfBag, false) && connection.player) connection.player->tellBag();
}

/// Runs the request handler. Returns the frame with the reply, which is empty for a request without a reply.
std::vector<uint8_t> GameService::makeReply(Connection& connection, const PacketType& type, const void* request)
{
    const PacketType* replyType = replyTo(type.id);
    const Held<void> reply = replyType ? replyType->make() : nullptr;
    const PacketAnswer* answer = findAnswer(type.id);
    int32_t refusal = 0;
    try {
        // Set before the handler runs, so that the handler can still put another code in its
        // place.
        if (replyType) replyType->setReturnCode(reply.get(), 1);
        if (type.id == _PACKET_REQUEST_LOGIN_ID) {
            login(connection, *static_cast<const _PACKET_REQUEST_LOGIN*>(request),
                  *static_cast<_PACKET_RESPONSE_LOGIN*>(reply.get()));
        } else if (answer) {
            Player& player = *connection.player;
            // Sets are looked at again only if the handler has changed the record's serial number,
            // which spares all other requests that work.
            const int32_t lastThing = player.record.nSerial;
            answer->run(player, request, reply.get());
            if (player.record.nSerial != lastThing) collectSets(player);
        } else {
            logUnanswered(type.name);
            // Takes the same way as a refusal by a handler, so that the client gets a reply with
            // code 0 instead of none.
            throw Refusal{0};
        }
        return replyType ? frameOf(*replyType, reply.get()) : std::vector<uint8_t>();
    } catch (const Refusal& refused) {
        refusal = refused.code;
    } catch (...) {
        logCaught(type.name, connection.player ? nameForLog(*connection.player) : "");
    }
    // Builds a new, empty reply, so that nothing a handler had filled in before it threw reaches
    // the client. Unexpected exceptions leave the code at 0.
    return refusalOf(type.id, refusal);
}

std::vector<uint8_t> refusalOf(int32_t request, int32_t code)
{
    const PacketType* const type = replyTo(request);
    if (!type) return {};
    const Held<void> empty = type->make();
    type->setReturnCode(empty.get(), code);
    return frameOf(*type, empty.get());
}

// The refusals come before the first change, so a login with a wrong token or a banned account
// disconnects nobody.
void GameService::login(Connection& connection, const _PACKET_REQUEST_LOGIN& request, _PACKET_RESPONSE_LOGIN& reply)
{
    Player* player = this->player(request.dwPlayerID);
    if (!player) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    const std::string token = request.szOTP.str();
    if (!accounts->isValid(player->account, token)) throw Refusal{ErrorCode::ERROR_INVALID_OTP};
    if (accessControl->isBanned(player->account)) throw Refusal{ErrorCode::ERROR_LOGIN_BLOCK};

    // An account can have only one player online.
    for (const Character* other : characters(player->account))
        if (Connection* first = other->isOnline() ? other->player->connection : nullptr; first && first != &connection)
        {
            // Sent before hangUp, since closing the transport still delivers what was sent
            // earlier.
            other->player->send(_PACKET_BROADCAST_CLOSE{.nErrorCode = ErrorCode::ERROR_LOGIN_ALREADY_CLOSE});
            hangUp(*first);
        }

    const bool isNew = !hasPlayed(*player);
    // The loop above passes over this connection itself. If it logs in a second time, its former
    // player is logged out here.
    leave(connection);
    parties->endInvitations(*player);
    TeamArena::of(*this).endInvitations(*player);
    sharedState->invitationGuard.forget(*player);
    // These calls come before the record is copied into the reply. What they changed after that
    // would be missing from the client's data.
    Attendance(*player).enter();
    Quests(*player).renew();
    Achievements(*player).renew();
    Shop(*player).renew();
    const std::string from = accessControl->lastFrom(player->account);
    accessControl->auditLog.add(*player, "signed in" + (from.empty() ? "" : " from " + from));
    connection.player = player;
    player->connection = &connection;
    const auto idOf = [](const Player* each) { return each->record.dwPlayerID; };
    // Keeps `online_` sorted by player id: with 3, 7 and 12 online, player 9 is inserted before
    // 12.
    online_.insert(std::ranges::upper_bound(online_, idOf(player), {}, idOf), player);
    player->sequence = nextSequence();
    player->countedUntil = Time::real();
    player->deletion = {};
    player->record.eState = eSTATE::STATE_NORMAL;
    const bool hasRoom = playersIn(player->channel, *this, player) < playersInFullChannel;
    // Parties end with the service, so their members return to the same channel for longer after a restart.
    const double channelTimeout = player->leftAt < start ? 600 : 60;
    // Somebody who left 90 seconds ago keeps his channel if that was before the service started,
    // as the limit is then 600 seconds, but not if it was after, when the limit is 60. A full
    // channel is not kept in either case.
    if (isNew || Time::real() > player->leftAt + channelTimeout || !hasRoom) parties->comeBack(*player);
    reply.nSequenceID = player->sequence;
    reply.UserData = player->record;
    reply.PartyInfo = parties->describe(*player);
    SetDateTime(reply.ServerTime, now());
    // The old token is not revoked here but in answerPacket, when a later request shows that the
    // client has read this reply.
    reply.szOTP = accounts->renewResumeToken(player->account, token);
    reply.nEventControl = Events::control;
}

void GameService::dropConnections()
{
    // Goes through a copy, because closing a transport may lead to disconnect, which erases from
    // `connections_`.
    for (const ConnectionPtr& connection : std::vector(connections_)) hangUp(*connection);
}
} // namespace server
