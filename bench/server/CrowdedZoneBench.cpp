// Load test: many players hunt, walk and chat in one zone, over sockets. Measures the latency of replies, and the service's CPU
// load and memory. An iteration lasts a second. `ninja -C build-play crowd` runs longer than the interval between saves.

#include "engine/App.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "server/accounts/Accounts.h"
#include "server/GameService.h"
#include "server/net/Sockets.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <csignal>
#include <fstream>
#include <future>
#include <malloc.h>
#include <netinet/in.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <random>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
constexpr int32_t village = 101;

// Seconds on the steady clock, which does not jump when the system time is set. Only differences
// between two values have a meaning.
double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

/// Service in a process of its own, so that its load is measured separately.
class Host
{
public:
    // Forks the service. The child stays in `serve` and never returns from here. The parent closes
    // its copy of the writing end, so that `next` meets the end of the pipe, instead of waiting
    // forever, when the child dies early.
    explicit Host(int players)
    {
        std::array<int, 2> ends{};
        if (pipe(ends.data()) != 0) throw std::runtime_error("no pipe");
        output_ = ends[1];
        process_ = fork();
        if (process_ == 0) serve(players);
        close(output_);
        input_ = ends[0];
    }
    Host(const Host&) = delete;
    // The child loops endlessly, so it has to be killed. Waiting for it leaves no zombie process,
    // and ensures that nothing writes to the folder any more when it is removed.
    ~Host()
    {
        close(input_);
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
        remove_all(folder_);
    }

    /// Reads the next value from the service: first the game port, then each player's login packet.
    template <class T> T next() const
    {
        // Values cross the pipe as raw bytes, so `T` must be trivially copyable and have the size
        // of what `tell` wrote. The calls must follow the order of writing in `serve`.
        T value;
        if (read(input_, &value, sizeof value) != sizeof value) throw std::runtime_error("the service does not start");
        return value;
    }
    double processorSeconds() const
    {
        // The clock counts all processor time of the child since its start, including the creation
        // of characters. Callers therefore subtract an earlier reading.
        clockid_t clock = 0;
        timespec time{};
        clock_getcpuclockid(process_, &clock);
        clock_gettime(clock, &time);
        return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
    }
    double megabytes() const
    {
        std::ifstream file("/proc/" + std::to_string(process_) + "/statm");
        // The kernel counts in pages: with pages of 4,096 bytes, 25,600 resident pages give 104.9
        // MB.
        double all = 0, resident = 0;
        file >> all >> resident;
        return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
    }

private:
    // Runs in the child only. It creates the characters, starts the service on their data, reports
    // the port and the logins, and then serves until the parent kills the process.
    [[noreturn]] void serve(int players) const
    {
        const auto tell = [this](const auto& value) {
            // `_exit` skips the exit handlers and static destructors that the child has inherited
            // from the benchmark.
            if (write(output_, &value, sizeof value) != sizeof value) _exit(1);
        };
        const auto nameOf = [](int number) { return "P" + std::to_string(number); };
        { // loaded characters take less memory than new ones
            server::GameService creator({.data = folder_});
            // Classes go round from 1 to 6: player 0 gets 1, player 5 gets 6, and player 6 gets 1
            // again.
            for (int i = 0; i < players; ++i)
                creator.addPlayer(creator.accounts->of(AuthType::Device, nameOf(i)), nameOf(i),
                                  static_cast<eCLASS>(1 + i % 6));
        }
        // `creator` has been destroyed by now, so the two services never have the folder open at
        // the same time.
        server::GameService service({.data = folder_, .usesNavmesh = true});
        server::Sockets sockets(service, "127.0.0.1", 0, 0);
        // Sent once the sockets exist, and before the logins, because the parent reads the port
        // first. It reads an `int`, so the option must keep that size.
        tell(service.options.gamePort);
        for (int i = 0; i < players; ++i) {
            const server::Player& player = *service.player(nameOf(i));
            tell(_PACKET_REQUEST_LOGIN{.dwPlayerID = player.record.dwPlayerID,
                                       .szOTP = service.accounts->newLoginToken(player.account)});
        }
        while (true) {
            sockets.run(0.05);
            service.update();
        }
    }

    // Evaluated in the parent before the fork, so both processes hold the same path: the child
    // fills the folder, and the parent removes it.
    const std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / ("CrowdedZoneBench" + std::to_string(getpid()));
    int output_ = 0, input_ = 0;
    pid_t process_ = 0;
};

class Visitor
{
public:
    /// Connects and sends `login`. `channel` 0 lets the service choose the channel.
    Visitor(int port, const _PACKET_REQUEST_LOGIN& login, int32_t channel) : channel_(channel)
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0)
            throw std::runtime_error("no connection to the service");
        SSL_set_fd(tls_, line);
        // Takes as much from the socket as fits, instead of one record at a time, which saves
        // system calls. Several records can then wait inside the TLS object, and `receive` has to
        // drain them.
        SSL_set_read_ahead(tls_, 1);
        // The socket blocks, so the handshake is complete when the constructor sends the login.
        if (SSL_connect(tls_) != 1) throw std::runtime_error("the service speaks no TLS");
        send(login);
    }
    Visitor(const Visitor&) = delete;
    ~Visitor()
    {
        // `SSL_set_fd` leaves the descriptor to its owner: `SSL_free` does not close it, so it is
        // closed separately, after its last user is gone.
        SSL_free(tls_);
        close(line);
    }

    // Call it when poll() has reported the line, since the read blocks otherwise. `reader_` passes
    // the payloads on to `received`.
    void receive()
    {
        // Visitors of one thread share the buffer, and each thread of `play` has its own.
        static thread_local std::array<uint8_t, 1 << 16> bytes;
        do { // poll() does not report data that TLS has already buffered
            size_t count = 0;
            if (SSL_read_ex(tls_, bytes.data(), bytes.size(), &count) != 1)
                throw std::runtime_error("the service has hung up");
            reader_.Parse(std::span(bytes).first(count));
        } while (SSL_has_pending(tls_));
    }

    /// Continues the player's actions, such as walking and chatting. Does nothing until the player has joined the zone.
    void act()
    {
        // `acted_` advances even before the player is in the zone. Otherwise the first walk would
        // count all the time since the clock's zero as one huge step.
        const double time = now(), since = time - std::exchange(acted_, time);
        if (!isInZone) return;
        if (time >= nextHeartbeat_) {
            nextHeartbeat_ = time + 5;
            ask(_PACKET_REQUEST_HEARTBEAT());
        }
        if (time >= nextWord_) {
            nextWord_ = time + random(10, 30);
            send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "Hello!"});
        }
        // Asks about one creature at a time, the lowest id first, with at least 0.1 s in between.
        // A crowd that appears at once thus causes a series of requests and not a burst.
        if (!strangers_.empty() && time >= nextQuestion_) {
            nextQuestion_ = time + 0.1;
            const auto [stranger, isPlayer] = *strangers_.begin();
            strangers_.erase(strangers_.begin());
            isPlayer ? ask(_PACKET_REQUEST_PC_INFO{.nSequenceID = stranger})
                     : ask(_PACKET_REQUEST_NPC_INFO{.nSequenceID = stranger});
        }
        walk(since);
    }

    // Declared before `random_`, which takes its seed from it. Members are initialized in the
    // order of declaration.
    const int line = socket(AF_INET, SOCK_STREAM, 0);
    bool isInZone = false;
    std::vector<double> delays; // of all replies, in milliseconds

private:
    float random(float from, float to) { return std::uniform_real_distribution<float>(from, to)(random_); }

    template <class Packet> void send(const Packet& packet) const
    {
        const auto frame = ProtocolProcessor::Frame(packet);
        size_t count = 0;
        if (SSL_write_ex(tls_, frame.data(), frame.size(), &count) != 1)
            throw std::runtime_error("the service has hung up");
    }
    template <class Request> void ask(const Request& request)
    {
        // A reply's id is that of its request plus one, which is how `received` finds the time of
        // asking. The time is taken before sending, so the delay includes the writing.
        asked_.emplace(request.nID + 1, now());
        send(request);
    }

    /// Moves on towards a monster, or towards a random point. Attacks the monster when it is near. `since`: seconds since the
    /// last call.
    void walk(double since)
    {
        // When the prey has died or none was chosen, the search fails, and the player heads for
        // `goal_` instead.
        const auto found = monsters_.find(prey_);
        const _VECTOR3 goal = found == monsters_.end() ? goal_ : found->second;
        // Players run 5 units a second, so a call after 30 ms gives a step of 0.15.
        const float far = std::hypot(goal.x - place_.x, goal.z - place_.z), step = 5 * static_cast<float>(since);
        if (far > 2) {
            // The factor is capped at 1, so a long step ends at the goal and not beyond it. With a
            // distance of 10 and a step of 0.15, both coordinates cover 1.5% of the way.
            place_.x += (goal.x - place_.x) * std::min(1.0f, step / far);
            place_.z += (goal.z - place_.z) * std::min(1.0f, step / far);
            // Tests the distance before this step. With steps of 0.15, seven of them add up to
            // 1.05, and the eighth sends the move; `tellMove` then starts again at 0.
            if (std::exchange(unsaid_, unsaid_ + step) >= 1) tellMove(eMOVETYPE::MOVETYPE_RUN);
        } else if (found == monsters_.end()) {
            tellMove(eMOVETYPE::MOVETYPE_STOP);
            goal_ = {random(60, 150), place_.y, random(80, 150)};
            // With four monsters, 0.6 gives 2.4, so index 2. The result equals the size if there
            // are no monsters or if the random number rounds up to 1. Both cases leave no prey,
            // and `std::next` never passes the last element.
            const auto any = static_cast<ptrdiff_t>(random(0, 1) * static_cast<float>(monsters_.size()));
            prey_ = any == std::ssize(monsters_) ? 0 : std::next(monsters_.begin(), any)->first;
        } else if (now() >= nextBlow_) {
            // Leaves at least 0.7 s between blows. The hit repeats the key of its attack, so the
            // key is raised once for the pair.
            nextBlow_ = now() + 0.7;
            send(_PACKET_REQUEST_PLAYER_ATTACK{.nAttackKey = ++attack_, .nTargetID = prey_, .nHitCount = 1});
            send(_PACKET_REQUEST_PLAYER_HIT{.nAttackKey = attack_});
        }
    }
    // Reports the current place as both start and end of the move, and restarts the count of
    // unreported distance.
    void tellMove(eMOVETYPE type)
    {
        unsaid_ = 0;
        send(
            _PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = village, .eMoveType = type, .vFrom = place_, .vTo = place_}});
    }

    // Decodes from the start of the payload, so the id that `received` has looked at is read
    // again.
    template <class Packet> static Packet as(ProtocolProcessor::Bytes payload)
    {
        Packet packet;
        BinaryConverter::Read(payload, 0, packet);
        return packet;
    }
    void received(ProtocolProcessor::Bytes payload)
    {
        int32_t id = 0;
        // Copied because the payload need not be aligned for an integer.
        std::memcpy(&id, payload.data(), sizeof id);
        // Broadcasts have no entry in `asked_`, so they do not count as replies.
        if (const auto asked = asked_.find(id); asked != asked_.end()) {
            delays.push_back(1000 * (now() - asked->second));
            asked_.erase(asked);
        }
        // The first three cases form a chain: the login's reply leads to the request for the own
        // character, its reply to the request to join, and that reply sets `isInZone`, which lets
        // `act` begin.
        switch (id) {
        case _PACKET_RESPONSE_LOGIN_ID:
            sequence_ = as<_PACKET_RESPONSE_LOGIN>(payload).nSequenceID;
            if (channel_ > 0) send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = channel_});
            return send(_PACKET_REQUEST_MYPC_INFO());
        case _PACKET_RESPONSE_MYPC_INFO_ID:
            // With equal place and goal, the first walk finds itself at its goal and picks a new
            // target at once.
            place_ = goal_ = as<_PACKET_RESPONSE_MYPC_INFO>(payload).CreaturePC.Move.vFrom;
            return send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = village});
        case _PACKET_RESPONSE_JOIN_ZONE_ID: isInZone = true; return;
        case _PACKET_BROADCAST_CREATURE_ADD_ID: {
            const auto added = as<_PACKET_BROADCAST_CREATURE_ADD>(payload);
            // A creature that is announced again before its turn keeps a single entry, so it is
            // asked about once.
            strangers_[added.nSequenceID] = added.eCreatureType == Vantor::Enum::eCREATURETYPE::CREATURE_PC;
            return;
        }
        case _PACKET_RESPONSE_NPC_INFO_ID: {
            constexpr int32_t firstMonster = 3000;
            const auto npc = as<_PACKET_RESPONSE_NPC_INFO>(payload).CreatureNPC;
            // Creatures with lower table ids are not stored, so `walk` never picks them as prey.
            if (npc.nTableID >= firstMonster) monsters_[npc.nSequenceID] = npc.Move.vFrom;
            return;
        }
        case _PACKET_BROADCAST_CREATURE_MOVE_ID: {
            const auto moved = as<_PACKET_BROADCAST_CREATURE_MOVE>(payload);
            // Takes the end of the move, so hunters run to where the monster is going. Creatures
            // that are not stored as monsters are ignored.
            if (const auto it = monsters_.find(moved.nSequenceID); it != monsters_.end()) it->second = moved.Move.vTo;
            return;
        }
        case _PACKET_BROADCAST_CREATURE_DIE_ID: {
            const int32_t dead = as<_PACKET_BROADCAST_CREATURE_DIE>(payload).nDeadID;
            monsters_.erase(dead);
            // `sequence_` is the own id from the login's reply, so this is the player's own death.
            if (dead == sequence_) send(_PACKET_REQUEST_PLAYER_RESPAWN());
            return;
        }
        case _PACKET_RESPONSE_PLAYER_RESPAWN_ID:
            place_ = goal_ = as<_PACKET_RESPONSE_PLAYER_RESPAWN>(payload).Pos.vPos;
            return;
        default: return;
        }
    }

    inline static SSL_CTX* const context_ = SSL_CTX_new(TLS_client_method());
    SSL* const tls_ = SSL_new(context_);
    const int32_t channel_;
    // Lines that are open at the same time have different numbers, so each visitor gets its own
    // random sequence. The timers below draw from it in their initializers, so it must be declared
    // before them.
    std::minstd_rand random_{static_cast<unsigned>(line)};
    ProtocolProcessor reader_{[this](ProtocolProcessor::Bytes payload) { received(payload); }};
    std::multimap<int32_t, double> asked_; // time of the request, by the reply's id
    std::map<int32_t, bool> strangers_;    // unknown creatures to request, and whether they are players
    std::map<int32_t, _VECTOR3> monsters_;
    int32_t sequence_ = 0, prey_ = 0, attack_ = 0;
    _VECTOR3 place_, goal_;
    float unsaid_ = 0; // distance since the last sent move
    // The random first times spread heartbeats and chat, so that the visitors do not send them in
    // step.
    double acted_ = 0, nextBlow_ = 0, nextQuestion_ = 0, nextHeartbeat_ = now() + random(0, 5),
           nextWord_ = now() + random(0, 20);
};

using Visitors = std::vector<std::unique_ptr<Visitor>>;

void playSome(std::span<const Visitors::value_type> players, double seconds)
{
    std::vector<pollfd> lines;
    for (const auto& player : players) lines.push_back({.fd = player->line, .events = POLLIN});
    double nextAct = 0;
    for (const double end = now() + seconds; now() < end;) {
        // Waits at most 2 ms, so that the actions below stay on time when nothing arrives. `lines`
        // and `players` share their indexes.
        poll(lines.data(), lines.size(), 2);
        for (size_t i = 0; i < lines.size(); ++i)
            if (lines[i].revents) players[i]->receive();
        if (now() < nextAct) continue;
        nextAct = now() + 0.03;
        for (const auto& player : players) player->act();
    }
}

/// Simulates `players` for `seconds`, with up to 250 of them per thread, so that the simulation keeps up with the service.
void play(const Visitors& players, double seconds)
{
    constexpr size_t most = 250;
    std::vector<std::future<void>> threads;
    // 600 players become spans of 250, 250 and 100. Each visitor belongs to one span, so its state
    // needs no lock.
    for (auto rest = std::span(players); !rest.empty(); rest = rest.subspan(std::min(most, rest.size())))
        threads.push_back(std::async(std::launch::async, playSome, rest.first(std::min(most, rest.size())), seconds));
    // `get` waits for the thread, and throws here what a visitor threw there, such as a lost
    // connection.
    for (auto& thread : threads) thread.get();
}

void crowdedZone(benchmark::State& state)
{
    constexpr int64_t room = 200; // players per channel
    const rlimit descriptors{4096, 4096};
    // Each visitor takes a descriptor here and a connection in the service. The limit is set
    // before the fork, so the child inherits it.
    setrlimit(RLIMIT_NOFILE, &descriptors);
    mallopt(M_MMAP_THRESHOLD, 128 << 10); // or the next service process would inherit the clients' freed buffers
    // Declared before `players`, so the visitors disconnect before the service is killed.
    Host host(static_cast<int>(state.range(0)));
    const auto port = host.next<int>();
    std::vector<_PACKET_REQUEST_LOGIN> logins(static_cast<size_t>(state.range(0)));
    for (auto& login : logins)
        login = host.next<_PACKET_REQUEST_LOGIN>(); // the service starts to serve after the last one
    Visitors players;
    for (const auto& login : logins) {
        // Up to 200 players all ask for channel 1, to share one crowd. More would not fit, so the
        // service distributes them.
        players.push_back(std::make_unique<Visitor>(port, login, state.range(0) > room ? 0 : 1));
        // Lets the earlier visitors read and answer while the others are still connecting.
        play(players, 0.01);
    }
    while (!std::ranges::all_of(players, &Visitor::isInZone)) play(players, 0.1);

    // Drops the delays from the time of joining, so that only the measured seconds count.
    for (const auto& player : players) player->delays.clear();
    const double begin = now(), used = host.processorSeconds();
    for (auto _ : state) play(players, 1);
    // 3 s of processor time in 10 s of real time give 0.3.
    state.counters["cores"] = (host.processorSeconds() - used) / (now() - begin);
    state.counters["MB"] = host.megabytes();
    std::vector<double> delays;
    for (const auto& player : players) delays.insert(delays.end(), player->delays.begin(), player->delays.end());
    std::ranges::sort(delays);
    // Of 200 sorted delays, these are the ones at index 100 and 198. `at` throws if there were no
    // replies at all.
    state.counters["ms_half"] = delays.at(delays.size() / 2);
    state.counters["ms_99%"] = delays.at(delays.size() * 99 / 100);
}
// The load lies in other threads and another process, so the processor time of this thread would
// say little; real time decides the number of iterations.
BENCHMARK(crowdedZone)->ArgName("players")->Arg(50)->Arg(200)->Arg(1000)->UseRealTime()->Unit(benchmark::kSecond);
} // namespace
