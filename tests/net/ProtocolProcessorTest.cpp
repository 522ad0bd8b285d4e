/*
 * Checks how packets are framed, packed and recovered from a byte stream. The reader collects
 * pieces in a ring buffer and passes each complete payload to a callback; the fixture stores them,
 * and read returns those that are new. Most tests put a known frame behind difficult input, to
 * show that the reader finds its way back to valid data. The last test covers the ring buffer
 * itself.
 */
#include "net/ProtocolProcessor.h"

#include "net/protocol/packets/Player.h"

#include <gtest/gtest.h>

#include <random>

namespace
{
using Bytes = std::vector<uint8_t>;
using Payloads = std::vector<Bytes>;

class ProtocolProcessorTest : public testing::Test
{
protected:
    Payloads received;
    // The payload is copied, so the later comparisons do not depend on the reader's buffer.
    ProtocolProcessor reader{
        [this](ProtocolProcessor::Bytes payload) { received.emplace_back(payload.begin(), payload.end()); }};

    /// Passes `bytes` to the reader. Returns the payloads that are complete now.
    Payloads read(const Bytes& bytes)
    {
        reader.Parse(bytes);
        // Empties the list, so each call reports only what its own bytes completed.
        return std::exchange(received, {});
    }
};

void append(Bytes& bytes, const Bytes& more) { bytes.insert(bytes.end(), more.begin(), more.end()); }

Bytes operator+(Bytes bytes, const Bytes& more)
{
    append(bytes, more);
    return bytes;
}

/// Returns a payload of `size` bytes, filled with copies of the 4-byte `number`. Up to 3 remaining bytes are zero.
Bytes payload(int32_t number, size_t size = 12)
{
    Bytes bytes(size);
    for (size_t i = 0; i + 4 <= size; i += 4) std::memcpy(bytes.data() + i, &number, 4);
    return bytes;
}
Bytes frame(int32_t number, size_t size = 12) { return ProtocolProcessor::Frame(payload(number, size)); }

void setInt(Bytes& bytes, size_t at, int32_t value) { std::memcpy(bytes.data() + at, &value, sizeof value); }
} // namespace

TEST_F(ProtocolProcessorTest, WritesAFrame)
{
    // A frame has 8 bytes more than its payload: a mark of 2 bytes, the length in 4 bytes with the
    // lowest first, and the mark reversed at the end.
    EXPECT_EQ(ProtocolProcessor::Frame(Bytes{1, 2, 3, 4, 5}),
              (Bytes{0xAA, 0x55, 5, 0, 0, 0, 1, 2, 3, 4, 5, 0x55, 0xAA}));
}

TEST_F(ProtocolProcessorTest, ReassemblesFramesFromArbitraryPieces)
{
    constexpr int32_t packets = 10'000;
    // A fixed seed gives the same stream in every run, so a failure can be repeated.
    std::mt19937 random(1);
    Bytes stream, run;
    std::vector<size_t> sizes;
    for (int32_t i = 0; i < packets; ++i) {
        // Ten payloads are too large for a plain frame. The others have 4 to 403 bytes, enough to
        // hold the number at least once.
        sizes.push_back(i % 1000 == 7 ? 300'000 : 4 + random() % 400);
        append(run, frame(i, sizes.back()));
        if (i % 7 == 0) append(stream, std::exchange(run, {}));
        // Packs the frames that have gathered since the last multiple of 7, so plain and packed
        // runs alternate in the stream. For example, frames 694 to 699 share one packed frame.
        if (i % 100 == 99) append(stream, ProtocolProcessor::PackedFrame(std::exchange(run, {})));
        // These bytes look like the start of a frame. Together with the 0xAA of the next frame,
        // the length reads as 0xAA0100AA, which is negative.
        if (i % 50 == 0) append(stream, {0xAA, 0x55, 0xAA, 0, 1}); // invalid data
    }
    append(stream, run);

    // A third of the pieces have at most 20 bytes, so that some cuts fall inside marks and
    // lengths.
    const auto length = [&] { return random() % 3 == 0 ? 1 + random() % 20 : 1 + random() % 50'000; };
    for (size_t at = 0, cut; at < stream.size(); at += cut) {
        cut = std::min(length(), stream.size() - at);
        reader.Parse(std::span(stream).subspan(at, cut));
    }
    ASSERT_EQ(received.size(), size_t(packets));
    for (int32_t i = 0; i < packets; ++i) ASSERT_EQ(received[i], payload(i, sizes[i])) << i;
    // No byte may remain in the buffer after the last frame.
    EXPECT_EQ(reader.alloc(), 0u);
}

TEST_F(ProtocolProcessorTest, SkipsInvalidDataBeforeAFrame)
{
    const auto damaged = [](Bytes frame, size_t at, int32_t value) {
        setInt(frame, at, value);
        return frame;
    };
    // This payload is packed because of its size. In the frame, the id is at byte 6, the packed
    // size at 10, the unpacked size at 14 and the packed bytes start at 18; the cases below
    // overwrite these places.
    const Bytes large = ProtocolProcessor::Frame(payload(7, 200'000));
    const auto packed = [&](size_t at, int32_t value) { return damaged(large, at, value); };
    const Bytes first = frame(1);

    struct Case
    {
        const char* what;
        Bytes bytes;
    };
    // Each case is followed by a valid frame, which must be the only one reported. The noise is
    // the hardest start: its last three bytes and the next frame give a false length of
    // 0x0C55AAAA.
    for (const Case& each : {
             Case{"noise", {1, 2, 3, 0xAA, 0x55, 0xAA}},
             {"no payload", damaged(first, 2, 0)},
             {"a negative length", damaged(first, 2, -1)},
             {"a payload that is too large", damaged(first, 2, 131'072)},
             {"a wrong end", Bytes(first.begin(), first.end() - 1) + Bytes{0}},
             {"packed bytes that are none", packed(18, -1)},
             {"more packed bytes than there are", packed(10, 131'000)},
             {"sizes that overflow", packed(10, 0x7FFF'FFFF)},
             {"no packed bytes", packed(10, 0)},
             {"another unpacked size", packed(14, 200'003)},
             {"an unpacked size without a limit", packed(14, 0x7FFF'FFFF)},
             {"no unpacked size", packed(14, 0)},
             {"a packed payload without sizes", ProtocolProcessor::Frame(Bytes{0x3F, 0x42, 0x0F, 0})},
         })
        EXPECT_EQ(read(each.bytes + frame(2)), Payloads{payload(2)}) << each.what;

    // A frame inside an invalid one.
    EXPECT_EQ(read(Bytes{0xAA, 0x55, 20, 0, 0, 0} + frame(3) + frame(4)), (Payloads{payload(3), payload(4)}));
    // A valid frame that is too short for an id.
    EXPECT_EQ(read(ProtocolProcessor::Frame(Bytes{9})), Payloads{Bytes{9}});
}

TEST_F(ProtocolProcessorTest, LargestReplyFitsIntoOneFrame)
{
    _PACKET_RESPONSE_LOGIN login;
    login.szOTP = "password";
    for (int i = 0; auto& item : login.UserData.ItemData) item.nSerial = item.nItemID = 1000 + i++;
    const Bytes frame = ProtocolProcessor::Frame(login);
    EXPECT_LT(frame.size(), ProtocolProcessor::MAX_PACKET + ProtocolProcessor::PACKET_MIN_SIZE);

    const auto payloads = read(frame);
    ASSERT_EQ(payloads.size(), 1u);
    // The exact size guards the layout of the packet, which both sides must share. It is far above
    // the limit for plain frames, so this reply depends on packing.
    ASSERT_EQ(payloads[0].size(), 309'041u);
    _PACKET_RESPONSE_LOGIN copy;
    BinaryConverter::Read(payloads[0], 0, copy);
    EXPECT_EQ(copy.szOTP, login.szOTP);
    EXPECT_EQ(copy.UserData.ItemData[249].nItemID, 1249);

    // Random bytes cannot be packed into less space. Frame must throw here, since readers would
    // refuse so large a frame.
    std::mt19937 random(1);
    Bytes chaos(150'000);
    for (uint8_t& byte : chaos) byte = random();
    EXPECT_THROW(ProtocolProcessor::Frame(chaos), std::length_error);
}

TEST_F(ProtocolProcessorTest, NestedPackedFramesKeepTheirOrder)
{
    // Two packed frames of maximum size inside another one.
    Bytes run, runs;
    for (int32_t i = 0; i < 4; ++i) append(run, frame(i, 131'000));
    for (int32_t i = 0; i < 2; ++i) append(runs, ProtocolProcessor::PackedFrame(run));
    const auto payloads = read(ProtocolProcessor::PackedFrame(runs) + frame(99));
    // Two packed runs of 4 frames each and the single frame behind them make 9 payloads.
    ASSERT_EQ(payloads.size(), 9u);
    for (int32_t i = 0; i < 8; ++i) EXPECT_EQ(payloads[i], payload(i % 4, 131'000));
    EXPECT_EQ(payloads[8], payload(99));

    // Deeper nesting is rejected, as it could exhaust the memory.
    for (int i = 0; i < 5; ++i) run = ProtocolProcessor::PackedFrame(run);
    // Five layers are refused as a whole. The 12 bytes of the payload reported here show that it
    // is the frame behind them, not the one of 131,000 bytes with the same number inside.
    EXPECT_EQ(read(run + frame(1)), Payloads{payload(1)});
}

TEST_F(ProtocolProcessorTest, RejectsDataThatExceedsTheBuffer)
{
    const Bytes large = frame(1, 131'000), half(large.begin(), large.begin() + 100'000);
    EXPECT_TRUE(read(half).empty());
    EXPECT_EQ(reader.alloc(), 100'000u);
    // 100,000 waiting bytes and 700,000 new ones do not fit. The exception must leave the waiting
    // bytes untouched, as the remaining 31,008 bytes complete that frame afterwards.
    EXPECT_THROW(reader.Parse(Bytes(700'000)), std::length_error);
    EXPECT_EQ(read(Bytes(large.begin() + 100'000, large.end())), Payloads{payload(1, 131'000)});
}

TEST(CircularBuffer, KeepsTheOrderWhenWrappingAround)
{
    CircularBuffer<int> buffer(5);
    buffer.Put(std::vector{1, 2, 3, 4});
    EXPECT_EQ(buffer.Get(), 1);
    buffer.Skip(2);
    // After 1, 2 and 3 are removed, 4 is in the fourth of the 5 places. The 5 goes to the last
    // place and 6, 7 and 8 wrap around to the first three, so the buffer is full.
    buffer.Put(std::vector{5, 6, 7, 8});
    EXPECT_EQ(buffer.ToArray(), (std::vector{4, 5, 6, 7, 8}));
    EXPECT_EQ(buffer[4], 8);
    EXPECT_THROW(buffer.Put(9), std::length_error);

    const auto segments = [&](size_t offset, size_t length) {
        const auto [first, second] = buffer.GetSegments(offset, length);
        return std::pair(first.size(), second.size());
    };
    // The content is split where it wraps: 4 and 5 at the end of the storage, then 6, 7 and 8 at
    // its beginning. A range on one side of the split leaves the second segment empty.
    EXPECT_EQ(segments(0, 5), std::pair(size_t(2), size_t(3)));
    EXPECT_EQ(segments(0, 2), std::pair(size_t(2), size_t(0)));
    EXPECT_EQ(segments(3, 2), std::pair(size_t(2), size_t(0)));
    EXPECT_THROW(segments(3, 3), std::out_of_range);

    std::array<int, 9> out{};
    // The target has room for 9 values, but only the 5 that exist are copied and counted.
    EXPECT_EQ(buffer.Get(out), 5u);
    EXPECT_EQ(out[4], 8);
    EXPECT_TRUE(buffer.IsEmpty());
    EXPECT_THROW(buffer[0], std::out_of_range);
    EXPECT_THROW(buffer.Skip(1), std::out_of_range);
}
