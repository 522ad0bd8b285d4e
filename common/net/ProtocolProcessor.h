#pragma once

// Packets travel in frames, in both directions and over any transport:
//
//     AA 55 | int32 length of the payload | the payload: int32 packet id, then the packet's fields | 55 AA
//
// The server packs a packet that is too large for a frame, and whole runs of frames, with LZF. The payload of such
// a frame is one of the two ids below, int32 packed size, int32 unpacked size, the packed bytes; unpacked they are
// int32 length, and then the payload of the large packet, or the frames.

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
    static constexpr size_t COMMAND_SIZE = 4;     // the packet id
    static constexpr size_t MAX_PACKET = 131'072; // a payload is smaller than this
    static constexpr size_t MAX_RECIVE_BUFFER = 786'432;
    static constexpr size_t MAX_DECOMP_BUFFER = 524'288;
    static constexpr int32_t COMPRESS_PACKET = 999999;
    static constexpr int32_t COMPRESS_GAIN_PACKET = 888888;

    // ---- Writing. A payload that is too large for a frame goes packed; one that stays too large throws
    // std::length_error.
    template <WithFields Packet> static std::vector<uint8_t> Frame(const Packet& packet)
    {
        std::vector<uint8_t> payload(encodedSize<Packet>);
        BinaryConverter::Write(payload, 0, packet);
        return Frame(payload);
    }
    static std::vector<uint8_t> Frame(Bytes payload);
    /// A run of frames, packed into one.
    static std::vector<uint8_t> PackedFrame(Bytes frames);

    // ---- Reading: one for each connection, on one thread at a time.
    using Receiver = std::function<void(Bytes payload)>;
    /// Who hears of each frame as it lies in the buffer, for a log.
    using Observer = std::function<void(std::span<const Bytes> frame)>;
    explicit ProtocolProcessor(Receiver receive, Observer observe = nullptr);

    /// Takes the next bytes of the stream, in any cuts, and hands on every payload that is complete. Throws, and takes
    /// none of them, when they are more than it has room for. What is no frame is skipped.
    void Parse(Bytes data);

    /// Any thread: the bytes that wait for the rest of their frame, and how many may.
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
