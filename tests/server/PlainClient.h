#pragma once

#include "engine/StackTrace.h"
#include "engine/Time.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/PacketType.h"
#include "server/GameService.h"

#include <cstring>
#include <gtest/gtest.h>

namespace server
{
/// Test client that sends packets and web requests directly to the service.
class PlainClient
{
public:
    explicit PlainClient(GameService& service) : service(service)
    {
        struct DirectTransport : ServerTransport
        {
            PlainClient& client;
            explicit DirectTransport(PlainClient& c) : client(c) {}
            void send(std::vector<uint8_t> bytes) override { client.reader.Parse(bytes); }
            void close() override { client.isOpen = false; }
            bool isFromHere() const override { return client.isFromHere; }
        };
        connection = service.connect(std::make_unique<DirectTransport>(*this));
    }
    ~PlainClient() { service.disconnect(connection); }

    Json web(const std::string& action, Json::Members body)
    {
        const WebReply reply =
            service.answer({"/users/" + action, "localhost", Json::object(std::move(body)).text(), cookie});
        for (const auto& [name, value] : reply.headers)
            if (name == "Set-Cookie") cookie = value.substr(0, value.find(';'));
        return Json::parse(reply.body);
    }
    /// Uses the session of `player` for later web requests, as if the player had entered the game.
    PlainClient& as(const Player& player);

    template <class Request> void send(const Request& request)
    {
        received.clear();
        service.receive(connection, ProtocolProcessor::Frame(request));
    }
    template <class Packet> std::vector<Held<Packet>> all() const
    {
        std::vector<Held<Packet>> found;
        for (const auto& [id, packet] : received)
            if (id == Packet().nID) found.push_back(std::static_pointer_cast<Packet>(packet));
        return found;
    }
    /// Returns the reply. The test fails unless there is exactly one.
    template <class Reply, class Request> Held<Reply> ask(const Request& request)
    {
        send(request);
        const auto replies = all<Reply>();
        EXPECT_EQ(replies.size(), 1) << typeName<Reply>();
        return replies.empty() ? std::make_shared<Reply>() : replies[0];
    }

    /// Enters the game and the character's current zone. `nickname` is the name of the account and of the character.
    Player& enter(const std::string& nickname)
    {
        play(nickname, nickname);
        Player& player = *service.player(nickname);
        ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = player.record.Pos.nZone});
        return player;
    }

    /// Requests a new character for the account. Returns the return code.
    int64_t createCharacter(const Json& account, const std::string& nickname)
    {
        return web("registplayer", {{"accountid", account},
                                    {"nickname", nickname},
                                    {"class", 2},
                                    {"faction", 1},
                                    {"gender", 2}})["returncode"]
            .toInt();
    }
    /// Signs in and enters the game with the character `nickname`, which is created if it is missing.
    Held<_PACKET_RESPONSE_LOGIN> play(const std::string& account, const std::string& nickname)
    {
        const Json login = web("login", {{"authtype", 1}, {"account", account}});
        const auto id = login["accountid"];
        if (web("nickname", {{"nickname", nickname}})["returncode"].toInt() == 1) createCharacter(id, nickname);
        const Json characters = web("loadplayer", {{"accountid", id}});
        for (const Json& player : characters["players"].items())
            if (player["nickname"].toText() == nickname)
                return ask<_PACKET_RESPONSE_LOGIN>(_PACKET_REQUEST_LOGIN{
                    .dwPlayerID = static_cast<uint32_t>(player["playerid"].toInt()), .szOTP = login["otp"].toText()});
        ADD_FAILURE() << "There is no " << nickname;
        return std::make_shared<_PACKET_RESPONSE_LOGIN>();
    }

    /// Challenges `opponent` in the single arena, and requests the data of both fighters, which starts the fight. Returns the
    /// reply code of the challenge.
    int32_t challenge(const Player& own, uint32_t opponent)
    {
        const _PACKET_REQUEST_ENTER_ARENA request{.nDuelPlayerID = static_cast<int32_t>(opponent), .nZoneID = 901};
        const int32_t code = ask<_PACKET_RESPONSE_ENTER_ARENA>(request)->nReturnCode;
        for (const uint32_t fighter : {own.record.dwPlayerID, opponent})
            web("loadplayerinfoarena", {{"playerid", fighter}});
        return code;
    }

    // ---- Attacks. They wait for the end of the previous attack's animation, which takes one frame step.
    void attack(int32_t target, _PACKET_REQUEST_PLAYER_ATTACK how = {})
    {
        constexpr double movement = 0.9; // the shortest attack animation, in seconds
        if (const double left = nextAttack_ - Time::real(); left > 0) Time::advance(left);
        nextAttack_ = Time::real() + movement;
        how.nAttackKey = ++attackKey_;
        how.nTargetID = target;
        send(how);
    }
    /// Reports a hit of the last attack.
    void hit() { send(_PACKET_REQUEST_PLAYER_HIT{.nAttackKey = attackKey_}); }
    void strike(int32_t target, const _PACKET_REQUEST_PLAYER_ATTACK& how = {})
    {
        attack(target, how);
        hit();
    }

    GameService& service;
    GameService::ConnectionPtr connection;
    std::string cookie;
    std::vector<std::pair<int32_t, Held<void>>> received;
    bool isOpen = true;
    bool isFromHere = true; // whether the connection comes from the host's computer
    ProtocolProcessor reader{[this](std::span<const uint8_t> payload) {
        int32_t id = 0;
        std::memcpy(&id, payload.data(), std::min(payload.size(), sizeof id));
        const PacketType* type = PacketType::fromServer(id);
        ASSERT_TRUE(type) << id;
        received.emplace_back(id, type->read(payload));
    }};

private:
    double nextAttack_ = 0;
    int32_t attackKey_ = 0;
};
} // namespace server
