/*
 * Compresses and unpacks in memory with zlib. Both directions share run(), which drives the given
 * zlib function through a 64 KiB buffer, while the local Stream types free zlib's state even when
 * run() throws.
 */
#include "engine/Gzip.h"

#include <array>
#include <stdexcept>
#include <zlib.h>

namespace
{
// Adding 16 to the window bits selects the gzip format instead of zlib's own: 15 + 16 = 31.
constexpr int largestWindow = 15, withGzipHeader = 16, usualMemory = 8;

std::string run(int (*step)(z_stream*, int), z_stream& stream, std::string_view input, size_t limit)
{
    std::string output;
    std::array<char, 1 << 16> buffer;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
    stream.avail_in = static_cast<uInt>(input.size());
    int result;
    do {
        stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
        stream.avail_out = buffer.size();
        result = step(&stream, Z_FINISH);
        output.append(buffer.data(), buffer.size() - stream.avail_out);
        if (output.size() > limit) throw std::runtime_error("the gzip data is too long");
    } while (stream.avail_out == 0 && result != Z_STREAM_END);
    // The last call left room in the buffer without reaching the end, so the input is cut off or
    // corrupt.
    if (result != Z_STREAM_END) throw std::runtime_error("the gzip data is damaged");
    return output;
}
} // namespace

std::string gzip(std::string_view bytes)
{
    struct Stream : z_stream
    {
        ~Stream() { deflateEnd(this); }
    } stream{};
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, largestWindow + withGzipHeader, usualMemory,
                 Z_DEFAULT_STRATEGY);
    return run(deflate, stream, bytes, ~size_t());
}

std::string gunzip(std::string_view bytes, size_t limit)
{
    struct Stream : z_stream
    {
        ~Stream() { inflateEnd(this); }
    } stream{};
    inflateInit2(&stream, largestWindow + withGzipHeader);
    return run(inflate, stream, bytes, limit);
}
