#pragma once

#include "core/Mode.h"
#include "core/SingletonBase.h"
#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/Slots.h"

#include <atomic>
#include <memory>
#include <string>
#include <thread>

class CommonSocket;
class PacketManager;
struct _PACKET_RESPONSE_HEARTBEAT;
struct _PACKET_RESPONSE_LOGIN;

/// Game server connection: state machine for login, game, reconnecting and logout. Messages to the player and the handling of
/// the login reply are in frontend/GameLogin.cpp.
///
///     packets().Send_ReqJoinZone(…);
///     SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
class SocketMng : public SingletonBase<SocketMng>
{
public:
    enum class SocketState { None, Open, Connected, Closing, Closed }; // Open: connecting
    MODE_STATES(BehaviorState, Initialize, OpenGame, GameProcess, Resume, Pause, Error, Logout)

    /// Callbacks into the game.
    struct Game
    {
        /// Handles the reply to a login. As for a PacketListener, a result below -1 shows an error message.
        int32_t (*enter)(const Held<_PACKET_RESPONSE_LOGIN>& reply);
        /// Handles the reply to a login that follows a lost connection. As for a PacketListener, a result below -1 shows an
        /// error message.
        int32_t (*comeBack)(const Held<_PACKET_RESPONSE_LOGIN>& reply);
        void (*wait)(bool waits); // shows or hides the waiting message
        void (*giveUp)();         // all attempts have failed; OnRelogin() starts again
        /// Handles the loss of the session on the server. Returns false if the loss is ignored.
        bool (*signOut)();
        void (*reportBlocked)(); // something in between prevents TLS
        /// Handles the return of the focus to the game window. `hasStoodStill`: whether the game has stood still for an hour or
        /// more in the meantime, for example during standby.
        void (*wakeUp)(bool hasStoodStill);
    };
    inline static constinit Game theGame{};

    SocketMng();

    /// Packet listeners and requests. The same object for all connections.
    const std::shared_ptr<::PacketManager> PacketManager;

    /// Returns the state that was requested last, which may not be active yet.
    BehaviorState behaviorState() const { return m_Mode.Get(); }
    void SetBehaviorState(BehaviorState state) { m_Mode.Set(state); }

    // ---- Connection
    SocketState State = SocketState::None;
    std::shared_ptr<CommonSocket> Socket; // of the last attempt; null before the first
    Listeners<> OnOpen;
    Listeners<> OnClose; // closed by the client
    Listeners<> OnError; // not established, or lost

    /// Connects to the selected game server after `waitTime` seconds.
    void OnConnecting(float waitTime);
    void Connect(const std::string& address, Action callback, float waitTime);
    void Disconnect();
    /// Whether the current series of connection attempts has exceeded its limit, in number or time.
    bool IsConnectingOverload() const;
    /// Closes the connection, and starts a new series of connection attempts.
    void OnRelogin();
    /// Handles the loss of the session on the web server, for example because it has expired. Returns false if the loss is
    /// ignored, as always during the game.
    bool OnSignedOut();
    /// Handles repeated TLS failures in connections to the web server. Returns whether the player was told. Does nothing during
    /// the game.
    bool OnBlocked();

protected:
    void created() override;
    void updated() override;
    void destroyed() override;
    void focusChanged(bool focus) override;
    Priority priority() const override { return Priority::Connection; }

private:
    bool IsInGame() const;
    void Initialize_Init();
    void OpenGame_Init();
    void OpenGame_Proc();
    void OpenGame_Term();
    void GameProcess_Init();
    void GameProcess_Proc();
    void GameProcess_Term();
    void Error_Init();
    void Error_Proc();
    void Error_Term();
    void Logout_Init();

    Task Connecting(std::string address, Action callback, float waitTime);
    Task Reconnecting(float waitTime, Action prepare);
    void Reconnect(float waitTime, Action prepare);
    void TryAgain(float waitTime);
    void BeginSeries();
    void Login(int32_t nGameState);
    void WatchLogin();
    void Ended();
    void Drop();
    static std::string GameServer();

    void OnOpenGameOpen();
    void OnOpenGameError();
    void OnErrorOpen();
    void OnErrorProcess();
    void OnGameError();

    bool HasStoodStill() const;

    void SendHeartbeat(const std::shared_ptr<CommonSocket>& socket);
    int32_t OnHeartbeat(const Held<_PACKET_RESPONSE_HEARTBEAT>& reply);

    Mode<SocketMng, BehaviorState> m_Mode{this};
    TaskHandle m_Connecting; // pending attempt
    int32_t m_NumberOfRetry = 0;
    uint32_t m_BeginOfTicks = 0;              // start of the series of attempts
    uint32_t m_LoginTick = 0;                 // time of the last login request
    bool m_AwaitsLogin = false;               // the login reply is pending
    std::atomic<int64_t> m_SendHeartbeat = 0; // time of the oldest unanswered heartbeat; 0: none
    uint32_t m_LastHeartbeat = 0;             // time of the last heartbeat, for simulated clocks
    DateTime m_PauseTime;                     // time of the last frame; kept after a standby
    std::jthread m_Thread;                    // sends heartbeats
};
