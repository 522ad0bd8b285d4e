// Throughput of frame parsing. Target: unpacking takes little longer than the compression library alone.

#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "net/ProtocolProcessor.h"

#include <benchmark/benchmark.h>
#include <liblzf/lzf.h>

namespace
{
using Bytes = std::vector<uint8_t>;

/// Framed movement packets of `count` creatures.
Bytes frames(int count)
{
    Bytes frames;
    _PACKET_BROADCAST_CREATURE_MOVE move;
    for (int i = 0; i < count; ++i) {
        move.nSequenceID = i;
        // Each packet gets a frame of its own, so the parser has to find 1,000 boundaries in a
        // stream of 1,000 packets.
        const Bytes frame = ProtocolProcessor::Frame(move);
        frames.insert(frames.end(), frame.begin(), frame.end());
    }
    return frames;
}

Bytes loginReply()
{
    _PACKET_RESPONSE_LOGIN login;
    // Distinct numbers give the items different content, rather than one repeated pattern for the
    // compression.
    for (int i = 0; auto& item : login.UserData.ItemData) item.nSerial = item.nItemID = ++i;
    return ProtocolProcessor::Frame(login);
}

/// Parses the stream in pieces of at most 16 KiB, as the transport delivers it.
void read(benchmark::State& state, const Bytes& stream, int64_t framesInIt)
{
    int64_t received = 0;
    // One reader serves all iterations, so a stream must end with a complete frame. Otherwise its
    // rest would be joined to the next iteration's start.
    ProtocolProcessor reader([&](ProtocolProcessor::Bytes payload) {
        benchmark::DoNotOptimize(payload.data());
        ++received;
    });
    for (auto _ : state)
        for (size_t at = 0; at < stream.size(); at += 16384)
            reader.Parse(std::span(stream).subspan(at, std::min<size_t>(16384, stream.size() - at)));
    if (received != state.iterations() * framesInIt) throw std::runtime_error("packets were lost");
    state.SetItemsProcessed(received);
    // Counts the bytes as received. For packed streams this is the compressed size, so compare
    // these with plain ones by items.
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(stream.size()));
}

void ReadFrames(benchmark::State& state) { read(state, frames(1000), 1000); }
// The 1,000 frames are packed into a single one, but each inner packet must still arrive
// separately.
void ReadPackedFrames(benchmark::State& state) { read(state, ProtocolProcessor::PackedFrame(frames(1000)), 1000); }
void ReadPackedLoginReply(benchmark::State& state) { read(state, loginReply(), 1); }

// The baseline for ReadPackedLoginReply: it unpacks the same frame with the library alone, into a
// buffer that is allocated once.
void UnpackLoginReply(benchmark::State& state)
{
    const Bytes frame = loginReply();
    // 18 bytes precede the compressed data and 2 follow it, so a frame of 1,000 bytes holds 980
    // compressed ones.
    constexpr size_t packedAt = 6 + 12, around = packedAt + 2;
    Bytes plain(ProtocolProcessor::MAX_DECOMP_BUFFER);
    for (auto _ : state) {
        benchmark::DoNotOptimize(lzf_decompress(frame.data() + packedAt, static_cast<unsigned>(frame.size() - around),
                                                plain.data(), static_cast<unsigned>(plain.size())));
        benchmark::ClobberMemory();
    }
    state.SetItemsProcessed(state.iterations());
    // Uses the frame's size, as `read` does, so that both rates can be compared.
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(frame.size()));
}
} // namespace

BENCHMARK(ReadFrames);
BENCHMARK(ReadPackedFrames);
BENCHMARK(ReadPackedLoginReply);
BENCHMARK(UnpackLoginReply);
