#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Packs with gzip, or unpacks, piece by piece. Throws std::runtime_error when what it unpacks is damaged.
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

/// A gzip stream whose header says nothing but that.
std::string gzip(std::string_view bytes);

/// Throws std::runtime_error when it is damaged, or longer than `limit` when unpacked.
std::string gunzip(std::string_view stream, size_t limit = 64 << 20);
