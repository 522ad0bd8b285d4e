#include "net/ProtocolProcessor.h"

#include <liblzf/lzf.h>

namespace
{
constexpr std::array<uint8_t, 2> PacketHeader = {0xAA, 0x55}, PacketEnd = {0x55, 0xAA};
constexpr size_t payloadAt = ProtocolProcessor::PACKET_HEADER_SIZE + ProtocolProcessor::PACKET_LEN_SIZE;
constexpr size_t packedHeader = 12; // id, compressed size, uncompressed size

// Compressed frames can be nested; a few kilobytes could expand to gigabytes.
constexpr int maxDepth = 2;

void writeInt(uint8_t* at, size_t value)
{
    const auto number = static_cast<int32_t>(value);
    std::memcpy(at, &number, sizeof number);
}

int32_t readInt(ProtocolProcessor::Bytes bytes)
{
    int32_t number;
    std::memcpy(&number, bytes.data(), sizeof number);
    return number;
}

int32_t readInt(const CircularBuffer<uint8_t>& ring, size_t index)
{
    std::array<uint8_t, 4> bytes;
    ring.CopyTo(index, bytes);
    return readInt(bytes);
}

bool isMark(const CircularBuffer<uint8_t>& ring, size_t index, const std::array<uint8_t, 2>& mark)
{
    return ring[index] == mark[0] && ring[index + 1] == mark[1];
}

std::vector<uint8_t> pack(int32_t id, ProtocolProcessor::Bytes content)
{
    std::vector<uint8_t> plain(4 + content.size());
    if (plain.size() > ProtocolProcessor::MAX_DECOMP_BUFFER) throw std::length_error("too large for any frame");
    const size_t longest = packedHeader + plain.size() + plain.size() / 16 + 64; // LZF adds at most 1 byte per 32
    std::vector<uint8_t> payload(std::min(longest, ProtocolProcessor::MAX_PACKET - 1));
    writeInt(plain.data(), content.size());
    std::copy(content.begin(), content.end(), plain.begin() + 4);

    const size_t packed = lzf_compress(plain.data(), static_cast<unsigned>(plain.size()), payload.data() + packedHeader,
                                       static_cast<unsigned>(payload.size() - packedHeader));
    if (packed == 0) throw std::length_error("too large for a frame, also when packed");
    writeInt(payload.data(), id);
    writeInt(payload.data() + 4, packed);
    writeInt(payload.data() + 8, plain.size());
    payload.resize(packedHeader + packed);
    return ProtocolProcessor::Frame(payload);
}
} // namespace

std::vector<uint8_t> ProtocolProcessor::Frame(Bytes payload)
{
    if (payload.size() >= MAX_PACKET) return pack(COMPRESS_PACKET, payload);
    std::vector<uint8_t> frame(payload.size() + PACKET_MIN_SIZE);
    std::copy(PacketHeader.begin(), PacketHeader.end(), frame.begin());
    writeInt(frame.data() + PACKET_HEADER_SIZE, payload.size());
    std::copy(payload.begin(), payload.end(), frame.begin() + payloadAt);
    std::copy(PacketEnd.begin(), PacketEnd.end(), frame.end() - PACKET_END_SIZE);
    return frame;
}

std::vector<uint8_t> ProtocolProcessor::PackedFrame(Bytes frames) { return pack(COMPRESS_GAIN_PACKET, frames); }

ProtocolProcessor::ProtocolProcessor(Receiver receive, Observer observe)
    : receive_(std::move(receive)), observe_(std::move(observe))
{
}

void ProtocolProcessor::Parse(Bytes data)
{
    recvBuffer.Put(data);
    cut(recvBuffer, 0);
    waiting_ = recvBuffer.Size();
}

void ProtocolProcessor::cut(Ring& ring, int depth)
{
    while (ring.Size() > PACKET_MIN_SIZE && cutFrame(ring, depth)) {
    }
}

/// Removes a frame from the front of `ring`, and delivers its payloads unless they are damaged or nested too deeply. Removes
/// one byte if no valid frame begins there. Returns false if the frame is not complete yet.
bool ProtocolProcessor::cutFrame(Ring& ring, int depth)
{
    const auto skip = [&] {
        ring.Skip(1);
        return true;
    };
    if (!isMark(ring, 0, PacketHeader)) return skip();
    const int32_t announced = readInt(ring, PACKET_HEADER_SIZE);
    if (announced < 1 || announced >= static_cast<int32_t>(MAX_PACKET)) return skip();
    const size_t length = announced, size = length + PACKET_MIN_SIZE;
    if (ring.Size() < size) return false;
    if (!isMark(ring, payloadAt + length, PacketEnd)) return skip();

    if (observe_) observe_(ring.GetSegments(0, size));
    const int32_t id = length < COMMAND_SIZE ? 0 : readInt(ring, payloadAt);
    if (id != COMPRESS_PACKET && id != COMPRESS_GAIN_PACKET) {
        const Bytes payload = join(ring, payloadAt, length);
        ring.Skip(size); // the bytes stay valid until more are put in
        receive_(payload);
        return true;
    }

    const std::optional<Bytes> content = unpack(ring, length);
    if (!content) return skip();
    ring.Skip(size);
    if (content->empty()) return true;
    if (id == COMPRESS_PACKET) {
        receive_(*content);
    } else if (depth < maxDepth) {
        Ring frames(content->size());
        frames.Put(*content);
        cut(frames, depth + 1);
    }
    return true;
}

/// Returns the decompressed payload of the frame at the front, valid until the next call. Returns nullopt if the frame is
/// damaged, and an empty payload if only the length inside the decompressed data is wrong.
std::optional<ProtocolProcessor::Bytes> ProtocolProcessor::unpack(const Ring& ring, size_t length)
{
    if (length < packedHeader) return std::nullopt;
    const int64_t packedSize = readInt(ring, payloadAt + 4), size = readInt(ring, payloadAt + 8);
    if (packedSize < 1 || packedSize > static_cast<int64_t>(length - packedHeader)) return std::nullopt;
    if (size < 4 || size > static_cast<int64_t>(MAX_DECOMP_BUFFER)) return std::nullopt;

    const Bytes packed = join(ring, payloadAt + packedHeader, packedSize);
    DecompBuffer.resize(MAX_DECOMP_BUFFER);
    if (lzf_decompress(packed.data(), packedSize, DecompBuffer.data(), size) != size) return std::nullopt;
    const int64_t contentSize = readInt(DecompBuffer);
    if (contentSize < 0 || contentSize > size - 4) return Bytes();
    return Bytes(DecompBuffer).subspan(4, contentSize);
}

/// Returns a contiguous view of `length` bytes from `index` on. The view is valid until the next call or until bytes are added
/// to `ring`.
ProtocolProcessor::Bytes ProtocolProcessor::join(const Ring& ring, size_t index, size_t length)
{
    const auto [first, rest] = ring.GetSegments(index, length);
    if (rest.empty()) return first;
    joined_.resize(length);
    ring.CopyTo(index, joined_);
    return joined_;
}
