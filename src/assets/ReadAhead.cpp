#include "assets/ReadAhead.h"

#include "engine/Guard.h"

#include <fcntl.h>
#include <fstream>
#include <linux/fiemap.h>
#include <linux/fs.h>
#include <set>
#include <sys/ioctl.h>
#include <sys/syscall.h>
#include <thread>
#include <unistd.h>

namespace
{
/// Sets the I/O priority of the calling thread to idle, the lowest class. glibc has no function for this system call.
void yieldDisk()
{
    constexpr int process = 1, thisThread = 0, idleClass = 3 << 13;
    syscall(SYS_ioprio_set, process, thisThread, idleClass);
}

/// Returns the position on the disk at which a file starts, or 0 if it is unknown.
uint64_t placeOnDisk(const std::filesystem::path& path)
{
    alignas(fiemap) std::array<std::byte, sizeof(fiemap) + sizeof(fiemap_extent)> bytes{};
    auto* const map = reinterpret_cast<fiemap*>(bytes.data());
    map->fm_length = FIEMAP_MAX_OFFSET;
    map->fm_extent_count = 1;
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return 0;
    const bool isFound = ioctl(file, FS_IOC_FIEMAP, map) == 0 && map->fm_mapped_extents > 0;
    close(file);
    return isFound ? map->fm_extents[0].fe_physical : 0;
}

void readAll(const std::stop_token& stop, const std::filesystem::path& folder)
{
    yieldDisk();
    std::set<std::pair<uint64_t, std::filesystem::path>> files; // by position on the disk: reads ten times as fast
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error))
    {
        if (stop.stop_requested()) return;
        if (at->is_regular_file(error)) files.emplace(placeOnDisk(at->path()), at->path());
    }
    std::vector<char> block(1 << 20);
    for (const auto& [place, path] : files)
        for (std::ifstream file(path, std::ios::binary); file;) {
            if (stop.stop_requested()) return;
            file.read(block.data(), static_cast<std::streamsize>(block.size()));
        }
}
} // namespace

void readAhead(const std::filesystem::path& folder)
{
    static std::jthread thread; // stops at exit
    thread =
        std::jthread([folder](const std::stop_token& stop) { Guard("reading ahead", [&] { readAll(stop, folder); }); });
}
