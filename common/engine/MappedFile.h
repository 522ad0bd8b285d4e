#pragma once

#include <filesystem>
#include <string_view>

/// A read-only memory-mapped file.
class MappedFile
{
public:
    /// Maps the file. Throws std::system_error on failure.
    explicit MappedFile(const std::filesystem::path& path);
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;
    ~MappedFile();

    /// Returns the content, valid as long as this object. It can be read on any thread.
    std::string_view bytes() const { return bytes_; }

private:
    std::string_view bytes_;
};
