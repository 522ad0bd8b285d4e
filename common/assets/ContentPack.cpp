/*
 * Turns a content folder into the files of a patch host. A stamp of file metadata decides whether
 * there is work; then files are grouped into bundles named by their hash, and the comparison with
 * the last catalogue yields the next version and its patch archives. The catalogue in the output
 * folder is thus both a result and the input of the next run. packInAdvance() runs the same steps
 * in a subfolder, and a later packContent() with an equal stamp moves that result into place. The
 * stamp is written at the end, so an interrupted run is repeated.
 */
#include "assets/ContentPack.h"

#include "assets/AssetBundleCommon.h"
#include "assets/AssetDataBase.h"
#include "assets/Bundle.h"
#include "assets/CurrentBundleVersion.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/render/Picture.h"
#include "engine/Sha256.h"
#include "engine/Tar.h"
#include "engine/Utf8.h"
#include "net/StartupDirectory.h"
#include "tables/ContentTables.h"
#include "tables/SqliteDatabase.h"
#include "world/CameraTween.h"

#include <algorithm>
#include <chrono>
#include <set>

namespace
{
using Path = std::filesystem::path;

// The number of this value is part of the catalogue's file name, and its enum name is part of the
// output folders and the name of the manifest.
constexpr aPlatform platform = aPlatform::Android;
constexpr int16_t line = 1;             // VersionId of all entries
constexpr size_t packageSize = 2 << 20; // an interrupted download loses less than this many bytes

void write(const Path& path, std::string_view bytes)
{
    SafeFile file(path);
    file.write(bytes);
    file.commit();
}

// Returns an empty list for a missing folder, so callers need no special case for the first run.
std::vector<Path> filesBelow(const Path& folder)
{
    std::vector<Path> files;
    if (!exists(folder)) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    // Directory iteration has no fixed order. Without sorting, the stamp of unchanged content
    // could differ, and so could the order of the joined texts and thereby the hash of their
    // bundle.
    std::ranges::sort(files);
    return files;
}

/// Detects changed files by their metadata, without reading them.
class Stamp
{
public:
    /// Describes the files below `content`. `out`: folder of the patch host, which contains the stamp of the last run.
    Stamp(const Path& out, const Path& content) : file_(fileIn(out))
    {
        add("/proc/self/exe"); // another version of this program may produce different output
        for (const Path& each : filesBelow(content)) add(each);
    }
    static Path fileIn(const Path& out) { return out / ".pack/content"; }
    bool isSame() const { return isIn(file_); }
    // The text describes only the program and the content, not the output folder, so it can be
    // compared with the stamp of any other output folder.
    bool isSameIn(const Path& otherOut) const { return isIn(fileIn(otherOut)); }
    // Writes the text from the constructor, not the present state. If a file changes during
    // packing, the kept stamp no longer matches, and the next run packs again.
    void keep() const { write(file_, text_); }

private:
    bool isIn(const Path& file) const { return exists(file) && readFile(file) == text_; }
    void add(const Path& file)
    {
        // Size and time are read through symbolic links, so "/proc/self/exe" gives those of the
        // executable itself. The path enters the stamp as the caller wrote it: the same folder
        // given once as relative and once as absolute counts as changed.
        const int64_t changed = last_write_time(file).time_since_epoch().count();
        text_ += file.string() + " " + std::to_string(file_size(file)) + " " + std::to_string(changed) + "\n";
    }
    const Path file_;
    std::string text_;
};

// ---- The catalogue

struct Catalogue
{
    aVersion version;
    // One row for each asset path. Assets of the same bundle repeat its UUID, size and checksum.
    std::vector<aFile> files;
    // Packages hold all bundles of the current version. Patches accumulate over the versions,
    // oldest first, and dropLongPatches() relies on that order.
    std::vector<aData> packages, patches;
};

Catalogue readCatalogue(const Path& path)
{
    Catalogue catalogue;
    SqliteDatabase db;
    db.Open(path);
    if (const auto version = db.ExecuteQueryObject<aVersion>("SELECT * FROM aVersion")) catalogue.version = *version;
    catalogue.files = db.ExecuteQueryList<aFile>("SELECT * FROM aSource");
    catalogue.packages = db.ExecuteQueryList<aData>("SELECT * FROM aPackage");
    catalogue.patches = db.ExecuteQueryList<aData>("SELECT * FROM aPatch");
    return catalogue;
}

// Derives the table from the JSON form of T: the names and order of its members become the
// columns. Each row must yield the same members in the same order as a default T, because cells
// are matched by position.
template <WithFields T> void writeTable(SqliteDatabase& db, const std::string& table, const std::vector<T>& rows)
{
    const Json first = toJson(T());
    std::string columns, values;
    for (size_t i = 0; i < first.size(); ++i) {
        const auto& [name, value] = first.members()[i];
        columns += (i ? ", " : "") + name + (value.isText() ? " TEXT" : " INTEGER");
        // Builds one placeholder per column: three columns give "{0}, {1}, {2}".
        values += (i ? ", {" : "{") + std::to_string(i) + "}";
    }
    db.ExecuteNonQuery("CREATE TABLE " + table + " (" + columns + ")");
    for (const T& row : rows) {
        const Json json = toJson(row);
        std::vector<Json> cells;
        for (const auto& [name, value] : json.members()) cells.push_back(value);
        db.Execute("INSERT INTO " + table + " VALUES (" + values + ")", cells);
    }
}

void writeCatalogue(const Catalogue& catalogue, const Path& path)
{
    create_directories(path.parent_path());
    // publish() unpacks the last catalogue to this same path. CREATE TABLE would fail on the
    // tables that it contains.
    remove(path);
    SqliteDatabase db;
    db.Open(path);
    // The database is a working copy that is built anew each time, so it can do without a journal.
    // One transaction around all rows avoids a commit for each INSERT.
    db.ExecuteScript("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; BEGIN");
    writeTable<aVersion>(db, "aVersion", {catalogue.version});
    writeTable(db, "aSource", catalogue.files);
    writeTable(db, "aPackage", catalogue.packages);
    writeTable(db, "aPatch", catalogue.patches);
    db.ExecuteScript("COMMIT");
    db.Close();
}

// ---- Bundles

Json parse(const std::string& path, const std::string& text)
{
    try {
        return Json::parse(text);
    } catch (const JsonError& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

/// Files that share a bundle, by their path without extension.
using Parts = std::map<std::string, Bundle::Files>;

// Collects encoding and picture mistakes from all files before it throws, so that one run reports
// them together. A JSON syntax error or a duplicate path ends the run at once.
Parts readContent(const Path& content, const Path& tableTexts)
{
    Parts parts;
    auto add = [&](const std::string& path, std::string bytes) {
        // "ui/shop.json" and "ui/shop.png" both go to the key "ui/shop". Only the last extension
        // is removed, so "ui/shop.old.json" has the key "ui/shop.old".
        if (!parts[Path(path).replace_extension()].emplace(path, std::move(bytes)).second)
            throw std::runtime_error("Two files differ only in upper and lower case: '" + path + "'.");
    };
    std::string texts, mistakes;
    for (const Path& file : filesBelow(content)) {
        const std::string path = lowerCase(file.lexically_relative(content).generic_string());
        // pack() handles these separately, through makeTables() and writeStartup().
        if (path.starts_with("tables/") || path == "startup.json") continue;
        std::string bytes = readFile(file);
        if (path.starts_with("texts/")) {
            if (!isUtf8(bytes)) mistakes += path + ": The file is not encoded in UTF-8\n";
            // The added line break keeps the last line of one file apart from the first line of
            // the next.
            texts.append(withoutMark(bytes)) += "\n";
        } else if (path == "_extrabundles/cameratween.json") {
            // Under its new extension the file gets no ".prefab" path in assetsIn() and is not
            // searched for references in packBundles().
            add("_extrabundles/cameratween.bytes", CameraTweenFile::pack(parse(path, bytes)));
        } else {
            // The picture is decoded only as a check. The bundle receives the original bytes.
            if ((path.ends_with(".png") || path.ends_with(".jpg")) && !Picture::read(bytes, path))
                mistakes += path + ": This picture is broken\n";
            add(path, std::move(bytes));
        }
    }
    if (!mistakes.empty()) throw ContentError(mistakes);
    add("_extrabundles/uisource.asset", std::move(texts));
    if (exists(tableTexts)) add("_extrabundles/tablesource.asset", readFile(tableTexts));
    return parts;
}

/// Returns the paths by which the game can request the assets of a bundle. Besides the paths of its files, a JSON file adds a
/// path ending in ".prefab", and a JSON file with a PNG picture adds one ending in ".asset".
std::vector<std::string> assetsIn(const std::string& part, const Bundle::Files& files)
{
    std::vector<std::string> assets;
    for (const auto& [path, content] : files) assets.push_back(path);
    // With "ui/shop.json" and "ui/shop.png", the part "ui/shop" yields these two paths,
    // "ui/shop.prefab" and "ui/shop.asset".
    if (files.contains(part + ".json")) {
        assets.push_back(part + ".prefab");
        if (files.contains(part + ".png")) assets.push_back(part + ".asset");
    }
    return assets;
}

// Visits texts at any depth, but only values: the names of members are not passed on.
void forEachText(const Json& json, const std::function<void(const std::string&)>& use)
{
    if (json.isText()) use(json.toText());
    for (const Json& item : json.items()) forEachText(item, use);
    for (const auto& [name, value] : json.members()) forEachText(value, use);
}

struct Packed
{
    std::vector<aFile> files;
    std::map<std::string, std::string> bundles; // content by UUID
    std::string manifest;
};

// Works in two passes. The first gives every bundle its UUID; the second resolves references,
// since a layout may name an asset whose bundle comes later in the map.
Packed packBundles(const Parts& parts)
{
    Packed packed;
    std::map<std::string, std::string> bundleOf; // by asset
    for (const auto& [part, files] : parts) {
        std::string bytes = Bundle::pack(files);
        // Shared by all assets of the part; only Id and FileName change below. Version is left
        // unset, because only publish() knows which bundles are new.
        aFile row{.VersionId = line,
                  .BuildType = part.starts_with("scenes/") ? aBuildType::Scenes : aBuildType::Normal,
                  .FileName = {},
                  .UUID = sha256(bytes).substr(0, 32),
                  .PackedSize = static_cast<int32_t>(bytes.size()),
                  .Size = static_cast<int32_t>(bytes.size()),
                  .Crc32 = static_cast<int32_t>(AssetBundleCommon::crc32(bytes)),
                  .State = aFileState::Normal};
        for (const std::string& asset : assetsIn(part, files)) {
            row.Id = static_cast<int32_t>(packed.files.size() + 1);
            row.FileName = asset;
            packed.files.push_back(row);
            bundleOf[asset] = row.UUID;
        }
        packed.bundles[row.UUID] = std::move(bytes);
    }

    // A bundle depends on the bundles whose assets its layouts name.
    Bundle::Dependencies needed;
    for (const auto& [part, files] : parts)
        for (const auto& [path, content] : files) {
            if (!path.ends_with(".json")) continue;
            const std::string own = bundleOf[path];
            // The set removes repeated references and sorts the names, so the same content gives
            // the same list. publish() compares the checksum of the manifest made from it.
            std::set<std::string> others;
            forEachText(parse(path, content), [&](const std::string& text) {
                // Keys are in lower case, as readContent() made them, so the text must be too.
                // Without a '#', find() returns npos and the whole text is looked up. Texts that
                // match no asset are ignored.
                const auto found = bundleOf.find(lowerCase(text.substr(0, text.find('#')))); // "Human.glb#Hair": mesh
                if (found != bundleOf.end() && found->second != own)
                    others.insert(AssetStore::bundleName(found->second));
            });
            if (!others.empty()) needed[AssetStore::bundleName(own)] = {others.begin(), others.end()};
        }
    packed.manifest = Bundle::packManifest(needed);
    return packed;
}

// ---- Output for the patch host

class Host
{
public:
    explicit Host(Path out) : out_(std::move(out)) {}

    static Path catalogueIn(const Path& out) { return out / ("AssetDataBase." + std::to_string(+platform) + ".db.gz"); }

    // Ends without output if neither the compatibility version, the manifest nor the assets differ
    // from the last catalogue. `firstVersion` counts only if there is no catalogue yet; otherwise
    // the version rises by one.
    void publish(const Packed& packed, int32_t firstVersion)
    {
        const Path catalogue = catalogueIn(out_), unpacked = unpackedCatalogue();
        Catalogue old;
        const bool isFirst = !exists(catalogue);
        if (!isFirst) {
            AssetBundleCommon::FileDecompress(catalogue, unpacked);
            old = readCatalogue(unpacked);
        }
        Catalogue next{.version = {.Id = line,
                                   .Name = std::string(enumName(platform)),
                                   .Platform = platform,
                                   .Version = isFirst ? firstVersion : old.version.Version + 1,
                                   .MiniVersion = old.version.MiniVersion,
                                   .AppVersion = CurrentBundleVersion::version,
                                   .Size = static_cast<int32_t>(packed.manifest.size()),
                                   .Crc32 = static_cast<int32_t>(AssetBundleCommon::crc32(packed.manifest))},
                       .files = packed.files,
                       .packages = {},
                       .patches = old.patches};
        // Rows are compared by name and UUID alone. Their versions cannot be compared: the old
        // rows have theirs, the new ones get them below.
        if (old.version.AppVersion == next.version.AppVersion && old.version.Crc32 == next.version.Crc32 &&
            std::ranges::equal(old.files, next.files, {}, contentOf, contentOf))
            return;

        std::map<std::string, int32_t> since; // version that introduced each bundle
        // Only the last catalogue is consulted. A bundle of version 5 that is absent in 6 and
        // returns in 7 counts as new in 7.
        for (const aFile& file : old.files) since[file.UUID] = file.Version;
        std::map<std::string, std::string> fresh;
        for (aFile& file : next.files) {
            const auto found = since.find(file.UUID);
            // If version 8 is being made, a bundle known since version 5 keeps 5, while a new one
            // gets 8 and goes into the patch.
            file.Version = found == since.end() ? next.version.Version : found->second;
            if (found == since.end()) fresh[file.UUID] = packed.bundles.at(file.UUID);
        }

        const std::string number = std::to_string(next.version.Version);
        next.packages = archive("Pack", number, packed.bundles, next.version.Version);
        if (isFirst) {
            // There are no patches yet, so this version is also the oldest from which patches lead
            // on.
            next.version.MiniVersion = next.version.Version;
        } else {
            // `fresh` is empty if assets were only removed. The version then adds no patch
            // archive.
            for (aData& patch : archive("Patch", number, fresh, next.version.Version)) next.patches.push_back(patch);
            dropLongPatches(next);
        }
        for (const auto& [uuid, bytes] : packed.bundles) {
            const Path file = folder("Library") / AssetStore::bundleName(uuid);
            // The name is derived from the content, so a file that exists already need not be
            // written again.
            if (!exists(file)) write(file, bytes);
        }
        write(folder("Library") / next.version.Name, packed.manifest);

        // The catalogue follows the files that it names, and old files are deleted after it is
        // replaced. In another order, clients could read a catalogue that names absent files.
        writeCatalogue(next, unpacked);
        AssetBundleCommon::FileCompress(unpacked, catalogue);
        removeOld(next);
    }

    /// Moves the files here that packInAdvance() has created in the folder `ready`, except for their stamp.
    void take(const Path& ready) const
    {
        // The list is complete before the first move, so moving does not disturb the loop. After
        // an interruption the stamp is still in `ready`, and the next packContent() moves the
        // rest.
        for (const Path& file : filesBelow(ready)) {
            if (file == Stamp::fileIn(ready)) continue; // valid until all others are moved
            const Path target = out_ / file.lexically_relative(ready);
            create_directories(target.parent_path());
            rename(file, target);
        }
        // This working copy has just been moved here. publish() leaves one even if it finds no
        // change, since it unpacks the last catalogue first.
        removeOld(readCatalogue(unpackedCatalogue()));
    }

private:
    Path unpackedCatalogue() const { return out_ / ".pack/AssetDataBase.db"; }
    static std::pair<std::string, std::string> contentOf(const aFile& file) { return {file.FileName, file.UUID}; }

    /// Packs bundles into archives.
    std::vector<aData> archive(const char* kind, const std::string& name,
                               const std::map<std::string, std::string>& bundles, int32_t version) const
    {
        std::vector<aData> archives;
        create_directories(folder(kind));
        for (auto next = bundles.begin(); next != bundles.end();) {
            const auto id = static_cast<int32_t>(archives.size() + 1);
            const std::string fileName = name + "." + std::to_string(id) + ".tar";
            const Path path = folder(kind) / fileName;
            TarWriter tar(path);
            // The size is tested before a bundle is added, so each archive gets at least one and
            // may exceed the limit by part of its last. Bundles of 1.5, 1 and 3 MiB give two
            // archives: 1.5 + 1, and 3.
            for (size_t size = 0; next != bundles.end() && size < packageSize; ++next) {
                tar.add(next->first, next->second);
                size += next->second.size();
            }
            tar.close();
            // The recorded size is that of the finished tar file, headers included, so the archive
            // must be closed before.
            archives.push_back({id, line, version, fileName, static_cast<int32_t>(file_size(path))});
        }
        return archives;
    }

    /// Drops the oldest patches until all patches together are not larger than a full download.
    static void dropLongPatches(Catalogue& catalogue)
    {
        auto sum = [](const std::vector<aData>& archives) {
            // Sizes are 32-bit values whose sum may not fit into 32 bits.
            int64_t size = 0;
            for (const aData& archive : archives) size += archive.Size;
            return size;
        };
        // With packages of 10 MB and patches of 6, 3 and 4 MB for versions 5, 6 and 7, the sum of
        // 13 is too large. Version 5 becomes MiniVersion and loses all its archives; 7 MB remain.
        // An empty list has the sum 0, which ends the loop.
        while (sum(catalogue.patches) > sum(catalogue.packages)) {
            catalogue.version.MiniVersion = catalogue.patches.front().Version;
            std::erase_if(catalogue.patches,
                          [&](const aData& patch) { return patch.Version <= catalogue.version.MiniVersion; });
        }
    }

    // Deletes every file in the three platform folders that the catalogue does not name, including
    // files from elsewhere.
    void removeOld(const Catalogue& catalogue) const
    {
        std::set<Path> named{folder("Library") / catalogue.version.Name};
        for (const aFile& file : catalogue.files) named.insert(folder("Library") / AssetStore::bundleName(file.UUID));
        for (const aData& package : catalogue.packages) named.insert(folder("Pack") / package.FileName);
        for (const aData& patch : catalogue.patches) named.insert(folder("Patch") / patch.FileName);
        for (const char* kind : {"Library", "Pack", "Patch"})
            for (const Path& file : filesBelow(folder(kind)))
                if (!named.contains(file)) remove(file);
    }

    /// Returns the output folder for this platform. `name`: "Library", "Pack" or "Patch".
    Path folder(const char* name) const { return out_ / name / enumName(platform); }

    const Path out_;
};

void writeStartup(const Path& description, const Path& tables, const Path& target)
{
    StartupDirectory directory;
    try {
        fromJson(Json::parse(readFile(description)), directory);
    } catch (const JsonError& error) {
        throw std::runtime_error("startup.json: " + std::string(error.what()));
    }
    // The digest covers the compressed file as it is served, so pack() must write the tables
    // before this.
    const std::string digest = exists(tables) ? sha256(readFile(tables)) : "";
    for (auto* services : {&directory.defaults, &directory.services})
        for (Service& service : *services) service.external = digest;
    const Json::Bytes document = toJson(directory).bson();
    // Despite its extension, the target contains gzip-compressed BSON.
    write(target, gzip({reinterpret_cast<const char*>(document.data()), document.size()}));
}

int32_t minutesSince1970()
{
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // Counted in minutes, the time fits into 32 bits for about 4,000 years.
    return static_cast<int32_t>(std::chrono::duration_cast<std::chrono::minutes>(now).count());
}

/// Returns the folder for packInAdvance().
Path advanceIn(const Path& out) { return out / ".pack/next"; }

// The order matters: makeTables() creates the texts that readContent() puts into a bundle, and the
// compressed tables must exist before writeStartup() hashes them.
void pack(const Path& content, const Path& out, std::optional<int32_t> firstVersion)
{
    const Path kept = out / ".pack", tableTexts = kept / "TableTexts.txt", tables = out / "Table.db.gz";
    if (exists(content / "tables")) { // always, because the tables refer to other content
        create_directories(kept);
        makeTables(content / "tables", kept / "Table.db", tableTexts, content);
        AssetBundleCommon::FileCompress(kept / "Table.db", tables);
    }
    Host(out).publish(packBundles(readContent(content, tableTexts)), firstVersion.value_or(minutesSince1970()));
    if (exists(content / "startup.json"))
        writeStartup(content / "startup.json", tables, out / "zub/Startup/startup.bson");
}
} // namespace

bool packContent(const Path& content, const Path& out, std::optional<int32_t> firstVersion)
{
    const Stamp all(out, content);
    if (all.isSame()) return false;
    const Path ready = advanceIn(out);
    // Prepared output is used only if content and program are still as they were then. Its version
    // was fixed at that time, so `firstVersion` has no effect here.
    if (all.isSameIn(ready))
        Host(out).take(ready);
    else
        pack(content, out, firstVersion);
    all.keep();
    remove_all(ready);
    return true;
}

Path packInAdvance(const Path& content, const Path& out)
{
    if (Stamp(out, content).isSame()) return out;
    const Path ready = advanceIn(out), last = Host::catalogueIn(out);
    // Removes what an earlier call prepared, so that no outdated file is moved later.
    remove_all(ready);
    create_directories(ready);
    if (exists(last)) copy_file(last, Host::catalogueIn(ready)); // the next version continues this one
    // This also leaves a stamp in `ready`, by which the later packContent() recognises the
    // prepared output.
    packContent(content, ready);
    return ready;
}
