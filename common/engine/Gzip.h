#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Streaming compression or decompression with gzip. Throws std::runtime_error for damaged input.
class GzipStream
{
public:
    enum Way { Pack, Unpack };
    using Output = std::function<void(std::string_view piece)>;

    GzipStream(Way way, Output output);
    ~GzipStream();
    void write(std::string_view piece);
    void finish();

private:
    struct State;
    void run(std::string_view piece, int flush);

    std::unique_ptr<State> state_;
    const Output output_;
};

/// Compresses to a gzip stream without file name and date.
std::string gzip(std::string_view bytes);

/// Decompresses a gzip stream. Throws std::runtime_error if the stream is damaged, or if the result exceeds `limit` bytes. The
/// limit protects against decompression bombs.
std::string gunzip(std::string_view stream, size_t limit = 64 << 20);
