#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct archive;

/// Reads the files of a tar archive in order. All functions throw std::runtime_error on failure.
///
///     TarReader tar(path);
///     while (tar.next()) tar.read([&](std::string_view piece) { … });
class TarReader
{
public:
    explicit TarReader(const std::filesystem::path& path);

    /// Advances to the first or next file; false at the end. Skips folders, refuses links and devices. The name is untrusted
    /// ("../../x").
    bool next();
    const std::string& name() const { return name_; }
    uint64_t size() const { return size_; }
    /// Reads the content of the current file, in pieces.
    void read(const std::function<void(std::string_view piece)>& use);

private:
    std::unique_ptr<archive, int (*)(archive*)> archive_;
    std::string name_;
    uint64_t size_ = 0;
};

class TarWriter
{
public:
    /// Creates the archive. Replaces an existing file.
    explicit TarWriter(const std::filesystem::path& path);
    /// Adds a file. The output is deterministic.
    void add(const std::string& name, std::string_view content);
    void close();

private:
    std::unique_ptr<archive, int (*)(archive*)> archive_;
};
