#pragma once

#include <filesystem>
#include <string_view>

/// A file that is in the memory as far as somebody reads it, and only once for all who do.
class MappedFile
{
public:
    /// Throws std::system_error.
    explicit MappedFile(const std::filesystem::path& path);
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;
    ~MappedFile();

    /// As long as this lives; any thread.
    std::string_view bytes() const { return bytes_; }

private:
    std::string_view bytes_;
};
