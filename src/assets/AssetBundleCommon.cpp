/*
 * Splits path strings at either kind of slash, and copies, checksums, Base64-codes and gzips
 * files. Plain copies and gzip run piece by piece through readPieces(), while the Base64 functions
 * hold the whole file in memory. Functions that produce a file fill a SafeFile and call commit()
 * last, so an exception on the way leaves the target uncommitted. Gzip links zlib to such a file
 * in both directions.
 */
#include "assets/AssetBundleCommon.h"

#include "engine/Base64.h"
#include "engine/Files.h"

#include <array>
#include <stdexcept>
#include <zlib.h>

namespace
{
constexpr const char* separators = "\\/";

/// A gzip stream on its way into a file.
class Gzip
{
public:
    using Step = int (*)(z_stream*, int);

    // `step` and `end` must be a pair: deflate with deflateEnd, or inflate with inflateEnd. The
    // matching init must run on `stream` before write(). `target` is borrowed and must outlive
    // this object.
    Gzip(Step step, int (*end)(z_stream*), SafeFile& target) : step_(step), end_(end), target_(target) {}
    // zlib's internal state belongs to one z_stream, so a copy would release it twice.
    Gzip(const Gzip&) = delete;
    Gzip& operator=(const Gzip&) = delete;
    ~Gzip() { end_(&stream); }

    z_stream stream{};

    void write(std::string_view piece, int flush = Z_NO_FLUSH)
    {
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(piece.data()));
        stream.avail_in = static_cast<uInt>(piece.size());
        // A piece can yield more output than the buffer holds, so this repeats while input is left
        // or the last round filled the buffer.
        do {
            if (ended_ && stream.avail_in) throw std::runtime_error("there is something behind the gzip data");
            stream.next_out = buffer_.data();
            stream.avail_out = static_cast<uInt>(buffer_.size());
            const int result = step_(&stream, flush);
            // Z_BUF_ERROR only means that no progress was possible, for example when the former
            // round took the last input and exactly filled the buffer.
            if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR)
                throw std::runtime_error("the gzip data is damaged");
            ended_ = result == Z_STREAM_END;
            const size_t count = buffer_.size() - stream.avail_out;
            target_.write({reinterpret_cast<const char*>(buffer_.data()), count});
            written_ += count;
        } while (!ended_ && (stream.avail_in || !stream.avail_out));
    }
    bool ended() const { return ended_; }
    uint64_t written() const { return written_; }

private:
    const Step step_;
    int (*const end_)(z_stream*);
    SafeFile& target_;
    std::array<Bytef, 1 << 16> buffer_;
    bool ended_ = false;
    uint64_t written_ = 0;
};
} // namespace

// ---- Paths

std::string AssetBundleCommon::GetFileName(std::string_view path)
{
    // "a/b\c.txt" gives "c.txt", and "a/" gives "". If the only separator comes first, the path
    // stays whole: "/a" gives "/a".
    const size_t separator = path.find_last_of(separators);
    return std::string(separator == path.npos || separator == 0 ? path : path.substr(separator + 1));
}

std::string AssetBundleCommon::GetDirectoryName(std::string_view path)
{
    const size_t separator = path.find_last_of(separators);
    return std::string(separator == path.npos ? "" : path.substr(0, separator));
}

std::string AssetBundleCommon::GetFilePathWithoutExtension(std::string_view path)
{
    const size_t dot = path.rfind('.');
    return std::string(dot == path.npos || dot == 0 ? path : path.substr(0, dot));
}

// ---- Files

uint32_t AssetBundleCommon::crc32(std::string_view bytes, uint32_t before)
{
    // `before` is the result for the preceding bytes, or 0 at the start. Pieces passed in order
    // give the same value as the whole.
    return static_cast<uint32_t>(::crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

uint64_t AssetBundleCommon::FileCopy(const Path& source, const Path& destination)
{
    uint32_t crc = 0;
    return FileCopy(source, destination, crc);
}

uint64_t AssetBundleCommon::FileCopy(const Path& source, const Path& destination, uint32_t& crc)
{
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
    // Size and CRC are those of the decoded bytes, which FileCopyDecode() would write, not those
    // of the text.
    const std::string bytes = fromBase64(readFile(source));
    crc = crc32(bytes);
    return bytes.size();
}

uint64_t AssetBundleCommon::FileCopyEncode(const Path& source, const Path& destination, int MaxLineNumber)
{
    // -1 becomes 0, 76 stays 76, and 200 becomes 80.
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
    SafeFile target(destination);
    Gzip gzip(deflate, deflateEnd, target);
    constexpr int largestWindowWithGzipHeader = 15 + 16, usualMemory = 8;
    deflateInit2(&gzip.stream, Z_BEST_COMPRESSION, Z_DEFLATED, largestWindowWithGzipHeader, usualMemory,
                 Z_DEFAULT_STRATEGY);
    readPieces(source, [&](std::string_view piece) { gzip.write(piece); });
    // Drains what deflate still holds back and adds the gzip trailer, so an empty source also
    // gives a complete stream.
    gzip.write({}, Z_FINISH);
    target.commit();
    return gzip.written();
}

uint64_t AssetBundleCommon::FileDecompress(const Path& source, const Path& destination)
{
    SafeFile target(destination);
    Gzip gzip(inflate, inflateEnd, target);
    constexpr int largestWindowWithGzipHeader = 15 + 16;
    inflateInit2(&gzip.stream, largestWindowWithGzipHeader);
    readPieces(source, [&](std::string_view piece) { gzip.write(piece); });
    // inflate reports no error when the input merely stops, so without this test a partial file
    // would be committed. An empty source throws too.
    if (!gzip.ended()) throw std::runtime_error("the gzip file " + source.string() + " is cut off");
    target.commit();
    return gzip.written();
}
