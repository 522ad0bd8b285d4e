#pragma once

#include "core/Mode.h"
#include "core/SingletonBase.h"
#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/Slots.h"

#include <memory>

class CommonSocket;
class PacketManager;
struct _PACKET_RESPONSE_LOGIN;

/// The connection to the game server, and what it is for: to enter the game, to play, to come back after the line was
/// lost, or to leave.
///
///     SocketMng::Inst()->PacketManager->Send_ReqJoinZone(…);
///     SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
class SocketMng : public SingletonBase<SocketMng>
{
public:
    enum class SocketState { None, Open, Connected, Closing, Closed }; // Open: it is connecting
    MODE_STATES(BehaviorState, Initialize, OpenGame, GameProcess, Resume, Pause, Error, Logout)

    /// All listeners for packets, and all requests. It stays the same one.
    const std::shared_ptr<::PacketManager> PacketManager;

    /// The state asked for last; it is entered in the next frame.
    BehaviorState behaviorState() const { return m_Mode.Get(); }
    void SetBehaviorState(BehaviorState state) { m_Mode.Set(state); }

    // ---- The connection
    SocketState State = SocketState::None;
    std::shared_ptr<CommonSocket> Socket; // none before the first attempt
    Listeners<> OnOpen, OnClose, OnError;

    /// To the chosen game server, after so many seconds.
    void OnConnecting(float waitTime);
    void Connect(const std::string& address, Action callback, float waitTime);
    void Disconnect();
    /// It has tried to connect for long enough.
    bool IsConnectingOverload() const;
    /// Begins a new series of attempts.
    void OnRelogin();

protected:
    void created() override;
    void updated() override;
    void destroyed() override;
    void focusChanged(bool focus) override;
    Priority priority() const override { return Priority::Connection; }

private:
    // What the server answers to the login, and to the one after a lost line.
    int32_t OnLoginReply(const Held<_PACKET_RESPONSE_LOGIN>& reply);
    int32_t OnReloginReply(const Held<_PACKET_RESPONSE_LOGIN>& reply);

    Mode<SocketMng, BehaviorState> m_Mode{this};
    DateTime m_PauseTime; // when the player last left the window
};
