#include "server/storage/MigrationBackup.h"

#include "engine/Files.h"
#include "engine/Log.h"

#include <vector>

namespace server
{
namespace
{
/// Scope guard that removes a file.
struct Scratch
{
    const std::filesystem::path path;
    ~Scratch()
    {
        std::error_code ignored;
        std::filesystem::remove(path, ignored);
    }
};
} // namespace

void backUpBeforeMigration(SqliteDatabase& database, const std::filesystem::path& file, int32_t version)
{
    const std::string prefix = file.filename().string() + ".version-";
    const auto backup = file.parent_path() / (prefix + std::to_string(version));
    const Scratch scratch{backup.string() + ".new"};
    SafeFile(scratch.path, 0600).commit(false); // SQLite writes into the empty file, which only the host can read
    database.ExecuteNonQuery("VACUUM INTO {0}", scratch.path.string()); // includes the write-ahead log
    SafeFile safe(backup, 0600);
    readPieces(scratch.path, [&](std::string_view piece) { safe.write(piece); });
    safe.commit();

    std::vector<std::filesystem::path> earlier;
    for (const auto& each : std::filesystem::directory_iterator(file.parent_path()))
        if (each.path().filename().string().starts_with(prefix) && each.path() != backup && each.path() != scratch.path)
            earlier.push_back(each.path());
    for (const auto& each : earlier) std::filesystem::remove(each);
    Log::information("This version changes the saved data. A backup for the earlier version is in " + backup.string() +
                     ": see docs/hosting.md.");
}
} // namespace server
