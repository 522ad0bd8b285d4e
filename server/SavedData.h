#pragma once

#include "engine/Json.h"
#include "server/Digest.h"
#include "server/ServiceFolder.h"
#include "tables/SqliteDatabase.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

struct _USER_DATA;

namespace server
{
class Player;

/// What the service saves has this number. Whoever changes what a saved value means raises it, and adds to migrate
/// what becomes of the values before. All that is there only for data or clients of before says "For earlier versions", so
/// that it can be found, and go one day.
constexpr int32_t dataVersion = 5;

/// For earlier versions: a character with its mail, as that one has saved it, gets what its values mean today; 0: it had no
/// number yet.
void migrate(Player& player, int32_t version);

/// A character's record, which is nearly all zeros, in a fiftieth of its room.
Json::Bytes packRecord(const _USER_DATA& record);
/// Throws when it is damaged. For earlier versions: also one that is not packed.
void unpackRecord(const Json::Bytes& bytes, _USER_DATA& record);

/// All that is to be saved, as it is at one moment. It has many parts, so that few of them have changed since the last
/// time: each character, each guild, each offer of the exchange, and what else there is.
class Snapshot
{
public:
    /// Elements with a number of their own, `id`, are parts of their own, as are the fields of a class. Throws for a class
    /// within a class, whose fields would not be found again.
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
    /// The second function is only called if the digest is another one than before.
    void add(std::string name, std::function<Digest()> digest, std::function<Json()> write)
    {
        parts_.push_back({std::move(name), std::move(digest), std::move(write)});
    }

private:
    template <class T> void addPart(std::string name, const T& value)
    {
        add(
            std::move(name), [&value] { return Digest().add(value); }, [&value] { return toJson(value); });
    }
    std::vector<uint64_t> digests() const;

    friend class SavedData;
    struct Part
    {
        std::string name;
        std::function<Digest()> digest;
        std::function<Json()> write;
    };
    std::vector<Part> parts_;
};

/// The database "players" in the folder of a service, which nobody else uses meanwhile.
class SavedData
{
public:
    /// Throws when another service uses the folder, when this one cannot read what is there or may not write there, or when
    /// a later one has saved it. What is there stays as it is, until the first save.
    explicit SavedData(const std::filesystem::path& folder);
    SavedData(const SavedData&) = delete;
    ~SavedData();

    /// What was there, with its "version" and all "players"; null when it is new. It is given away.
    Json take() { return std::exchange(found_, {}); }
    /// Whoever cannot use what was there ends so: to go on without it would overwrite it.
    [[noreturn]] void refuse(const std::exception& why) const;

    /// Writes what has changed: all of it, or it throws, also when two parts have the same name. A power cut may undo the
    /// last ones as a whole, unless they have waited for the disk.
    void save(const Snapshot& snapshot, bool waitForDisk);
    /// The same while the game goes on. What fails is logged, and tried again the next time.
    void saveMeanwhile(const Snapshot& snapshot);
    /// The last time, as when the disk is full. All that has been played since then is lost if the service ends now.
    bool hasFailed() const { return hasFailed_; }

private:
    using Digests = std::map<std::string, uint64_t>;
    struct Changes
    {
        Digests digests; // of all parts
        std::vector<std::pair<std::string, Json>> documents;
        std::vector<std::string> gone;

        bool isEmpty() const { return documents.empty() && gone.empty(); }
    };
    Changes changesIn(const Snapshot& snapshot);
    Json readDatabase();
    void open();
    void write(Changes& changes);
    void write(SqliteDatabase& database, const Changes& changes) const;
    void writeAnew(const Changes& changes);

    const std::filesystem::path file_;
    const FolderLock lock_;
    Json found_;
    // What is in the file, and the file, once it is a database. They belong to `writing_` while that is under way.
    int32_t version_ = 0;
    Digests digests_;
    std::ifstream opened_; // as long as the database: to close its file ends all locks that this process has on it
    SqliteDatabase database_;
    std::future<void> writing_;
    std::atomic<bool> hasFailed_ = false;
};
} // namespace server
