#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct archive;

/// Reads the files of a tar archive one after the other. Everything here throws std::runtime_error.
///
///     TarReader tar(path);
///     while (tar.next()) tar.read([&](std::string_view piece) { … });
class TarReader
{
public:
    explicit TarReader(const std::filesystem::path& path);

    /// Goes on to the next file; false at the end. Folders are passed over; links and devices are an error. The name is
    /// whatever the archive says: it may well be "../../other".
    bool next();
    const std::string& name() const { return name_; }
    uint64_t size() const { return size_; }
    /// The content of this file, in pieces.
    void read(const std::function<void(std::string_view piece)>& use);

private:
    std::unique_ptr<archive, int (*)(archive*)> archive_;
    std::string name_;
    uint64_t size_ = 0;
};

class TarWriter
{
public:
    /// A file that is there already is replaced.
    explicit TarWriter(const std::filesystem::path& path);
    /// Always the same bytes for the same files.
    void add(const std::string& name, std::string_view content);
    void close();

private:
    std::unique_ptr<archive, int (*)(archive*)> archive_;
};
