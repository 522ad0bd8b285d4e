#pragma once

// Framing of packets, in both directions and over any transport:
//
//     AA 55 | int32 length of the payload | the payload: int32 packet id, then the packet's fields | 55 AA
//
// The server compresses packets that are too large for a frame, and sequences of frames, with LZF. The payload of such a frame
// is one of the two ids below, int32 compressed size, int32 uncompressed size, compressed bytes. These contain an int32 length,
// followed by the payload of the large packet or by the frames.

#include "net/BinaryConverter.h"
#include "net/CircularBuffer.h"

#include <atomic>
#include <functional>
#include <optional>
#include <vector>

class ProtocolProcessor
{
public:
    using Bytes = std::span<const uint8_t>;

    static constexpr size_t PACKET_HEADER_SIZE = 2;
    static constexpr size_t PACKET_LEN_SIZE = 4;
    static constexpr size_t PACKET_END_SIZE = 2;
    static constexpr size_t PACKET_MIN_SIZE = PACKET_HEADER_SIZE + PACKET_LEN_SIZE + PACKET_END_SIZE;
    static constexpr size_t COMMAND_SIZE = 4;     // packet id
    static constexpr size_t MAX_PACKET = 131'072; // a payload must be smaller
    static constexpr size_t MAX_RECIVE_BUFFER = 786'432;
    static constexpr size_t MAX_DECOMP_BUFFER = 524'288;
    static constexpr int32_t COMPRESS_PACKET = 999999;
    static constexpr int32_t COMPRESS_GAIN_PACKET = 888888;

    // ---- Writing. Payloads that are too large for a frame are compressed. Throws std::length_error if that is not enough.
    template <WithFields Packet> static std::vector<uint8_t> Frame(const Packet& packet)
    {
        std::vector<uint8_t> payload(encodedSize<Packet>);
        BinaryConverter::Write(payload, 0, packet);
        return Frame(payload);
    }
    static std::vector<uint8_t> Frame(Bytes payload);
    /// Compresses a sequence of frames into one frame.
    static std::vector<uint8_t> PackedFrame(Bytes frames);

    // ---- Reading: one instance per connection, used by one thread at a time.
    using Receiver = std::function<void(Bytes payload)>;
    /// Receives each raw frame, for logging. `frame` has two parts, because a frame can wrap around the end of the buffer.
    using Observer = std::function<void(std::span<const Bytes> frame)>;
    explicit ProtocolProcessor(Receiver receive, Observer observe = nullptr);

    /// Takes the next bytes of the stream, and passes complete payloads to the receiver. A frame can be split between calls.
    /// Skips bytes that belong to no frame. Throws std::length_error, without a change, if the bytes exceed the free space.
    void Parse(Bytes data);

    /// Returns the number of bytes that wait for the rest of their frame, at most capacity(). Can be called on any thread.
    size_t alloc() const { return waiting_; }
    static constexpr size_t capacity() { return MAX_RECIVE_BUFFER; }

private:
    using Ring = CircularBuffer<uint8_t>;
    void cut(Ring& ring, int depth);
    bool cutFrame(Ring& ring, int depth);
    std::optional<Bytes> unpack(const Ring& ring, size_t length);
    Bytes join(const Ring& ring, size_t index, size_t length);

    const Receiver receive_;
    const Observer observe_;
    Ring recvBuffer{MAX_RECIVE_BUFFER};
    std::vector<uint8_t> DecompBuffer, joined_;
    std::atomic<size_t> waiting_ = 0;
};
