#include "server/storage/SavedData.h"

#include "assets/AssetBundleCommon.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Gzip.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/BinaryConverter.h"
#include "net/protocol/records/User.h"
#include "server/storage/MigrationBackup.h"

#include <array>
#include <condition_variable>
#include <fstream>
#include <set>
#include <stdexcept>
#include <thread>
#include <unistd.h>
#include <unordered_set>

namespace server
{
namespace
{
std::string_view textOf(const Json::Bytes& bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

void checkVersion(int64_t version)
{
    if (version > dataVersion) throw std::runtime_error("it was saved by a later version of the game");
}

/// Reads a "players" file of earlier versions, which is a compressed document instead of a database.
Json readDocument(const std::filesystem::path& file)
{
    const std::string bytes = gunzip(readFile(file), INT32_MAX);
    Json saved = Json::parseBson({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    checkVersion(saved["version"].toInt());
    return saved;
}

bool isDatabase(const std::filesystem::path& file)
{
    std::string start(15, ' ');
    std::ifstream(file).read(start.data(), static_cast<std::streamsize>(start.size()));
    return start == "SQLite format 3";
}

/// Returns the path of SQLite's write-ahead log, which contains the last changes after a crash.
std::filesystem::path changesBeside(const std::filesystem::path& file) { return file.string() + "-wal"; }

bool hasChangesBeside(const std::filesystem::path& file)
{
    std::error_code none;
    const auto size = file_size(changesBeside(file), none);
    return !none && size > 0;
}

/// Removes SQLite's auxiliary files, unless they contain changes.
void tidyBeside(const std::filesystem::path& file)
{
    if (hasChangesBeside(file)) return;
    for (const char* const leftover : {"-wal", "-shm"}) std::filesystem::remove(file.string() + leftover);
}

/// Name of the part with the checksum of all other parts. The part also contains the application_id that the header of the
/// database file had before the save. Loading fails unless the application_id in the header matches the checksum or this
/// earlier value, which detects a backup that was restored beside the write-ahead log of another file.
constexpr const char* sumName = "sum";

/// Returns a part's share in the checksum. The checksum is the sum of the shares, so that a save only adds the changes.
uint64_t shareOf(const std::string& name, uint64_t digest)
{
    return name == sumName ? 0 : Digest().add(name).add(digest).value();
}

uint64_t sumOf(const std::map<std::string, uint64_t>& digests)
{
    uint64_t sum = 0;
    for (const auto& [name, digest] : digests) sum += shareOf(name, digest);
    return sum;
}

/// Returns the checksum as earlier versions have calculated it.
uint64_t earlierSumOf(const std::map<std::string, uint64_t>& digests)
{
    Digest sum;
    for (const auto& [name, digest] : digests)
        if (name != sumName) sum.add(name).add(digest);
    return sum.value();
}

/// Beginnings of the names of parts that a snapshot leaves out while the character is not loaded, in alphabetical order.
const std::string entryPrefix = "entries ", playerPrefix = "players ";

/// Returns the table that contains the part. Directory entries are not among the characters, so that the start can read all
/// entries at once.
std::string tableOf(const std::string& part) { return part.starts_with(entryPrefix) ? "entries" : "parts"; }

uint32_t idIn(const std::string& part) { return static_cast<uint32_t>(std::stoul(part.substr(part.find(' ') + 1))); }

/// Checks and parses the document of a part.
Json contentOf(const Json& row)
{
    const Json::Bytes& document = row["document"].bytes();
    if (AssetBundleCommon::crc32(textOf(document)) != row["crc32"].toInt())
        throw std::runtime_error("'" + row["name"].toText() + "' is damaged");
    return Json::parseBson(document)["value"];
}

/// A row of the database. Select its numbers as in "+digest", which hides the type of the column: it would limit them to 32 bits.
struct PartRow
{
    std::string name;
    int64_t digest = 0, crc32 = 0;
    std::string document;

    FIELDS(name, digest, crc32, document)
};

constexpr std::string_view schema =
    "CREATE TABLE IF NOT EXISTS parts (name TEXT PRIMARY KEY, digest INTEGER, crc32 INTEGER, document BLOB);"
    "CREATE TABLE IF NOT EXISTS entries (name TEXT PRIMARY KEY, digest INTEGER, crc32 INTEGER, document BLOB);"
    // These spare the start from reading whole rows for the digests.
    "CREATE INDEX IF NOT EXISTS digests ON parts (name, digest);"
    "CREATE INDEX IF NOT EXISTS entryDigests ON entries (name, digest);";

uint32_t stateOf(uint64_t sum) { return static_cast<uint32_t>(sum); }

/// Returns the application_id from the header of a SQLite file. Ignores the write-ahead log.
uint32_t stateOf(std::ifstream& file)
{
    constexpr std::streamoff place = 68;
    std::array<char, 4> bytes{};
    file.clear();
    file.seekg(place).read(bytes.data(), bytes.size());
    uint32_t state = 0;
    for (const char byte : bytes) state = state << 8 | static_cast<uint8_t>(byte);
    return state;
}

void mustBeWritable(const std::filesystem::path& path)
{
    if (exists(path) && access(path.c_str(), W_OK) != 0)
        throw std::system_error(errno, std::generic_category(), "cannot write to '" + path.string() + "'");
}
} // namespace

// ---- Compression of records

// Run-length encoding of words: counts of zeros and others, then the others. LZF takes fifty times as long to decompress.

using Words = std::vector<uint32_t>;

Json::Bytes packRecord(const _USER_DATA& record)
{
    constexpr size_t size = encodedSize<_USER_DATA>;
    Words plain((size + 3) / 4), packed;
    const auto bytesOf = [](Words& words) {
        return std::span(reinterpret_cast<uint8_t*>(words.data()), 4 * words.size());
    };
    BinaryConverter::Write(bytesOf(plain), 0, record);
    for (auto at = plain.begin(); at != plain.end();) {
        const auto most = [&](auto from) { return from + std::min<ptrdiff_t>(plain.end() - from, UINT16_MAX); };
        const auto begin = std::find_if(at, most(at), std::identity()), end = std::find(begin, most(begin), 0u);
        packed.push_back(static_cast<uint32_t>((begin - at) << 16 | (end - begin)));
        packed.insert(packed.end(), begin, end);
        at = end;
    }
    const auto bytes = packed.size() < size / 4 ? bytesOf(packed) : bytesOf(plain);
    return {bytes.begin(), bytes.end()};
}

void unpackRecord(const Json::Bytes& bytes, _USER_DATA& record)
{
    if (bytes.size() >= encodedSize<_USER_DATA>) return void(BinaryConverter::Read(bytes, 0, record));
    Words packed(bytes.size() / 4);
    std::memcpy(packed.data(), bytes.data(), 4 * packed.size());
    static thread_local Words plain; // reused: allocation takes longer than all the rest
    plain.clear();
    for (auto at = packed.begin(); at != packed.end();) {
        const uint32_t zeros = *at >> 16, others = *at & UINT16_MAX;
        if (++at; packed.end() - at < others) throw std::runtime_error("the record of a character is damaged");
        plain.insert(plain.end(), zeros, 0);
        plain.insert(plain.end(), at, at + others);
        at += others;
    }
    BinaryConverter::Read({reinterpret_cast<const uint8_t*>(plain.data()), 4 * plain.size()}, 0, record);
}

// ---- Database

constexpr const char* waitForOthers = "PRAGMA busy_timeout = 1000"; // ms; others only read for a moment

SavedData::SavedData(const std::filesystem::path& folder) : file_(folder / "players"), lock_(folder)
{
    for (const auto& path : {folder, file_}) mustBeWritable(path);
    try {
        if (isDatabase(file_))
            found_ = readDatabase();
        else if (hasChangesBeside(file_))
            throw std::runtime_error("the journal beside it belongs to another file");
        else if (exists(file_))
            found_ = readDocument(file_);
    } catch (const std::exception& error) {
        refuse(error);
    }
}

void SavedData::refuse(const std::exception& why)
{
    reader_.Close();
    tidyBeside(file_); // reading may have created empty files
    const std::string moveThem = "If you have restored it from a backup, move " +
                                 changesBeside(file_).filename().string() +
                                 " out of the folder: it belongs to the previous file.\n  Otherwise";
    throw std::runtime_error(file_.string() + " cannot be read: " + why.what() + ".\n  Nothing was changed. " +
                             (hasChangesBeside(file_) ? moveThem : "To continue") +
                             ", restore a backup of the whole folder " + file_.parent_path().string() +
                             ", or use another folder (--data).");
}

SavedData::~SavedData()
{
    checking_ = {};
    Guard("the end of saving", [&] {
        if (reading_.valid()) reading_.wait();
        if (writing_.valid()) writing_.get();
        reader_.Close();
        if (!database_.IsConnectionOpen()) return tidyBeside(file_);
        database_.ExecuteScript("PRAGMA wal_checkpoint(TRUNCATE)");
        database_.Close();
        tidyBeside(file_);
    });
}

/// Reads all parts but the characters.
Json SavedData::readDatabase()
{
    std::ifstream file(file_); // must close after the database
    SqliteDatabase database;
    database.Open(file_);
    database.ExecuteScript(waitForOthers);
    database.ExecuteScript("PRAGMA locking_mode = EXCLUSIVE"); // without shared-memory file
    version_ = static_cast<int32_t>(database.ExecuteQuery("PRAGMA user_version")[0]["user_version"].toInt());
    checkVersion(version_);
    const bool hasEntries = !database.ExecuteQuery("SELECT 1 FROM sqlite_master WHERE name = 'entries'").empty();
    for (const std::string table : {"parts", "entries"}) {
        if (table == "entries" && !hasEntries) continue; // from an earlier version
        SqliteResult rows =
            database.ExecuteResultQuery("SELECT name, +digest AS digest FROM " + table, valueType<PartRow>(), {});
        for (PartRow row; rows.Next();) {
            rows.Read(&row);
            digests_[row.name] = static_cast<uint64_t>(row.digest);
        }
    }

    // Reassemble the parts that Snapshot has separated.
    std::map<std::string, Json::Items> lists;
    std::map<std::string, Json::Members> groups{{"", {{"version", version_}}}};
    const auto put = [&](const std::string& place, Json value) {
        const size_t slash = place.find('/');
        const bool isOfGroup = slash != place.npos;
        groups[isOfGroup ? place.substr(0, slash) : ""].emplace_back(place.substr(isOfGroup ? slash + 1 : 0),
                                                                     std::move(value));
    };
    uint32_t before = 0;
    for (const Json& part :
         database.ExecuteQuery("SELECT * FROM parts WHERE rowid IN (SELECT rowid FROM parts WHERE name < {0} UNION ALL "
                               "SELECT rowid FROM parts WHERE name > {1}) ORDER BY rowid",
                               playerPrefix, playerPrefix + '~'))
    {
        const std::string name = part["name"].toText();
        const Json value = contentOf(part);
        if (name == sumName) before = static_cast<uint32_t>(value.toInt());
        const size_t space = name.find(' ');
        space == name.npos ? put(name, value) : lists[name.substr(0, space)].push_back(value);
    }
    if (const auto sum = digests_.find(sumName); sum != digests_.end()) { // earlier versions had none
        const uint32_t state = stateOf(file);
        if ((sum->second != sumOf(digests_) && sum->second != earlierSumOf(digests_)) ||
            (state != stateOf(sum->second) && state != before))
            throw std::runtime_error("its parts are inconsistent");
    }
    digests_[sumName] = sumOf(digests_);
    for (auto& [place, items] : lists) put(place, Json::array(std::move(items)));
    Json saved = Json::object(std::move(groups.extract("").mapped()));
    for (auto& [name, members] : groups) saved.set(name, Json::object(std::move(members)));
    return saved;
}

void SavedData::open()
{
    SqliteDatabase database;
    database.Open(file_);
    database.ExecuteScript(waitForOthers);
    // In WAL mode, commits do not wait for the disk. Checkpoints do, which copy the log into the file: here, and after each
    // saveMeanwhile().
    database.ExecuteScript("PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 0; PRAGMA synchronous = NORMAL;"
                           "PRAGMA wal_checkpoint(TRUNCATE)");
    database_ = std::move(database);
    opened_ = std::ifstream(file_);
}

/// Calculates the digests of all parts. Uses several threads, since the game loop waits for the result.
std::vector<uint64_t> Snapshot::digests() const
{
    constexpr int helpers = 3;
    std::vector<uint64_t> digests(parts_.size());
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i = next++; i < parts_.size(); i = next++) digests[i] = parts_[i].digest();
    };
    std::vector<std::future<void>> others;
    for (int i = 0; i < helpers; ++i) others.push_back(std::async(std::launch::async, work));
    work();
    for (auto& other : others) other.get();
    return digests;
}

SavedData::Changes SavedData::changesIn(const Snapshot& snapshot)
{
    if (!database_.IsConnectionOpen()) {
        reader_.Close();               // isDatabase() would release its lock
        if (isDatabase(file_)) open(); // its checkpoint changes the state that is noted below
    }
    Changes changes;
    std::unordered_set<std::string_view> names;
    const std::vector<uint64_t> digests = snapshot.digests();
    for (size_t i = 0; i < digests.size(); ++i) {
        const auto& [name, digest, write] = snapshot.parts_[i];
        if (!names.insert(name).second) throw std::logic_error("'" + name + "' is to be saved twice");
        if (isSaved(name, digests[i])) continue;
        changes.documents.emplace_back(name, write());
        changes.digests[name] = digests[i];
    }
    for (const std::string& name : snapshot.removed_)
        if (digests_.contains(name)) changes.gone.push_back(name);
    for (auto part = digests_.begin(); part != digests_.end();) {
        const std::string& name = part->first;
        const std::string* const ofCharacters = name.starts_with(entryPrefix)    ? &entryPrefix
                                                : name.starts_with(playerPrefix) ? &playerPrefix
                                                                                 : nullptr;
        if (!ofCharacters && name != sumName && !names.contains(name)) changes.gone.push_back(name);
        part = ofCharacters ? digests_.lower_bound(*ofCharacters + '~') : std::next(part); // skips thousands
    }
    if (changes.isEmpty() && version_ == dataVersion) return changes;
    uint64_t sum = digests_[sumName];
    const auto subtract = [&](const std::string& name) {
        if (const auto before = digests_.find(name); before != digests_.end()) sum -= shareOf(name, before->second);
    };
    for (const auto& [name, digest] : changes.digests) {
        subtract(name);
        sum += shareOf(name, digest);
    }
    for (const std::string& name : changes.gone) subtract(name);
    changes.documents.emplace_back(sumName, stateOf(opened_));
    changes.digests[sumName] = sum;
    return changes;
}

bool SavedData::isSaved(const std::string& name, uint64_t digest) const
{
    const auto saved = digests_.find(name);
    return version_ == dataVersion && saved != digests_.end() && saved->second == digest;
}

// ---- Characters

void SavedData::readEntries(const std::function<void(uint32_t id, std::string_view entry)>& take)
{
    std::set<uint32_t> found;
    if (version_ == dataVersion) {
        SqliteResult rows = reader().ExecuteResultQuery(
            "SELECT name, +crc32 AS crc32, CAST(document AS TEXT) AS document FROM entries", valueType<PartRow>(), {});
        for (PartRow row; rows.Next();) {
            rows.Read(&row);
            if (AssetBundleCommon::crc32(row.document) != row.crc32) continue;
            found.insert(idIn(row.name));
            take(idIn(row.name), row.document);
        }
    }
    const auto end = digests_.lower_bound(playerPrefix + '~');
    for (auto part = digests_.lower_bound(playerPrefix); part != end; ++part)
        if (const uint32_t id = idIn(part->first); !found.contains(id)) take(id, {});
}

/// Opens the connection for reading, unless it is open.
SqliteDatabase& SavedData::reader()
{
    if (!reader_.IsConnectionOpen()) {
        reader_.Open(file_);
        reader_.ExecuteScript(waitForOthers);
    }
    return reader_;
}

Json SavedData::readPart(const std::string& name)
{
    const std::vector<Json> found = reader().ExecuteQuery("SELECT * FROM parts WHERE name = {0}", name);
    if (found.empty()) throw std::runtime_error("'" + name + "' is missing");
    return contentOf(found[0]);
}

bool SavedData::canRead() const
{
    return !reading_.valid() || reading_.wait_for(std::chrono::seconds()) == std::future_status::ready;
}

std::optional<Json> SavedData::read(const std::string& name)
{
    if (!database_.IsConnectionOpen()) return readPart(name); // at the start, before players connect
    if (!canRead()) return {};
    reading_ = std::async(std::launch::async, [this, name] { return readPart(name); });
    const auto timeout = Time::isSimulated() ? std::max(usualTimeout, simulatedTimeout) : usualTimeout;
    if (reading_.wait_for(timeout) != std::future_status::ready) {
        Log::warning(file_.string() + " cannot be read: the disk does not answer");
        return {};
    }
    return reading_.get();
}

void SavedData::checkMeanwhile()
{
    checking_ = std::jthread([this](const std::stop_token& stop) {
        try {
            check(stop);
        } catch (const std::exception& error) {
            report("", error.what());
        }
    });
}

void SavedData::check(const std::stop_token& stop)
{
    constexpr int64_t atOnce = 20; // rows
    constexpr int32_t rest = 99;   // time to sleep, as a multiple of the time to work
    SqliteDatabase database;
    database.Open(file_);
    database.ExecuteScript(waitForOthers);
    std::mutex mutex;
    std::unique_lock lock(mutex); // only for the condition variable
    for (int64_t last = 0; !stop.stop_requested();) {
        const Clock::time_point begin = Clock::now();
        const std::vector<Json> rows = database.ExecuteQuery(
            "SELECT rowid, * FROM parts WHERE rowid > {0} ORDER BY rowid LIMIT {1}", last, atOnce);
        if (rows.empty()) break;
        for (const Json& row : rows) {
            last = row["rowid"].toInt();
            try {
                contentOf(row);
            } catch (const std::exception& error) {
                report(row["name"].toText(), error.what());
            }
        }
        std::condition_variable_any().wait_for(lock, stop, (Clock::now() - begin) * rest, [] { return false; });
    }
    if (stop.stop_requested()) return;
    const std::string state = database.ExecuteQuery("PRAGMA integrity_check(1)")[0]["integrity_check"].toText();
    if (state != "ok") report("", state);
}

void SavedData::report(const std::string& part, const std::string& problem)
{
    const std::lock_guard lock(damagesMutex_);
    damages_.emplace_back(part, problem);
}

std::vector<std::pair<std::string, std::string>> SavedData::takeDamages()
{
    const std::lock_guard lock(damagesMutex_);
    return std::exchange(damages_, {});
}

// ---- Writing

/// Waits until the write in the background ends, or has taken longer than the timeout. False if it goes on.
bool SavedData::awaitWrite(std::chrono::seconds timeout)
{
    if (Time::isSimulated()) timeout = std::max(timeout, simulatedTimeout);
    if (!writing_.valid() || writing_.wait_until(began_ + timeout) == std::future_status::ready) return true;
    const bool isLate = Clock::now() - began_ >= usualTimeout;
    if (isLate && !hasFailed_.exchange(true)) Log::warning(problem("the disk does not answer"));
    return false;
}

bool SavedData::isReady(std::chrono::seconds timeout)
{
    if (!awaitWrite(timeout)) return false;
    if (writing_.valid()) Guard("an earlier save", [&] { writing_.get(); });
    return true;
}

void SavedData::begin(std::function<void()> write)
{
    began_ = Clock::now();
    writing_ = std::async(std::launch::async, std::move(write));
}

void SavedData::save(const Snapshot& snapshot, bool waitForDisk, std::chrono::seconds timeout)
{
    hasRefused_ = true; // until it succeeds
    bool isWritten = isReady(timeout);
    if (isWritten) {
        begin([this, waitForDisk, changes = changesIn(snapshot)]() mutable {
            write(changes);
            if (waitForDisk) database_.ExecuteScript("PRAGMA wal_checkpoint");
            succeed();
        });
        isWritten = awaitWrite(timeout);
    }
    if (!isWritten) throw std::runtime_error(problem("the disk does not answer"));
    writing_.get();
    hasRefused_ = false;
}

void SavedData::saveMeanwhile(const Snapshot& snapshot)
{
    if (!isReady()) return;
    begin([this, changes = changesIn(snapshot)]() mutable {
        Guard("saving the players", [&] {
            write(changes);
            database_.ExecuteScript("PRAGMA busy_timeout = 0"); // else the checkpoint would wait for check()
            Guard("writing the log of changes into the file",
                  [&] { database_.ExecuteScript("PRAGMA wal_checkpoint(TRUNCATE)"); });
            database_.ExecuteScript(waitForOthers);
            succeed();
        });
    });
}

std::string SavedData::problem(const std::string& reason) const
{
    return file_.string() + " cannot be written: " + reason;
}

/// Resets hasFailed() after a successful write.
void SavedData::succeed()
{
    if (hasFailed_.exchange(false)) Log::information("Saving works again.");
}

void SavedData::write(Changes& changes)
{
    try {
        if (database_.IsConnectionOpen() && version_ != dataVersion) backUpBeforeMigration(database_, file_, version_);
        if (!changes.isEmpty() || version_ != dataVersion)
            database_.IsConnectionOpen() ? write(database_, changes) : writeAnew(changes);
    } catch (const std::exception& error) {
        hasFailed_ = true;
        throw std::runtime_error(problem(error.what()));
    }
    for (const auto& [name, digest] : changes.digests) digests_[name] = digest;
    for (const std::string& name : changes.gone) digests_.erase(name);
    version_ = dataVersion;
}

void SavedData::write(SqliteDatabase& database, const Changes& changes) const
{
    database.ExecuteScript("BEGIN");
    try {
        if (version_ != dataVersion)
            database.ExecuteScript(std::string(schema) + "PRAGMA user_version = " + std::to_string(dataVersion));
        const auto state = static_cast<int32_t>(stateOf(changes.digests.at(sumName)));
        database.ExecuteScript("PRAGMA application_id = " + std::to_string(state));
        for (const std::string& name : changes.gone)
            database.ExecuteNonQuery("DELETE FROM " + tableOf(name) + " WHERE name = {0}", name);
        for (const auto& [name, value] : changes.documents) {
            const bool isEntry = name.starts_with(entryPrefix);
            const Json::Bytes document = isEntry ? value.bytes() : Json::object({{"value", value}}).bson();
            database.ExecuteNonQuery("INSERT INTO " + tableOf(name) +
                                         " VALUES ({0}, {1}, {2}, {3}) ON CONFLICT (name) DO UPDATE SET "
                                         "digest = excluded.digest, crc32 = excluded.crc32, document = "
                                         "excluded.document", // keeps the row's position
                                     name, changes.digests.at(name), AssetBundleCommon::crc32(textOf(document)),
                                     document);
        }
        database.ExecuteScript("COMMIT");
    } catch (...) {
        try {
            database.ExecuteScript("ROLLBACK");
        } catch (const SqliteException&) { // already rolled back
        }
        throw;
    }
}

/// Writes a new database, which replaces the old file once it is complete. The old one is kept under another name.
void SavedData::writeAnew(const Changes& changes)
{
    const auto replace = [](const std::string& path, std::string_view bytes, bool waitForDisk = true) {
        SafeFile file(path, 0600);
        file.write(bytes);
        file.commit(waitForDisk);
    };
    const std::string path = file_, unfinished = path + ".new";
    replace(unfinished, "", false);
    SqliteDatabase database;
    database.Open(unfinished);
    database.ExecuteScript("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF");
    write(database, changes);
    database.Close();
    if (exists(file_)) { // a document of earlier versions
        const std::string before = readFile(file_);
        std::string old = path + ".old";
        while (exists(std::filesystem::path(old)) && readFile(old) != before) old += ".old"; // the host's own copy
        replace(old, before);
        Log::information("This version changes the saved data. The file of the earlier version is kept as " + old +
                         '.');
    }
    tidyBeside(file_);
    replace(path, readFile(unfinished));
    std::filesystem::remove(unfinished);
    open();
}
} // namespace server
