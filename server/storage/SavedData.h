#pragma once

#include "engine/Json.h"
#include "server/storage/Digest.h"
#include "server/storage/ServiceFolder.h"
#include "tables/SqliteDatabase.h"

#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <map>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

struct _USER_DATA;

namespace server
{
/// Schema version of the saved data. Increment it when a saved value changes its meaning, and convert older data in migrate()
/// or GameService::load(). In comments on code for old data or clients, write "earlier versions" or "earlier clients", so that
/// a search finds this code.
constexpr int32_t dataVersion = 8;

/// Compresses a record, which is mostly zeros.
Json::Bytes packRecord(const _USER_DATA& record);
/// Decompresses a record. Also reads a record that was saved uncompressed. Throws if the end of a compressed record is missing.
void unpackRecord(const Json::Bytes& bytes, _USER_DATA& record);

/// List of all data to save, divided into parts. Each character, guild or exchange offer is a part of its own, so that a save
/// can skip unchanged parts.
///
/// A save deletes parts that are missing from the snapshot, except those of characters that are not loaded: the parts
/// "players 1234", with the character, and "entries 1234", with its directory entry. See remove().
class Snapshot
{
public:
    /// Adds a value. Elements with an `id`, and the fields of a class, become parts of their own. Throws std::logic_error if
    /// such a field is itself a class with fields, which could not be loaded again.
    template <class T> void operator()(const std::string& name, const T& value)
    {
        if constexpr (requires { std::to_string(value.begin()->id); }) {
            for (const auto& element : value) addPart(name + ' ' + std::to_string(element.id), element);
        } else if constexpr (WithFields<T>) {
            if (name.find('/') != name.npos) throw std::logic_error("'" + name + "' lies too deep to be saved");
            forEachField(value, [&](const char* field, const auto& part) { (*this)(name + '/' + field, part); });
        } else {
            addPart(name, value);
        }
    }
    /// Adds a part. `digest`: returns a hash of the content, which shows whether the part has changed. `write`: returns the
    /// document to save.
    void add(std::string name, std::function<uint64_t()> digest, std::function<Json()> write)
    {
        parts_.push_back({std::move(name), std::move(digest), std::move(write)});
    }
    /// Deletes a part of a character. Does nothing if the part is not saved.
    void remove(std::string name) { removed_.push_back(std::move(name)); }

private:
    template <class T> void addPart(std::string name, const T& value)
    {
        add(
            std::move(name), [&value] { return Digest().add(value).value(); }, [&value] { return toJson(value); });
    }
    std::vector<uint64_t> digests() const;

    friend class SavedData;
    struct Part
    {
        std::string name;
        std::function<uint64_t()> digest;
        std::function<Json()> write;
    };
    std::vector<Part> parts_;
    std::vector<std::string> removed_;
};

/// Persistent storage of a game service: the SQLite database "players" in its folder. Locks the folder against other services.
class SavedData
{
public:
    /// Loads the saved data. Throws if another service uses the folder, or if the data is damaged, read-only, or from a later
    /// version. The file does not change before the first save.
    explicit SavedData(const std::filesystem::path& folder);
    SavedData(const SavedData&) = delete;
    ~SavedData();

    /// Moves the loaded data out. Null if the folder contained none. Does not contain the characters of a database, but those of
    /// a document, which earlier versions saved.
    Json take() { return std::exchange(found_, {}); }
    /// Calls `take` with the id and the serialized directory entry of each character in a database. The entry is empty if it is
    /// damaged, and for data of earlier versions.
    void readEntries(const std::function<void(uint32_t id, std::string_view entry)>& take);
    /// Reads a part that is not in take(), such as "players 1234". Returns nothing if the disk does not answer within a second,
    /// and at once while an earlier call still waits for it. Throws if the part is damaged.
    std::optional<Json> read(const std::string& name);
    /// Whether read() would try to read. False while an earlier call still waits for the disk.
    bool canRead() const;
    /// Whether the part is saved with this digest. Call only while no write is running: see isReady().
    bool isSaved(const std::string& name, uint64_t digest) const;
    /// Checks the whole file in the background, slowly, since the constructor does not read the characters.
    void checkMeanwhile();
    /// Moves the errors out that checkMeanwhile() has found: the damaged part, or an empty text, and the problem.
    std::vector<std::pair<std::string, std::string>> takeDamages();
    /// Throws an error that says `why` the saved data cannot be used, and what the host can do about it. Continuing without the
    /// data would overwrite it.
    [[noreturn]] void refuse(const std::exception& why);

    static constexpr std::chrono::seconds usualTimeout{1}, longest = std::chrono::hours(10'000);
    /// Writes all changes in one transaction. Throws on failure, also if two parts have the same name. A power cut may undo the
    /// latest saves, unless they had `waitForDisk`. `timeout`: throws if this write or an earlier one takes longer, as when the
    /// disk does not answer. The late write then continues in the background.
    void save(const Snapshot& snapshot, bool waitForDisk, std::chrono::seconds timeout = longest);
    /// Waits for the previous write to end, but not longer than `timeout` seconds after this write began. Returns whether it has
    /// ended.
    bool isReady(std::chrono::seconds timeout = {});
    /// Saves in the background. Does nothing if the previous write has not ended. If writing fails, logs the error, and the
    /// next save tries again.
    void saveMeanwhile(const Snapshot& snapshot);
    /// Whether a write has failed or timed out, as with a full disk, and none has succeeded since.
    bool hasFailed() const { return hasFailed_; }
    /// Whether the last call of save() threw. A later success of saveMeanwhile() does not change this, since that write may
    /// have begun before the latest changes.
    bool hasRefused() const { return hasRefused_; }
    /// Minimum timeout of a write while time is simulated, since simulated time can pass faster than the disk writes.
    inline static std::chrono::seconds simulatedTimeout{60};

private:
    using Clock = std::chrono::steady_clock;
    using Digests = std::map<std::string, uint64_t>;
    struct Changes
    {
        Digests digests; // of new and changed parts
        std::vector<std::pair<std::string, Json>> documents;
        std::vector<std::string> gone;

        bool isEmpty() const { return documents.empty() && gone.empty(); }
    };
    Changes changesIn(const Snapshot& snapshot);
    std::string problem(const std::string& reason) const;
    Json readDatabase();
    void open();
    SqliteDatabase& reader();
    Json readPart(const std::string& name);
    void check(const std::stop_token& stop);
    void report(const std::string& part, const std::string& problem);
    bool awaitWrite(std::chrono::seconds timeout);
    void begin(std::function<void()> write);
    void succeed();
    void write(Changes& changes);
    void write(SqliteDatabase& database, const Changes& changes) const;
    void writeAnew(const Changes& changes);

    const std::filesystem::path file_;
    const FolderLock lock_;
    Json found_;
    // State of the file, and the open database. `writing_` owns them while it runs.
    int32_t version_ = 0;
    Digests digests_;
    std::ifstream opened_; // closing any handle of the file releases the process's locks on it
    SqliteDatabase database_;
    std::future<void> writing_;
    Clock::time_point began_; // start of `writing_`
    std::atomic<bool> hasFailed_ = false;
    bool hasRefused_ = false;

    SqliteDatabase reader_;     // own connection for read(): the other one waits for the disk during checkpoints
    std::future<Json> reading_; // a call of read() that takes too long
    std::mutex damagesMutex_;
    std::vector<std::pair<std::string, std::string>> damages_;
    std::jthread checking_;
};
} // namespace server
