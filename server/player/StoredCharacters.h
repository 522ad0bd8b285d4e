#pragma once

#include "engine/Json.h"
#include "server/player/CharacterDirectory.h"

#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <vector>

namespace server
{
class EarlierTables;
class GameService;
class SavedData;
class Snapshot;

/// Characters of the service. Keeps a directory of all in memory, loads those that are needed, and adapts them to changed game
/// tables and data formats.
class StoredCharacters
{
public:
    StoredCharacters(GameService& service, SavedData& saved);
    ~StoredCharacters();

    CharacterDirectory directory;
    Edition present; // to which characters are adapted when they are loaded

    /// Reads the directory. `saved`: the other saved data.
    void open(const Json& saved);
    /// Loads all characters in `saved`, if an earlier version has saved a single document. Call when the other data is loaded.
    void start(const Json& saved);

    /// Returns a character, or null. Loads it if needed, and throws Refusal if that fails.
    Player* player(uint32_t id);
    /// Returns a character if it is loaded, or null.
    Player* loaded(uint32_t id) const;
    const std::map<uint32_t, std::unique_ptr<Player>>& loaded() const { return players_; }

    /// Creates a character from its saved data.
    std::unique_ptr<Player> read(const Json& saved) const;
    /// Adds a new character.
    Player& add(std::unique_ptr<Player> player);
    void remove(uint32_t id);
    /// Replaces a name in the block lists of all characters. Those that are not loaded follow in update().
    void renameBlocked(const std::string& before, const std::string& after);
    /// Recalculates the abilities of an account's characters. Those that are not loaded follow in update().
    void updateAccount(int32_t account);

    /// Updates characters that are not online: adapts outdated ones, ends expired effects, and deletes those whose deletion is
    /// due. Call continuously. `isNewRound`: searches all characters again for what has expired.
    void update(bool isNewRound);
    /// Whether a save is due early: many loaded characters are not in use, and stay loaded until they are saved.
    bool needsSave() const;
    /// Releases characters that are saved and have not been used for ten minutes. If there are many, releases them after a few
    /// seconds, or a minute after their session. Does nothing while a write is running.
    void releaseUnused();
    void save(Snapshot& snapshot);

private:
    static constexpr int32_t mostUnsaved = 20;
    static constexpr size_t mostChanged = 500;

    bool isCrowded() const;
    bool awaitsSave() const;

    Player& add(Character& character, std::unique_ptr<Player> player);
    Player& load(Character& character);
    bool tryToLoad(Character& character);
    void adapt(Character& character);
    void openEarlierTables();
    void adaptOutdated();
    void endExpired();
    void updateLater(Character& character);
    bool release(Character& character);
    void reportDamages();
    static void reportDamage(Character& character, const std::string& problem);

    GameService& service_;
    SavedData& saved_;
    std::map<uint32_t, std::unique_ptr<Player>> players_;              // the loaded ones
    std::map<uint64_t, std::unique_ptr<EarlierTables>> earlierTables_; // by Edition::tables
    std::set<uint32_t> changed_;    // characters whose entry has changed since it was saved, unless they are loaded
    std::vector<uint32_t> removed_; // since the start
    std::deque<uint32_t> outdated_; // characters that are adapted in the background
    size_t outdatedAtStart_ = 0;
    int32_t unsaved_ = 0;       // loaded characters that are not in use, but must be saved before they are released
    uint32_t next_ = 0;         // id from which endExpired() continues
    uint32_t lastReleased_ = 0; // id after which releaseUnused() continues
};
} // namespace server
