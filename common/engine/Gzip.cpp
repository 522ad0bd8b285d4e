/*
 * Compresses and decompresses gzip data piece by piece with zlib. run() feeds one piece of input
 * and hands the results to the output callback in chunks of at most 64 KiB, while the zlib state
 * lives on between calls. After the last write(), finish() must follow, since only there is a
 * truncated stream noticed.
 */
#include "engine/Gzip.h"

#include <array>
#include <stdexcept>
#include <zlib.h>

struct GzipStream::State
{
    const Way way;
    z_stream stream{};
    std::array<char, 1 << 16> buffer{};
    bool ended = false;

    explicit State(Way w) : way(w)
    {
        // Adding 16 to the window size makes zlib use a gzip header and trailer instead of its own
        // format.
        constexpr int largestWindow = 15, withGzipHeader = 16, usualMemory = 8;
        if (way == Pack)
            deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, largestWindow + withGzipHeader, usualMemory,
                         Z_DEFAULT_STRATEGY);
        else
            inflateInit2(&stream, largestWindow + withGzipHeader);
    }
    ~State() { way == Pack ? deflateEnd(&stream) : inflateEnd(&stream); }
};

GzipStream::GzipStream(Way way, Output output) : state_(std::make_unique<State>(way)), output_(std::move(output)) {}
GzipStream::~GzipStream() = default;

void GzipStream::run(std::string_view piece, int flush)
{
    auto& [way, stream, buffer, ended] = *state_;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(piece.data()));
    stream.avail_in = static_cast<uInt>(piece.size());
    // A completely filled buffer may mean that more output waits inside zlib, so the loop then
    // goes round again even without input.
    do {
        if (ended && stream.avail_in) throw std::runtime_error("unexpected data follows the gzip stream");
        stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
        stream.avail_out = static_cast<uInt>(buffer.size());
        const int result = way == Pack ? deflate(&stream, flush) : inflate(&stream, flush);
        // Z_BUF_ERROR only means that no progress was possible, for example because the previous
        // round had exactly filled the buffer and nothing was left.
        if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR)
            throw std::runtime_error("the gzip data is damaged");
        ended = result == Z_STREAM_END;
        output_({buffer.data(), buffer.size() - stream.avail_out});
    } while (stream.avail_in || (!ended && !stream.avail_out));
}

void GzipStream::write(std::string_view piece) { run(piece, Z_NO_FLUSH); }

void GzipStream::finish()
{
    if (state_->way == Pack) run({}, Z_FINISH);
    if (!state_->ended) throw std::runtime_error("the gzip data is truncated");
}

std::string gzip(std::string_view bytes)
{
    std::string packed;
    GzipStream stream(GzipStream::Pack, [&](std::string_view piece) { packed += piece; });
    stream.write(bytes);
    stream.finish();
    return packed;
}

std::string gunzip(std::string_view bytes, size_t limit)
{
    std::string unpacked;
    GzipStream stream(GzipStream::Unpack, [&](std::string_view piece) {
        unpacked += piece;
        // Checked after each chunk, so the result exceeds the limit by at most 64 KiB before this
        // stops it.
        if (unpacked.size() > limit) throw std::runtime_error("the gzip data is too long");
    });
    stream.write(bytes);
    stream.finish();
    return unpacked;
}
