#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

/// Paths, and whole files: copied, checked, packed and unpacked. A file that is written is replaced whole or not at
/// all. What goes wrong is thrown.
class AssetBundleCommon
{
public:
    using Path = std::filesystem::path;

    // ---- Parts of a path, with "/" or "\" between them
    static std::string GetFileName(std::string_view path);
    static std::string GetDirectoryName(std::string_view path);
    static std::string GetFilePathWithoutExtension(std::string_view path);

    // ---- How many bytes were copied, read or written; `crc` is their CRC-32
    static uint64_t FileCopy(const Path& source, const Path& destination);
    static uint64_t FileCopy(const Path& source, const Path& destination, uint32_t& crc);
    static uint64_t FileChecksums(const Path& source, uint32_t& crc);
    /// Of what the Base64 text in the file stands for.
    static uint64_t Base64FileChecksums(const Path& source, uint32_t& crc);
    /// To Base64, in lines of at most so many characters, and never more than 80; -1: in one line.
    static uint64_t FileCopyEncode(const Path& source, const Path& destination, int MaxLineNumber = -1);
    static uint64_t FileCopyDecode(const Path& source, const Path& destination);
    /// With gzip, as small as it gets.
    static uint64_t FileCompress(const Path& source, const Path& destination);
    /// Throws when that gets longer than `limit`, which is far above what honest hosts send.
    static uint64_t FileDecompress(const Path& source, const Path& destination, uint64_t limit = 256 << 20);

    /// Before another database takes the place of this one: what SQLite has left beside it, it would apply to the new one.
    static void RemoveJournals(const Path& database);

    /// As gzip and zip files have it. `before` is that of the bytes before these.
    static uint32_t crc32(std::string_view bytes, uint32_t before = 0);
};
