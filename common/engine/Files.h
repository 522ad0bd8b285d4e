#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

/// The whole file. Throws std::system_error.
std::string readFile(const std::filesystem::path& path);

/// The same in pieces, for files of any size. Returns how many bytes it has.
uint64_t readPieces(const std::filesystem::path& path, const std::function<void(std::string_view piece)>& use);

/// Replaces a file whole or not at all, also when the power fails: it is written under another name beside it
/// and then renamed. Everything here throws std::system_error.
class SafeFile
{
public:
    /// Missing folders are made. `mode` says who may read a new file, as for open().
    explicit SafeFile(const std::filesystem::path& path, unsigned mode = 0666);
    SafeFile(const SafeFile&) = delete;
    SafeFile& operator=(const SafeFile&) = delete;
    /// Without commit() the old file stays.
    ~SafeFile();

    void write(std::string_view bytes);
    /// Without waiting for the disk, a power cut may leave less in the new file: for those that are checked again and
    /// easily made anew.
    void commit(bool waitForDisk = true);

private:
    std::filesystem::path path_, temporary_;
    int file_ = -1;
};
