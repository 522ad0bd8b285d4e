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

/// The connection to the game server, and what it is for: to enter the game, to play, to come back after the line was
/// lost, or to leave. What the player sees of that, and what a login brings, is the game's: frontend/GameLogin.cpp.
///
///     packets().Send_ReqJoinZone(…);
///     SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
class SocketMng : public SingletonBase<SocketMng>
{
public:
    enum class SocketState { None, Open, Connected, Closing, Closed }; // Open: it is connecting
    MODE_STATES(BehaviorState, Initialize, OpenGame, GameProcess, Resume, Pause, Error, Logout)

    /// What the connection calls up in the game.
    struct Game
    {
        /// The server's answer to the login, and to the one after a lost line. They return what a listener returns.
        int32_t (*enter)(const Held<_PACKET_RESPONSE_LOGIN>& reply);
        int32_t (*comeBack)(const Held<_PACKET_RESPONSE_LOGIN>& reply);
        void (*wait)(bool waits); // for the connection, or no more
        void (*giveUp)();         // there is none; OnRelogin tries it again
        /// The server does not know the player any more. False when that does not matter to him.
        bool (*signOut)();
        /// He looks at it again.
        void (*wakeUp)(bool hasStoodStill);
    };
    inline static constinit Game theGame{};

    SocketMng();

    /// All listeners for packets, and all requests. It stays the same one.
    const std::shared_ptr<::PacketManager> PacketManager;

    /// The state asked for last; it is entered in the next frame.
    BehaviorState behaviorState() const { return m_Mode.Get(); }
    void SetBehaviorState(BehaviorState state) { m_Mode.Set(state); }

    // ---- The connection
    SocketState State = SocketState::None;
    std::shared_ptr<CommonSocket> Socket; // of the last attempt, or none
    Listeners<> OnOpen;
    Listeners<> OnClose; // by the client
    Listeners<> OnError; // it could not be made, or was lost

    /// To the chosen game server, after so many seconds.
    void OnConnecting(float waitTime);
    void Connect(const std::string& address, Action callback, float waitTime);
    void Disconnect();
    /// It has tried to connect for long enough.
    bool IsConnectingOverload() const;
    /// Closes the connection, and begins a new series of attempts.
    void OnRelogin();
    /// The web server does not know the player any more: it has started anew. False in the game, whose lost line says
    /// so as well; else he signs in again, and nothing of what he has asked for matters any more.
    bool OnSignedOut();

protected:
    void created() override;
    void updated() override;
    void destroyed() override;
    void focusChanged(bool focus) override;
    Priority priority() const override { return Priority::Connection; }

private:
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
    TaskHandle m_Connecting; // the next attempt is on its way
    int32_t m_NumberOfRetry = 0;
    uint32_t m_BeginOfTicks = 0;              // of this series of attempts
    uint32_t m_LoginTick = 0;                 // when the last login was sent
    bool m_AwaitsLogin = false;               // there is no reply to it yet
    std::atomic<int64_t> m_SendHeartbeat = 0; // when the oldest one without an answer went out; 0: there is none
    uint32_t m_LastHeartbeat = 0;             // on the clock of a test
    DateTime m_PauseTime;                     // of the last frame, or of the one before the game stood still for long
    std::jthread m_Thread;                    // sends the heartbeats
};
