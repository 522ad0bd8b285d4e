#pragma once

// Game service: patch host, web APIs and game server in one, for friends and for testing the client. Uses the client's protocol
// classes and game tables. The request handlers are beside the classes that they use, in files named …Answers.cpp.

#include "engine/DateTime.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "server/net/Connection.h"
#include "server/player/Character.h"
#include "server/player/Player.h"
#include "server/world/SlewingClock.h"
#include "tables/TableManager.h"

#include <chrono>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

struct PacketType;
struct _PACKET_REQUEST_LOGIN;
struct _PACKET_RESPONSE_LOGIN;

namespace server
{
struct AccessControl;
class Accounts;
struct NamedSignIns;
class Parties;
enum class RequestAccess;
class RequestInterceptor;
class SavedData;
class Snapshot;
class StoredCharacters;
class Terrain;
class Zone;
struct SharedState;

/// The game service. GamePort.cpp defines the functions for the game port, Web.cpp those for web requests, and
/// RestoredPlayer.cpp those for restoring characters from a backup.
class GameService
{
public:
    struct Options
    {
        std::filesystem::path data; // saved data: accounts, characters
        /// Folder of downloads for clients: asset catalogue, bundles, game tables. Default: the folder "patch" in `data`, which
        /// gets only the tables unless `packsContent` is set.
        std::filesystem::path patch;
        int port = 8080, gamePort = 15000; // ports that clients connect to
        std::string tlsPin;                // TlsContext::pin, set by Sockets; empty: no encryption on either port
        /// Packs all content into `patch` at the start. Takes a moment, unless nothing has changed since the last packing.
        bool packsContent = false;
        /// Whether creatures find their way around obstacles, once the zone's navmesh is built.
        bool usesNavmesh = false;
        std::string name = "Willow Lake"; // name in the server list
        std::string questions, community; // URLs of web pages for players; may be empty
        bool sellsForMoney = false;       // offers goods for real money; the desktop store gives them away
        /// Players who can use developer commands, and change to any field zone without a gate or a travel scroll. ForHost:
        /// those whose connection comes from the service's computer.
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
    /// Closes and removes a connection, and logs its player out.
    void disconnect(const ConnectionPtr& connection);
    /// Closes all connections.
    void dropConnections();
    RequestInterceptor* interceptor = nullptr; // none in the live service
    /// Runs timers, zones and saving. Call continuously.
    void update();

    // ---- The world
    Options options;
    TableManager tables;
    /// Returns the date and time in the game, which clients also use. See SlewingClock.
    DateTime now() const;
    void setNow(DateTime now);
    /// Returns the clock without the offset of setNow(), for irreversible actions such as deletion.
    DateTime unshiftedNow() const { return clock_.now(); }
    const double start = Time::real(); // when the service started

    Player& addPlayer(int32_t account, const std::string& nickname, eCLASS wclass = eCLASS::CLASS_1,
                      eFACTION faction = eFACTION::FACTION_ORDER, eGENDER gender = eGENDER::GENDER_MALE);
    /// Deletes a character, even while it is online, or if it is damaged. Its id is never reused.
    void removePlayer(uint32_t id);
    /// Restores a deleted character with a new id, but without its friends, guild and other relations. `folder`: backup of the
    /// service's data, migrated to this version. Throws std::runtime_error on failure.
    Player& restorePlayer(const std::string& nickname, const std::filesystem::path& folder);
    /// Returns a character by id or name, or null. Loads the character if needed, which throws Refusal if it is damaged or the
    /// disk does not answer: call before the first change of a request. The character stays loaded for at least ten minutes.
    Player* player(uint32_t id);
    Player* player(std::string_view nickname);
    std::vector<Player*> players(int32_t account);
    /// Returns a character if it is loaded, as while it is online, or null.
    Player* loaded(uint32_t id) const;
    std::vector<Player*> loaded() const;
    /// Returns the online players, sorted by id. Loops that log players in or out need a copy.
    const std::vector<Player*>& online() const { return online_; }
    /// Returns the directory entry of a character by id or name, or null. Use it in place of player() for lists and frequent
    /// tasks, since it never loads a character.
    const Character* character(uint32_t id) const;
    const Character* character(std::string_view nickname) const;
    std::vector<const Character*> characters(int32_t account) const;
    /// Returns the characters with a name that looks like `nickname`: see areConfusable().
    std::vector<const Character*> charactersLike(std::string_view nickname) const;
    std::vector<const Character*> everybody() const;
    /// Replaces a character's former name by the new one in the block lists of all players. `after`: another character of the
    /// account if this one is deleted, or empty without any.
    void renameBlocked(const std::string& before, const std::string& after);
    /// Recalculates the abilities of the account's characters, which depend on their total level. Those that are not loaded
    /// follow in the background.
    void updateAccount(int32_t account);
    /// Returns the zone, and creates it if needed. `channel`: number of the channel or of the dungeon instance.
    Zone& zone(int32_t id, int32_t channel = 1);
    int32_t newDungeon() { return ++lastDungeon_; }
    const std::unique_ptr<Parties> parties;
    const std::unique_ptr<SharedState> sharedState; // friends, enemies and the like
    const std::unique_ptr<NamedSignIns> named;
    const std::unique_ptr<AccessControl> accessControl;
    const std::unique_ptr<Accounts> accounts;
    const std::unique_ptr<Terrain> terrain;
    /// Returns a new id for a player or creature in the world.
    int32_t nextSequence();
    /// Disconnects the account's players, and removes them from their parties and arena teams. Clients reconnect automatically,
    /// so revoke the account's access first.
    void hangUp(int32_t account);

    static constexpr int32_t serverId = 1;             // the only one in the server list
    static constexpr int32_t placesForCharacters = 20; // per account
    /// Returns the load of a channel in percent, at most 99. `channel`: 0 for the load of the whole service.
    int32_t fullness(int32_t channel = 0) const;

    /// Saves all changes. Throws on failure, or if the disk does not answer within a second. `waitForDisk`: slower, but safe
    /// against a power cut.
    void save(bool waitForDisk = false);
    /// Saves all data before the service ends. Recalculates the digests of all characters, so that no change is missed. Throws
    /// on failure, or if a write takes longer than `timeout`.
    void saveAtEnd(std::chrono::seconds timeout = std::chrono::hours(10'000));
    /// Whether saving has failed, so that recent changes may not be saved yet.
    bool hasFailedToSave() const;

    /// Returns true with a probability of `chance` in 10,000, or `forcedRoll` if set.
    bool roll(int32_t chance) const;
    std::optional<bool> forcedRoll; // result of all random decisions

private:
    void answerPacket(Connection& connection, std::span<const uint8_t> payload);
    std::vector<uint8_t> makeReply(Connection& connection, const PacketType& type, const void* request);
    void login(Connection& connection, const _PACKET_REQUEST_LOGIN& request, _PACKET_RESPONSE_LOGIN& reply);
    void leave(Connection& connection);
    void hangUp(Connection& connection);
    WebReply answerAction(const std::string& action, WebRequest call);
    WebReply runAction(const std::string& action, const WebRequest& call, const Json& request,
                       const std::string& client);
    void checkAccess(RequestAccess access, const WebRequest& call, const Json& request) const;
    WebReply serveFile(const std::filesystem::path& path) const;
    std::string startupDirectory(const std::string& host) const;
    void endDungeons();
    void tellIfNothingIsSaved();
    void load(const Json& saved);
    void resumeClock(const Json& saved);
    Snapshot snapshot() const;
    void openTables(bool make);

    const std::unique_ptr<SavedData> saved_;
    std::string edition_; // SHA-256 of the game tables
    const std::unique_ptr<StoredCharacters> characters_;
    std::vector<Player*> online_;
    std::set<uint32_t> leftInDungeon_; // offline players in a dungeon or another instance
    uint32_t lastPlayer_ = 1000;       // id of the newest character
    std::map<std::pair<int32_t, int32_t>, std::unique_ptr<Zone>> zones_; // by id and channel
    static constexpr int32_t channels = 1000;                            // greater numbers are dungeon instances
    int32_t lastDungeon_ = channels;
    std::vector<ConnectionPtr> connections_;
    int32_t sequence_ = 0;
    SlewingClock clock_;
    TimeSpan clockGap_;                  // offset from setNow(), not saved
    double nextSave_ = 0, lastSave_ = 0; // in Time::real(), as is nextWarning_
    double nextWarning_ = 0;
    DateTime toldOfBosses_; // end of the period whose field bosses have been announced
};
} // namespace server
