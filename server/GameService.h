#pragma once

// A small game service, to play and test the client against: the patch host, the web APIs and the game server in one.
// It speaks the client's own protocol classes, and reads the same game tables. Answers to requests are in answers/.

#include "engine/DateTime.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "net/AuthType.h"
#include "server/Connection.h"
#include "server/Parties.h"
#include "server/Player.h"
#include "server/ScriptedReply.h"
#include "server/SlewingClock.h"
#include "tables/TableManager.h"

#include <filesystem>
#include <map>
#include <optional>

struct PacketType;
struct _PACKET_REQUEST_LOGIN;
struct _PACKET_RESPONSE_LOGIN;

namespace server
{
struct AccessControl;
struct NamedSignIns;
enum class RequestAccess;
class SavedData;
class Snapshot;
class Zone;
struct SharedState;

class GameService
{
public:
    struct Options
    {
        std::filesystem::path data; // its own files, such as the accounts and characters
        /// What clients download: asset catalogue, bundles, game tables. Empty: the tables alone, unless packsContent.
        std::filesystem::path patch;
        int port = 8080, gamePort = 15000; // under which clients reach it
        std::string tlsPin;                // TlsContext::pin, set by Sockets; empty: both ports are plain
        /// All of the content is packed there first. It takes a moment, unless it has been before.
        bool packsContent = false;
        /// Creatures walk round what stands in their way. It takes a moment until a zone knows how.
        bool usesNavmesh = false;
        std::string name = "Willow Lake"; // of the server, for those who choose one
        std::string questions, community; // web pages for the players, if there are any
        bool sellsForMoney = false;       // which the store of a desktop does not take
        /// Who can use the commands for developers, and go to any zone. The host plays on the computer of the service.
        enum class Commands { ForNobody, ForHost, ForAll } commands = Commands::ForHost;
    };

    explicit GameService(Options options);
    GameService(const GameService&) = delete;
    ~GameService();

    // ---- Clients
    WebReply answer(const WebRequest& request);
    using ConnectionPtr = std::shared_ptr<Connection>;
    ConnectionPtr connect(std::unique_ptr<ServerTransport> transport);
    void receive(const ConnectionPtr& connection, std::span<const uint8_t> bytes);
    /// Either side has hung up.
    void disconnect(const ConnectionPtr& connection);
    /// What happens by itself; to be called all the time.
    void update();

    // ---- The world
    Options options;
    TableManager tables;
    /// The clock for all durations and times of day, also for those of the protocol. See SlewingClock.
    DateTime now() const;
    void setNow(DateTime now);
    /// The clock without what setNow() has added, for actions that cannot be undone, such as deleting.
    DateTime unshiftedNow() const { return clock_.now(); }
    const double start = Time::real(); // of the service

    Player& addPlayer(int32_t account, const std::string& nickname, eCLASS wclass = eCLASS::CLASS_1,
                      eFACTION faction = eFACTION::FACTION_ORDER, eGENDER gender = eGENDER::GENDER_MALE);
    /// For good, also while it plays. All who keep something by its number are told here, and nobody gets that number again.
    void removePlayer(uint32_t id);
    /// One that is gone, as it was in the folder of another service, which this version has opened and saved. It has a new
    /// number: nothing ties it to others. Throws std::runtime_error when it cannot be.
    Player& restorePlayer(const std::string& nickname, const std::filesystem::path& folder);
    /// Null when there is none.
    Player* player(uint32_t id) const;
    Player* player(std::string_view nickname) const;
    std::vector<Player*> players(int32_t account) const;
    /// By their ids.
    std::vector<Player*> playing() const { return playing_; }
    /// The same without a copy, for loops that sign no player in or out.
    const std::vector<Player*>& online() const { return playing_; }
    std::vector<Player*> everybody() const;
    /// Who is in another channel does not see what happens in the first. Dungeons that belong to somebody have a number
    /// instead.
    Zone& zone(int32_t id, int32_t channel = 1);
    int32_t newDungeon() { return ++lastDungeon_; }
    Parties parties{*this};
    const std::unique_ptr<SharedState> sharedState; // friends, enemies and the like
    const std::unique_ptr<NamedSignIns> named;
    const std::unique_ptr<AccessControl> accessControl;
    /// The number of somebody in the world.
    int32_t nextSequence();
    /// The place with the height of the zone's ground.
    _VECTOR3 onGround(int32_t zone, float x, float z);
    /// Where one appears in this zone. Throws when there is no such zone.
    _VECTOR3 entryOf(int32_t zone);
    /// On foot, from where one appears.
    bool isReachable(int32_t zone, const _VECTOR3& place);
    /// Where one comes to who goes straight on from one place to the other: no farther than to the next wall or river.
    _VECTOR3 slideAlongNavmesh(int32_t zone, const _VECTOR3& from, const _VECTOR3& to);
    /// The corners of the way from one place to another, which is the last of them.
    std::vector<_VECTOR3> findPath(int32_t zone, const _VECTOR3& from, const _VECTOR3& to);

    /// The account of a sign-in. A new one gets a new account.
    int32_t accountOf(AuthType authType, const std::string& name);
    /// The same, but 0 for a new one.
    int32_t knownAccountOf(AuthType authType, const std::string& name) const;
    /// The latest of this kind that leads there; empty without one.
    std::string lastSignInOf(int32_t account, AuthType authType) const;
    /// For earlier versions: their clients had one number for all hosts. Who has signed in here with that keeps his account:
    /// this is one more sign-in of it, unless he has made a character with another. `reachedAt`: see WebRequest.
    void recognize(AuthType authType, const std::string& name, const std::string& reachedAt);
    /// Nobody gets in so any more, and whoever has is signed out.
    void endSignIn(AuthType authType, const std::string& name);
    /// One more way into the account. False when that sign-in leads to other characters, which somebody has made or played.
    bool link(int32_t account, AuthType authType, const std::string& name);
    bool hasAccount(int32_t account) const { return account > 0 && account <= accounts_; }
    /// To enter the game with: one-time, never logged or stored. Each login brings the next one.
    std::string newLoginToken(int32_t account);
    /// The cookie by which web requests show whose they are: the same for all devices of an account, until an hour after the
    /// last of them was here.
    const std::string& sessionOf(int32_t account);
    /// The account of whoever asks, or 0 when he has not signed in.
    int32_t authenticatedAccount(const WebRequest& call) const;
    /// Whoever plays with it does not any more. His client signs in again, and reads it when that is refused.
    void hangUp(int32_t account);

    static constexpr int32_t serverId = 1;             // in the list that players choose from: the only one
    static constexpr int32_t placesForCharacters = 20; // of each account
    /// Of the room that there is for players, in percent; of one channel, or of all (0).
    int32_t fullness(int32_t channel = 0) const;

    /// All that has changed, or nothing of it: then it throws. To wait for the disk takes longer, but no power cut undoes it.
    void save(bool waitForDisk = false);
    /// The last time, as when the disk is full.
    bool hasFailedToSave() const;

    /// By chance, of ten thousand, unless a test has decided it.
    bool roll(int32_t chance) const;

    // ---- For tests
    std::optional<bool> forcedRoll; // whether all that is left to chance succeeds
    /// For the next request of this class, or action of the web APIs.
    template <WithFields Request> void script(ScriptedReply script) { script_[std::to_string(Request().nID)] = script; }
    void script(const std::string& action, ScriptedReply script) { script_[action] = std::move(script); }
    /// To everyone who is playing.
    template <WithFields Packet> void push(const Packet& packet) { sendToAll(ProtocolProcessor::Frame(packet)); }
    /// The last request of this class, or null.
    template <WithFields Request> Held<Request> last() const
    {
        const auto found = received_.find(Request().nID);
        if (found == received_.end()) return nullptr;
        auto request = std::make_shared<Request>();
        BinaryConverter::Read(found->second.payload, 0, *request);
        return request;
    }
    template <WithFields Request> int count() const
    {
        const auto found = received_.find(Request().nID);
        return found == received_.end() ? 0 : found->second.count;
    }
    /// The body of the last request for a web action; null when there was none.
    Json last(const std::string& action) const;
    void dropConnections();

private:
    /// One way to sign in, and where it leads.
    struct SignIn
    {
        AuthType type{};
        std::string name;
        int32_t account = 0;

        FIELDS(type, name, account)
    };
    /// What the clients of an account have to show.
    struct SignedIn
    {
        std::string session;
        std::array<std::string, 2> loginTokens; // the passwords of the last two sign-ins
        /// Of who has entered last. The second one is over once he has read the reply with the first one.
        std::array<std::string, 2> resumeTokens;
        double lastHere = 0; // by Time::real()
    };
    struct Received
    {
        std::vector<uint8_t> payload;
        int count = 0;
    };

    void answerPacket(Connection& connection, std::span<const uint8_t> payload);
    std::vector<uint8_t> makeReply(Connection& connection, const PacketType& type, const void* request);
    void login(Connection& connection, const _PACKET_REQUEST_LOGIN& request, _PACKET_RESPONSE_LOGIN& reply);
    void leave(Connection& connection);
    void hangUp(Connection& connection);
    SignedIn& signedIn(int32_t account);
    void signOut(int32_t account);
    void expireSessions();
    WebReply answerAction(const std::string& action, WebRequest call);
    void checkAccess(RequestAccess access, const WebRequest& call, const Json& request) const;
    WebReply serveFile(const std::filesystem::path& path) const;
    std::string startupDirectory(const std::string& host) const;
    std::optional<ScriptedReply> takeScript(const std::string& request);
    void sendToAll(const std::vector<uint8_t>& frame);
    void endDungeons();
    void tellIfNothingIsSaved();
    void load(const Json& saved);
    void resumeClock(const Json& saved);
    std::unique_ptr<Player> read(const Json& entry);
    Snapshot snapshot() const;
    void openTables(bool make);

    const std::unique_ptr<SavedData> saved_;
    std::vector<SignIn> signIns_;
    int32_t accounts_ = 0;                 // how many there are; their ids count from 1
    std::map<int32_t, SignedIn> signedIn_; // by account
    std::map<uint32_t, std::unique_ptr<Player>> players_;
    std::vector<Player*> playing_;
    uint32_t lastPlayer_ = 1000;                                         // the newest one's number
    std::map<std::pair<int32_t, int32_t>, std::unique_ptr<Zone>> zones_; // by id and channel
    static constexpr int32_t channels = 1000;                            // greater numbers are dungeons'
    int32_t lastDungeon_ = channels;
    struct Grounds;
    const std::unique_ptr<Grounds> grounds_;
    std::vector<ConnectionPtr> connections_;
    int32_t sequence_ = 0;
    SlewingClock clock_;
    TimeSpan clockGap_;   // by setNow(), and not saved
    double nextSave_ = 0; // by Time::real(), like the next one
    double nextWarning_ = 0;
    DateTime toldOfBosses_; // until when everybody has heard of those who come

    std::map<std::string, ScriptedReply> script_;
    std::map<int32_t, Received> received_;
    std::map<std::string, Json> actions_;
};
} // namespace server
