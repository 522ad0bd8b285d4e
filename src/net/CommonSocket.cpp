/*
 * Carries packets between the game server and the main thread. Open() either gets a connection in
 * memory or starts to resolve the host name, and in the second case Update() connects once the
 * addresses are there. The transport's handlers parse incoming bytes and put packets and
 * connection events into one queue, which Update() works through in order. The connection can end
 * in several ways, and the shared flag ended_ makes sure that just one of them is reported.
 */
#include "net/CommonSocket.h"

#include "core/FileLogManager.h"
#include "core/StringMng.h"
#include "core/Timer.h"
#include "device/NativeManager.h"
#include "engine/Guard.h"
#include "net/MemoryTransport.h"
#include "packets/PacketDispatcher.h"

namespace
{
constexpr uint32_t escapedTicks = 33; // milliseconds per frame for dispatching packets

void logFrame(int type, std::span<const CommonSocket::Bytes> frame)
{
    if (!FileLogManager::IsNetworkLog) return;
    if (const auto log = FileLogManager::Get()) log->NetworkLog(type, frame);
}
} // namespace

CommonSocket::CommonSocket(std::string address, PacketDispatcher& packetManager, std::string tlsPin)
    : Url(std::move(address)), TlsPin(std::move(tlsPin)), PacketManager(packetManager),
      Protocol([this](Bytes payload) { ReceivePacket(payload); },
               [](std::span<const Bytes> frame) { logFrame(1, frame); })
{
}

CommonSocket::~CommonSocket() = default;

void CommonSocket::Open(Action open, Action close, Action error)
{
    // The callbacks are stored before connecting, because the transport's handlers read them from
    // these members.
    Openlinster = std::move(open);
    Closelinster = std::move(close);
    ErrorLinster = std::move(error);
    const bool started = Guard("connecting to the game server", [&] {
        Client = MemoryTransport::connect(Url, Handlers());
        if (Client) return;
        const Address address = Address::parse(Url);
        host_ = NativeManager::GetHostAddress(address.host, address.port);
    });
    if (!started && !ended_.exchange(true)) ErrorLinster();
}

/// Starts to connect to one of the addresses in `endPoints`. Throws if the list is empty.
void CommonSocket::Connect(const std::vector<HostEndPoint>& endPoints)
{
    const Address address = Address::parse(Url);
    if (endPoints.empty()) throw std::runtime_error("there is no host " + address.host);
    Client = Transport::connect(address, endPoints, Handlers(), TlsPin);
}

Transport::Handlers CommonSocket::Handlers()
{
    return {
        [this] {
            // An entry without a packet is an event: Update() then runs its callback.
            PacketList.push({0, nullptr, Openlinster});
        },
        [this](Bytes bytes) { Guard("reading from the game server", [&] { Protocol.Parse(bytes); }); },
        [this](const std::string& reason) {
            Log::information("The game server has closed the connection: " + reason);
            End(Closelinster);
        },
        [this](const std::string& reason) {
            Log::information("No connection to the game server at " + Url + ": " + reason);
            End(ErrorLinster);
        },
        [this](bool hasOtherKey) { (hasOtherKey ? hasOtherKey_ : hasFailedHandshake_) = true; },
    };
}

void CommonSocket::Close()
{
    // Without the future, a name resolution that is still pending can no longer lead to a
    // connection in Update().
    host_ = {};
    Client = nullptr;
    End(Closelinster);
}

/// Queues `listener`, which reports the end of the connection, unless the end has been reported before.
void CommonSocket::End(const Action& listener)
{
    // exchange() sets the flag and returns its old value in one step. If two threads get here at
    // the same time, only one of them queues its listener.
    if (!ended_.exchange(true)) PacketList.push({0, nullptr, listener});
}

bool CommonSocket::IsConnected() const { return Client && Client->readyState() == Transport::ReadyState::Open; }

bool CommonSocket::Send(Bytes payload)
{
    if (!IsConnected()) return false;
    std::vector<uint8_t> frame = ProtocolProcessor::Frame(payload);
    const Bytes bytes = frame;
    // Logged before sending, because `bytes` is a view of the frame, which is moved away below.
    logFrame(0, std::span(&bytes, 1));
    Client->Send(std::move(frame));
    return true;
}

void CommonSocket::ReceivePacket(Bytes payload)
{
    int32_t id;
    if (Held<void> packet = PacketManager.Parse(payload, id)) PacketList.push({id, std::move(packet), {}});
}

void CommonSocket::Update()
{
    // Polls without waiting, so that a slow name resolution does not hold up the frame. get()
    // leaves the future invalid, so this runs once per resolution. An error stored in the future
    // or an empty address list throws, and is reported as a failed connection.
    if (host_.valid() && host_.wait_for(std::chrono::seconds(0)) == std::future_status::ready &&
        !Guard("connecting to the game server", [&] { Connect(host_.get()); }))
        End(ErrorLinster);
    if (Client) Client->Update();

    const uint32_t start = Timer::TickCount();
    while (const auto packet = PacketList.take()) {
        // Each entry has its own Guard, so that a failing handler does not keep the entries after
        // it from being dispatched.
        Guard("a packet or event of the connection", [&] {
            if (packet->o)
                PacketManager.Parse(packet->id, packet->o);
            else
                packet->callback();
        });
        // Checked after the entry, so that at least one gets through per frame, even if its
        // handler takes longer than the limit.
        if (Timer::Since(start) >= escapedTicks) break;
    }
}

std::string CommonSocket::ToString() const
{
    return StringMng::Format("Receive Queue Size : {0}", static_cast<int64_t>(PacketList.size()));
}
