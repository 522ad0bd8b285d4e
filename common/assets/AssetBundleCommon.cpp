/*
 * Copies, converts and checks files, and splits their paths. Plain copies, checksums and gzip work
 * piece by piece, so large files need little memory, whereas Base64 files are held in memory
 * whole. Each output goes through a SafeFile and counts only after commit(), which comes last, so
 * an exception on the way leaves the previous file in place.
 */
#include "assets/AssetBundleCommon.h"

#include "engine/Base64.h"
#include "engine/Files.h"
#include "engine/Gzip.h"

#include <zlib.h>

namespace
{
constexpr const char* separators = "\\/";

// Packs or unpacks, and returns the size of the output, not of the source.
uint64_t convert(GzipStream::Way way, const std::filesystem::path& source, const std::filesystem::path& destination,
                 uint64_t limit = UINT64_MAX)
{
    SafeFile target(destination);
    uint64_t written = 0;
    GzipStream stream(way, [&](std::string_view piece) {
        written += piece.size();
        // Checked before the piece is written, so the output never grows beyond the limit, however
        // small the archive was.
        if (written > limit) throw std::runtime_error("'" + source.string() + "' is too large when unpacked");
        target.write(piece);
    });
    readPieces(source, [&](std::string_view piece) { stream.write(piece); });
    // The stream may still hold output, which has to reach the target before the commit.
    stream.finish();
    target.commit();
    return written;
}
} // namespace

// ---- Paths

std::string AssetBundleCommon::GetFileName(std::string_view path)
{
    // "ui/a.png" gives "a.png" and "ui/" gives an empty name. A path whose only separator is its
    // first character is returned whole.
    const size_t separator = path.find_last_of(separators);
    return std::string(separator == path.npos || separator == 0 ? path : path.substr(separator + 1));
}

std::string AssetBundleCommon::GetDirectoryName(std::string_view path)
{
    // "ui/img/a.png" gives "ui/img", without the last separator.
    const size_t separator = path.find_last_of(separators);
    return std::string(separator == path.npos ? "" : path.substr(0, separator));
}

std::string AssetBundleCommon::GetFilePathWithoutExtension(std::string_view path)
{
    // Only the last ending goes: "a.tar.gz" gives "a.tar". A name such as ".db" is kept.
    const size_t dot = path.rfind('.');
    return std::string(dot == path.npos || dot == 0 ? path : path.substr(0, dot));
}

// ---- Files

uint32_t AssetBundleCommon::crc32(std::string_view bytes, uint32_t before)
{
    // Feeding the previous result back in gives the same checksum as one call with all the bytes.
    return static_cast<uint32_t>(::crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

uint64_t AssetBundleCommon::FileCopy(const Path& source, const Path& destination)
{
    uint32_t crc = 0;
    return FileCopy(source, destination, crc);
}

uint64_t AssetBundleCommon::FileCopy(const Path& source, const Path& destination, uint32_t& crc)
{
    // Pieces are chained from 0, so the caller's old value has no influence.
    crc = 0;
    SafeFile target(destination);
    const uint64_t size = readPieces(source, [&](std::string_view piece) {
        target.write(piece);
        crc = crc32(piece, crc);
    });
    target.commit();
    return size;
}

uint64_t AssetBundleCommon::FileChecksums(const Path& source, uint32_t& crc)
{
    crc = 0;
    return readPieces(source, [&](std::string_view piece) { crc = crc32(piece, crc); });
}

uint64_t AssetBundleCommon::Base64FileChecksums(const Path& source, uint32_t& crc)
{
    // Size and checksum are those of the decoded bytes, so they can be compared with the original
    // file.
    const std::string bytes = fromBase64(readFile(source));
    crc = crc32(bytes);
    return bytes.size();
}

uint64_t AssetBundleCommon::FileCopyEncode(const Path& source, const Path& destination, int MaxLineNumber)
{
    // Negative values become 0, which stands for a single line; 200 becomes 80.
    const std::string text = toBase64(readFile(source), MaxLineNumber < 0 ? 0 : std::min(MaxLineNumber, 80));
    SafeFile target(destination);
    target.write(text);
    target.commit();
    return text.size();
}

uint64_t AssetBundleCommon::FileCopyDecode(const Path& source, const Path& destination)
{
    const std::string bytes = fromBase64(readFile(source));
    SafeFile target(destination);
    target.write(bytes);
    target.commit();
    return bytes.size();
}

uint64_t AssetBundleCommon::FileCompress(const Path& source, const Path& destination)
{
    return convert(GzipStream::Pack, source, destination);
}

uint64_t AssetBundleCommon::FileDecompress(const Path& source, const Path& destination, uint64_t limit)
{
    return convert(GzipStream::Unpack, source, destination, limit);
}

void AssetBundleCommon::RemoveJournals(const Path& database)
{
    // The endings follow the full name, as in "Table.db-wal". Files that do not exist are no
    // error.
    for (const char* ending : {"-journal", "-wal", "-shm"}) std::filesystem::remove(database.string() + ending);
}
