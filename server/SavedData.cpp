#include "server/SavedData.h"

#include "assets/AssetBundleCommon.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Gzip.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/BinaryConverter.h"
#include "player/UserItems.h"
#include "server/Abilities.h"
#include "server/Arenas.h"
#include "server/MigrationBackup.h"
#include "server/Player.h"

#include <array>
#include <fstream>
#include <stdexcept>
#include <unistd.h>

namespace server
{
namespace
{
/// Migration: earlier versions gave arena coins as items. Converts them into points.
void changeArenaCoins(Player& player)
{
    constexpr int32_t coin = 38;
    int32_t& purse = player.point(ePOINT::ARENAPOINT);
    for (auto* const place : {&player.record.ItemData, &player.record.StorageData})
        for (_ITEM_DATA& item : *place)
            if (item.nItemID == coin) AddPoint(purse, std::exchange(item, {}).nCount);
    std::erase_if(player.mails, [&](const MailData& mail) {
        if (mail.itemid == coin) AddPoint(purse, mail.count);
        return mail.itemid == coin;
    });
}

/// Migration: in earlier versions, lanterns had no period of use and could not be equipped. Starts their period.
void lightLanterns(Player& player)
{
    for (auto* const place : {&player.record.ItemData, &player.record.StorageData})
        for (_ITEM_DATA& item : *place) player.startPeriod(item);
}

/// Migration: removes records of zones that are not arenas from ArenaData, where earlier versions saved them. Also removes a
/// seventh record, which was written past the end of the array and has overwritten the first purchases.
void forgetOtherArenas(_USER_DATA& record)
{
    for (_ARENA_DATA& arena : record.ArenaData)
        if (!isArena(static_cast<eZONETYPE>(arena.nArenaType))) arena = {};
    _ARENA_DATA seventh;
    std::memcpy(static_cast<void*>(&seventh), &record.ShopData, sizeof seventh);
    if (seventh.nPlayerID != record.dwPlayerID || seventh.nArenaID != seventh.nArenaType) return;
    std::fill_n(record.ShopData.begin(), 7, _SHOP_DATA()); // the overwritten part
}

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

uint64_t sumOf(const std::map<std::string, uint64_t>& digests)
{
    Digest sum;
    for (const auto& [name, digest] : digests)
        if (name != sumName) sum.add(name).add(digest);
    return sum.value();
}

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

void migrate(Player& player, int32_t version)
{
    forgetOtherArenas(player.record);
    if (version < 4 && player.record.nArenaDeckPreset == 0)
        player.record.nArenaDeckPreset = noPreset; // the usual value
    int32_t& seasonPoints = player.point(ePOINT::SEASONPASS);
    const auto multiplySeasonPoints = [&] { AddPoint(seasonPoints, int64_t(9) * seasonPoints); };
    if (version < 6) multiplySeasonPoints(); // season steps need ten times as many points since then
    if (version >= 1) return;
    // Season steps had once before become ten times as expensive, shortly before versions were numbered. Records of players who
    // began after that look like older ones, and gain some points.
    multiplySeasonPoints();
    if (player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY] < openedPlaces[0]) player.record.nBuySlot = openedPlaces;
    changeArenaCoins(player);
    lightLanterns(player);
}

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

void SavedData::refuse(const std::exception& why) const
{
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
    Guard("the end of saving", [&] {
        if (writing_.valid()) writing_.get();
        if (!database_.IsConnectionOpen()) return;
        database_.ExecuteScript("PRAGMA wal_checkpoint(TRUNCATE)");
        database_.Close();
        tidyBeside(file_);
    });
}

Json SavedData::readDatabase()
{
    std::ifstream file(file_); // must close after the database
    SqliteDatabase database;
    database.Open(file_);
    database.ExecuteScript(waitForOthers);
    database.ExecuteScript("PRAGMA locking_mode = EXCLUSIVE"); // without shared-memory file
    version_ = static_cast<int32_t>(database.ExecuteQuery("PRAGMA user_version")[0]["user_version"].toInt());
    checkVersion(version_);
    const std::string state = database.ExecuteQuery("PRAGMA integrity_check(1)")[0]["integrity_check"].toText();
    if (state != "ok") throw std::runtime_error(state);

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
    for (const Json& part : database.ExecuteQuery("SELECT * FROM parts ORDER BY rowid")) {
        const std::string name = part["name"].toText();
        const Json::Bytes& document = part["document"].bytes();
        if (AssetBundleCommon::crc32(textOf(document)) != part["crc32"].toInt())
            throw std::runtime_error("'" + name + "' is damaged");
        digests_[name] = static_cast<uint64_t>(part["digest"].toInt());
        const Json value = Json::parseBson(document)["value"];
        if (name == sumName) before = static_cast<uint32_t>(value.toInt());
        const size_t space = name.find(' ');
        space == name.npos ? put(name, value) : lists[name.substr(0, space)].push_back(value);
    }
    if (const auto sum = digests_.find(sumName); sum != digests_.end()) { // earlier versions had none
        const uint32_t state = stateOf(file);
        if (sum->second != sumOf(digests_) || (state != stateOf(sum->second) && state != before))
            throw std::runtime_error("its parts are inconsistent");
    }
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
    if (!database_.IsConnectionOpen() && isDatabase(file_))
        open(); // its checkpoint changes the state that is noted below
    Changes changes;
    size_t known = 0;
    auto next = digests_.cbegin(); // thousands of characters have the same order in both maps, which saves the search
    auto place = changes.digests.cend();
    const auto add = [&](const std::string& name, uint64_t digest, const std::function<Json()>& write) {
        const auto before = next != digests_.end() && next->first == name ? next : digests_.find(name);
        if (before != digests_.end()) {
            ++known;
            next = std::next(before);
        }
        const bool isSaved = version_ == dataVersion && before != digests_.end() && before->second == digest;
        if (!isSaved) changes.documents.emplace_back(name, write());
        const size_t count = changes.digests.size();
        place = std::next(changes.digests.emplace_hint(place, name, digest));
        if (changes.digests.size() == count) throw std::logic_error("'" + name + "' is to be saved twice");
    };
    const std::vector<uint64_t> digests = snapshot.digests();
    for (size_t i = 0; i < digests.size(); ++i) add(snapshot.parts_[i].name, digests[i], snapshot.parts_[i].write);
    add(sumName, sumOf(changes.digests), [this] { return stateOf(opened_); });
    if (known == digests_.size()) return changes;
    for (const auto& [name, digest] : digests_)
        if (!changes.digests.contains(name)) changes.gone.push_back(name);
    return changes;
}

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
            Guard("writing the log of changes into the file",
                  [&] { database_.ExecuteScript("PRAGMA wal_checkpoint(TRUNCATE)"); });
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
    digests_ = std::move(changes.digests);
    version_ = dataVersion;
}

void SavedData::write(SqliteDatabase& database, const Changes& changes) const
{
    database.ExecuteScript("BEGIN");
    try {
        if (version_ != dataVersion) database.ExecuteScript("PRAGMA user_version = " + std::to_string(dataVersion));
        const auto state = static_cast<int32_t>(stateOf(changes.digests.at(sumName)));
        database.ExecuteScript("PRAGMA application_id = " + std::to_string(state));
        for (const std::string& name : changes.gone)
            database.ExecuteNonQuery("DELETE FROM parts WHERE name = {0}", name);
        for (const auto& [name, value] : changes.documents) {
            const Json::Bytes document = Json::object({{"value", value}}).bson();
            database.ExecuteNonQuery(
                "INSERT INTO parts VALUES ({0}, {1}, {2}, {3}) ON CONFLICT (name) DO UPDATE SET "
                "digest = excluded.digest, crc32 = excluded.crc32, document = excluded.document", // keeps the row's position
                name, changes.digests.at(name), AssetBundleCommon::crc32(textOf(document)), document);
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
    database.ExecuteScript("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF;"
                           "CREATE TABLE parts (name TEXT PRIMARY KEY, digest INTEGER, crc32 INTEGER, document BLOB)");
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
