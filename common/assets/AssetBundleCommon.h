#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

/// Operations on files and their paths, such as copying, checksums and compression. Output files are replaced atomically.
/// Errors are thrown.
class AssetBundleCommon
{
public:
    using Path = std::filesystem::path;

    // ---- Parts of a path, with "/" or "\" as separator
    static std::string GetFileName(std::string_view path);
    static std::string GetDirectoryName(std::string_view path);
    static std::string GetFilePathWithoutExtension(std::string_view path);

    // ---- Return the number of bytes copied, read or written; `crc` is their CRC-32
    static uint64_t FileCopy(const Path& source, const Path& destination);
    static uint64_t FileCopy(const Path& source, const Path& destination, uint32_t& crc);
    static uint64_t FileChecksums(const Path& source, uint32_t& crc);
    /// Calculates the checksum of the decoded content of a Base64 file.
    static uint64_t Base64FileChecksums(const Path& source, uint32_t& crc);
    /// Encodes a file to Base64. `MaxLineNumber`: maximum length of a line, limited to 80; -1: a single line.
    static uint64_t FileCopyEncode(const Path& source, const Path& destination, int MaxLineNumber = -1);
    static uint64_t FileCopyDecode(const Path& source, const Path& destination);
    /// Compresses with gzip, at the highest level.
    static uint64_t FileCompress(const Path& source, const Path& destination);
    /// Decompresses a gzip file. Throws if the file is damaged, or if the result exceeds `limit` bytes.
    static uint64_t FileDecompress(const Path& source, const Path& destination, uint64_t limit = 256 << 20);

    /// Deletes the journal files that SQLite has left for `database`. SQLite would otherwise apply them to a new database of
    /// that name.
    static void RemoveJournals(const Path& database);

    /// Calculates a CRC-32 checksum, as in gzip files. `before`: the checksum of the preceding bytes.
    static uint32_t crc32(std::string_view bytes, uint32_t before = 0);
};
