#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

/// Reads a whole file. Throws std::system_error.
std::string readFile(const std::filesystem::path& path);

/// Reads a file of any size in pieces. Returns its size in bytes. Throws std::system_error.
uint64_t readPieces(const std::filesystem::path& path, const std::function<void(std::string_view piece)>& use);

/// Atomic file replacement: writes a temporary file, which commit() renames to the given path. Throws std::system_error.
class SafeFile
{
public:
    /// Creates missing folders. `mode`: permissions of the written file, as for open().
    explicit SafeFile(const std::filesystem::path& path, unsigned mode = 0666);
    SafeFile(const SafeFile&) = delete;
    SafeFile& operator=(const SafeFile&) = delete;
    /// Discards the written bytes unless commit() has succeeded.
    ~SafeFile();

    void write(std::string_view bytes);
    /// Moves the written file to its path, in place of an old one. Without `waitForDisk`, a power failure may truncate the
    /// file: use that only for files that are easily created again.
    void commit(bool waitForDisk = true);

private:
    std::filesystem::path path_, temporary_;
    int file_ = -1;
};
