#pragma once

#include "../tables/MadeTables.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "net/CommonSocket.h"
#include "net/MemoryTransport.h"
#include "net/protocol/PacketType.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"

/// Fixture with a logged-in client and a simulated game server, which sends only the packets of the test.
class GameServer : public MadeTables
{
protected:
    GameServer()
    {
        Time::setFrameStep(0.1);
        MemoryTransport::setServer([this](const std::string&, const std::shared_ptr<MemoryTransport>& line) {
            line_ = line;
            return true;
        });
        connect();
        login();
    }
    ~GameServer() override { MemoryTransport::setServer(nullptr); }

    void connect()
    {
        socket_ = std::make_unique<CommonSocket>("memory", packets);
        socket_->Open(
            {}, [this] { packets.Close(); }, [this] { packets.Close(); });
        packets.Open(socket_.get());
        frame();
    }
    void login()
    {
        packets.startLogin();
        game->SetUserData(std::make_shared<_USER_DATA>());
        packets.userRecordIsHere();
    }
    void frame()
    {
        socket_->Update();
        Frame::run();
    }
    void run(double seconds)
    {
        for (double end = Time::game() + seconds; Time::game() < end;) frame();
    }

    /// Returns the payloads that the client has sent since the last call.
    std::vector<std::vector<uint8_t>> received()
    {
        std::vector<std::vector<uint8_t>> payloads;
        ProtocolProcessor reader([&](auto payload) { payloads.emplace_back(payload.begin(), payload.end()); });
        reader.Parse(line_->receive());
        return payloads;
    }
    template <class Packet> void say(const Packet& packet)
    {
        sayAtOnce(packet);
        frame();
        frame();
    }
    /// Sends without running a frame, so that further packets arrive in the same frame.
    template <class Packet> void sayAtOnce(const Packet& packet) { line_->Send(ProtocolProcessor::Frame(packet)); }
    void hangUp()
    {
        line_->Close();
        frame();
    }

    PacketManager packets;
    const Ref<GameData> game = GameData::Inst();
    _USER_DATA& user() { return *game->_UserData; }

private:
    std::shared_ptr<MemoryTransport> line_;
    std::unique_ptr<CommonSocket> socket_;
};
