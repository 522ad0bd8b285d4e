#include "net/SocketMng.h"

#include "core/CoroutineAgent.h"
#include "core/FileLogManager.h"
#include "core/StringMng.h"
#include "core/Timer.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/Time.h"
#include "net/CommonSocket.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"

#include <condition_variable>

namespace
{
constexpr int32_t MaxNumberOfRetry = 5;

// Milliseconds
constexpr uint32_t SendTime = 5000;          // between heartbeats
constexpr uint32_t TimeOutSeconds = 5000;    // timeout for the reply to a heartbeat
constexpr uint32_t WiatingOfSeconds = 10000; // timeout for a series of attempts
constexpr uint32_t LoginTime = 30000;        // timeout for the reply to a login
} // namespace

SocketMng::SocketMng() : PacketManager(std::make_shared<::PacketManager>()), m_PauseTime(Time::utcNow()) {}

void SocketMng::created()
{
    m_Mode.Init(BehaviorState::Initialize);
    if (const auto log = FileLogManager::Get())
        log->SetBufferSource([manager = Ref<SocketMng>(this)]() -> std::pair<int64_t, int64_t> {
            const auto socket = manager ? manager->Socket : nullptr;
            return {socket ? socket->protocol().alloc() : 0, ProtocolProcessor::capacity()};
        });
}

void SocketMng::updated()
{
    // The game continues in the background, so that a long pause means a standby of the computer or a stopped process.
    if (!HasStoodStill()) m_PauseTime = Time::utcNow();
    if (const auto socket = Socket) socket->Update(); // Update() may replace the socket
    m_Mode.Proc();
}

void SocketMng::destroyed()
{
    m_Mode.Term();
    PacketManager->Open(nullptr);
    Socket = nullptr;
    SingletonBase::destroyed();
}

bool SocketMng::HasStoodStill() const { return Time::utcNow() - m_PauseTime >= TimeSpan::hours(1); }

void SocketMng::focusChanged(bool focus)
{
    if (focus)
        theGame.wakeUp(HasStoodStill());
    else
        m_PauseTime = Time::utcNow();
}

bool SocketMng::IsInGame() const
{
    return behaviorState() == BehaviorState::GameProcess || behaviorState() == BehaviorState::Error;
}

bool SocketMng::OnSignedOut() { return !IsInGame() && theGame.signOut(); }
bool SocketMng::OnBlocked()
{
    if (IsInGame()) return false;
    theGame.reportBlocked();
    return true;
}

// ---- Connecting

void SocketMng::OnConnecting(float waitTime) { Connect(GameServer(), {}, waitTime); }

void SocketMng::Connect(const std::string& address, Action callback, float waitTime)
{
    m_Connecting.stop();
    m_Connecting = startTask(Connecting(address, std::move(callback), waitTime));
}

void SocketMng::Reconnect(float waitTime, Action prepare)
{
    m_Connecting.stop();
    m_Connecting = startTask(Reconnecting(waitTime, std::move(prepare)));
}

Task CoroutineAgent::WaitForDiconnect()
{
    using enum SocketMng::SocketState;
    const auto connection = SocketMng::Inst();
    while (connection && connection->State != Closed && connection->State != None) co_await NextFrame();
    co_await NextFrame();
}

Task SocketMng::Reconnecting(float waitTime, Action prepare)
{
    Disconnect();
    co_await CoroutineAgent::WaitForDiconnect();
    theGame.wait(true);
    co_await Seconds(waitTime);
    prepare();
    Task connecting = Connecting(GameServer(), {}, 0);
    co_await connecting;
}

Task SocketMng::Connecting(std::string address, Action callback, float waitTime)
{
    State = SocketState::Open;
    if (waitTime > 0)
        co_await Seconds(waitTime);
    else
        co_await NextFrame();

    PacketManager->Open(nullptr); // the manager does not own the previous socket
    Socket = std::make_shared<CommonSocket>(address, *PacketManager, Http::pinnedKey());
    const Action open(this, [this, callback] {
        State = SocketState::Connected;
        PacketManager->Open(Socket.get());
        callback();
        OnOpen();
    });
    const Action end(this, &SocketMng::Ended);
    Socket->Open(open, end, end);
}

void SocketMng::Ended()
{
    const bool wanted = State == SocketState::Closing;
    State = SocketState::Closed;
    if (wanted)
        OnClose();
    else
        OnError();
    PacketManager->Close();
}

void SocketMng::Disconnect()
{
    if (State == SocketState::Closing || State == SocketState::Closed) return;
    State = Socket ? SocketState::Closing : SocketState::Closed;
    if (Socket) Socket->Close(); // calls Ended()
}

void SocketMng::Drop()
{
    m_Connecting.stop();
    State = SocketState::None;
    PacketManager->Open(nullptr);
    PacketManager->Close();
    Socket = nullptr;
}

std::string SocketMng::GameServer()
{
    const auto server = GameData::Inst()->gameServer;
    return server ? StringMng::Format("{0}://{1}:{2}/", "net.tcp", server->gameaddr, server->gameport) : "";
}

void SocketMng::BeginSeries()
{
    m_NumberOfRetry = 0;
    m_BeginOfTicks = Timer::TickCount();
}

bool SocketMng::IsConnectingOverload() const
{
    return Timer::Since(m_BeginOfTicks) > WiatingOfSeconds || m_NumberOfRetry > MaxNumberOfRetry;
}

/// Starts another connection attempt after a failure, or gives up if the limit for attempts is exceeded. Does nothing if
/// another state has been requested, such as Logout.
void SocketMng::TryAgain(float waitTime)
{
    if (m_Mode.Get() != m_Mode.Prev()) return; // another state was requested, such as Logout
    if (!IsConnectingOverload()) return Reconnect(waitTime, {this, [this] { ++m_NumberOfRetry; }});
    // In the game, the connection was encrypted before: a tunnel whose host is restarting also fails like this.
    if (!IsInGame() && Socket && Socket->HasFailedHandshake()) return theGame.reportBlocked();
    if (!Socket || !Socket->HasOtherKey()) return theGame.giveUp();
    // Another key belongs to another service, which does not know the session: sign in again.
    const auto refusal = std::make_shared<_PACKET_RESPONSE_LOGIN>();
    refusal->nReturnCode = ErrorCode::ERROR_INVALID_OTP;
    behaviorState() == BehaviorState::OpenGame ? theGame.enter(refusal) : theGame.comeBack(refusal);
}

void SocketMng::Login(int32_t nGameState)
{
    m_AwaitsLogin = true;
    m_LoginTick = Timer::TickCount();
    const PacketListener<_PACKET_RESPONSE_LOGIN> onReply(this, [this, nGameState](const auto& reply) {
        m_AwaitsLogin = false;
        if (State != SocketState::Connected) return 0; // called without a reply after a lost connection
        return nGameState == 0 ? theGame.enter(reply) : theGame.comeBack(reply);
    });
    PacketManager->Send_Login(onReply, nGameState);
}

/// Ends the connection, and reports it as lost, if the reply to a login takes too long. Heartbeats begin only after the login.
void SocketMng::WatchLogin()
{
    if (State != SocketState::Connected || !m_AwaitsLogin || Timer::Since(m_LoginTick) <= LoginTime) return;
    Disconnect();
    OnError();
}

void SocketMng::OnRelogin() { Reconnect(2, {this, &SocketMng::BeginSeries}); }

// ---- Disconnected

void SocketMng::Initialize_Init() { Drop(); }

void SocketMng::Logout_Init()
{
    Drop();
    PacketManager->RemoveAllEvent();
}

// ---- Logging in

void SocketMng::OpenGame_Init()
{
    PacketManager->AddImmediatelyEvent(_PACKET_RESPONSE_HEARTBEAT_ID, {this, &SocketMng::OnHeartbeat});
    Reconnect(1, {this, [this] {
                      BeginSeries();
                      OnOpen.add(this, &SocketMng::OnOpenGameOpen);
                      OnError.add(this, &SocketMng::OnOpenGameError);
                  }});
}

void SocketMng::OnOpenGameOpen()
{
    PacketManager->AddPreBroadcastPck();
    Login(0);
}

void SocketMng::OnOpenGameError() { TryAgain(1); }

void SocketMng::OpenGame_Proc() { WatchLogin(); }

void SocketMng::OpenGame_Term()
{
    m_Connecting.stop();
    theGame.wait(false);
    OnOpen.remove({this, &SocketMng::OnOpenGameOpen});
    OnError.remove({this, &SocketMng::OnOpenGameError});
}

// ---- Reconnecting

void SocketMng::Error_Init()
{
    Reconnect(3, {this, [this] {
                      BeginSeries();
                      OnOpen.add(this, &SocketMng::OnErrorOpen);
                      OnError.add(this, &SocketMng::OnErrorProcess);
                  }});
}

void SocketMng::OnErrorOpen() { Login(1); }

void SocketMng::OnErrorProcess() { TryAgain(2); }

void SocketMng::Error_Proc() { WatchLogin(); }

void SocketMng::Error_Term()
{
    m_Connecting.stop();
    theGame.wait(false);
    OnOpen.remove({this, &SocketMng::OnErrorOpen});
    OnError.remove({this, &SocketMng::OnErrorProcess});
}

// ---- In the game

void SocketMng::GameProcess_Init()
{
    if (State != SocketState::Connected) return OnGameError(); // lost right after the login
    OnClose.add(this, &SocketMng::OnGameError);
    OnError.add(this, &SocketMng::OnGameError);
    m_SendHeartbeat = 0;
    m_LastHeartbeat = Timer::TickCount();
    if (Time::isSimulated()) return; // GameProcess_Proc sends them instead, at the simulated pace

    m_Thread = std::jthread([this, socket = Socket](const std::stop_token& stop) {
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any wake; // notified by the stop request
        while (true) {
            wake.wait_for(lock, stop, std::chrono::milliseconds(SendTime), [] { return false; });
            if (stop.stop_requested()) return;
            Guard("sending a heartbeat", [&] { SendHeartbeat(socket); });
        }
    });
}

/// Sends a heartbeat. Also called on the heartbeat thread, which continues during loading.
void SocketMng::SendHeartbeat(const std::shared_ptr<CommonSocket>& socket)
{
    int64_t none = 0;
    m_SendHeartbeat.compare_exchange_strong(none, Timer::TickCount());
    if (socket) socket->Send(_PACKET_REQUEST_HEARTBEAT());
}

/// Handles a heartbeat reply. Called on the receiving thread.
int32_t SocketMng::OnHeartbeat(const Held<_PACKET_RESPONSE_HEARTBEAT>& reply)
{
    if (!reply) return 0; // malformed packet
    m_SendHeartbeat = 0;
    Frame::post([action = Action(this, [this, reply] {
                     if (behaviorState() != BehaviorState::GameProcess) return;
                     const auto game = GameData::Inst();
                     if (game->_UserData) game->_UserData->nPoint[+ePOINT::PLAYTIME] = reply->nPlayTime;
                     game->_userPlayTime = reply->nPlayTime;
                     game->SetServerTime(reply->ServerTime);
                 })] { action(); });
    return reply->nReturnCode;
}

void SocketMng::GameProcess_Proc()
{
    if (Time::isSimulated() && Timer::Since(m_LastHeartbeat) >= SendTime) {
        m_LastHeartbeat = Timer::TickCount();
        SendHeartbeat(Socket);
    }
    const int64_t sent = m_SendHeartbeat;
    if (sent > 0 && Timer::Since(static_cast<uint32_t>(sent)) > TimeOutSeconds) {
        SetBehaviorState(BehaviorState::Error);
        m_SendHeartbeat = 0;
    }
}

void SocketMng::OnGameError()
{
    // Keep a logout that was requested in this frame.
    if (behaviorState() == BehaviorState::GameProcess) SetBehaviorState(BehaviorState::Error);
}

void SocketMng::GameProcess_Term()
{
    OnClose.remove({this, &SocketMng::OnGameError});
    OnError.remove({this, &SocketMng::OnGameError});
    m_Thread = {};
    m_SendHeartbeat = 0;
}
