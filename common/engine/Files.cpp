#include "engine/Files.h"

#include <fcntl.h>
#include <memory>
#include <mutex>
#include <set>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace
{
// Temporary files in use. Two threads may write the same file at once, each to its own temporary file; the last commit wins.
std::mutex mutex;
std::set<std::filesystem::path> temporaries;

[[noreturn]] void fail(const char* what, const std::filesystem::path& path)
{
    throw std::system_error(errno, std::generic_category(), std::string(what) + " '" + path.string() + "'");
}
} // namespace

std::string readFile(const std::filesystem::path& path)
{
    std::string content;
    readPieces(path, [&](std::string_view piece) { content += piece; });
    return content;
}

uint64_t readPieces(const std::filesystem::path& path, const std::function<void(std::string_view)>& use)
{
    struct File
    {
        const int handle;
        ~File() { close(handle); }
    } file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (file.handle < 0) fail("cannot open", path);

    constexpr size_t size = 1 << 19;
    const auto buffer = std::make_unique_for_overwrite<char[]>(size);
    uint64_t total = 0;
    while (const ssize_t count = read(file.handle, buffer.get(), size)) {
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) fail("cannot read", path);
        total += static_cast<uint64_t>(count);
        use({buffer.get(), static_cast<size_t>(count)});
    }
    return total;
}

SafeFile::SafeFile(const std::filesystem::path& path, unsigned mode) : path_(absolute(path)), temporary_(path_)
{
    create_directories(path_.parent_path());
    std::lock_guard lock(mutex);
    do temporary_ += ".part";
    while (temporaries.contains(temporary_));
    unlink(temporary_.c_str()); // left by an interrupted run
    file_ = open(temporary_.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    if (file_ < 0) fail("cannot create", temporary_);
    temporaries.insert(temporary_);
}

SafeFile::~SafeFile()
{
    if (file_ < 0) return;
    close(file_);
    std::lock_guard lock(mutex);
    unlink(temporary_.c_str());
    temporaries.erase(temporary_);
}

void SafeFile::write(std::string_view bytes)
{
    while (!bytes.empty()) {
        const ssize_t count = ::write(file_, bytes.data(), bytes.size());
        if (count < 0 && errno != EINTR) fail("cannot write", temporary_);
        if (count > 0) bytes.remove_prefix(static_cast<size_t>(count));
    }
}

void SafeFile::commit(bool waitForDisk)
{
    // Flushes the content before the rename: otherwise a power failure may leave an empty file.
    if (waitForDisk && fsync(file_) != 0) fail("cannot write", temporary_);
    {
        std::lock_guard lock(mutex);
        if (rename(temporary_.c_str(), path_.c_str()) != 0) fail("cannot replace", path_);
        temporaries.erase(temporary_);
    }
    close(std::exchange(file_, -1));
    if (!waitForDisk) return;

    const int folder = open(path_.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    fsync(folder); // flushes the rename; some file systems cannot, but the file is complete anyway
    close(folder);
}
