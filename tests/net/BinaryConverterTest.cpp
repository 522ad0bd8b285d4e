/*
 * Pins down the byte layout that BinaryConverter reads and writes, how it cleans and truncates
 * texts, and which input it refuses, then checks the sublist search of ListHelper. The structs in
 * the anonymous namespace name their fields with FIELDS, and that list, not the order of the
 * members, sets the order of the bytes. Fields follow one another without gaps, and numbers have
 * their lowest byte first.
 */
#include "net/BinaryConverter.h"
#include "net/ListHelper.h"

#include <gtest/gtest.h>

#include <vector>

namespace
{
using Bytes = std::vector<uint8_t>;

// The negative value shows that the sign survives: -2 is sent as FE FF FF FF.
enum class eColour : int32_t { RED = -2 };
struct Pair
{
    int32_t a = 0;
    int32_t b = 0;
    FIELDS(a, b)
};
struct Turned // fields in another order than the members
{
    int16_t second = 0;
    int16_t first = 0;
    FIELDS(first, second)
};
struct Everything
{
    bool flag = false;
    int32_t number = 0;
    float real = 0;
    int64_t large = 0;
    eColour colour{};
    FixedText<7> text;
    DateTime time;
    std::array<Pair, 2> pairs;
    Slots<Turned, 2> held;
    std::array<FixedText<3>, 2> texts;
    FIELDS(flag, number, real, large, colour, text, time, pairs, held, texts)
};
// 1 + 4 + 4 + 8 + 4 + 7 + 8 + 2 * 8 + 2 * 4 + 2 * 3 = 66, with no alignment bytes in between.
static_assert(encodedSize<Everything> == 66);

struct Dated
{
    DateTime time;
    FIELDS(time)
};
template <size_t N> struct ShortText
{
    FixedText<N> text;
    FIELDS(text)
};

// Reads `bytes` as a text field of N bytes, filled up with zeros. `bytes` must not be longer than
// N, as the copy doesn't check it.
template <size_t N> std::string read(std::string_view bytes)
{
    ShortText<N> object;
    // A former value shows whether reading replaces the whole text, even when the new one is
    // shorter or empty.
    object.text = "former";
    Bytes field(N);
    std::copy(bytes.begin(), bytes.end(), field.begin());
    BinaryConverter::Read(field, 0, object);
    return object.text.str();
}
} // namespace

TEST(BinaryConverter, ReadsAndWritesFieldsInOrder)
{
    const Bytes bytes = {
        1,                                                             // flag
        0xFF, 0xFF, 0xFF, 0xFF,                                        // number
        0,    0,    0x80, 0x3F,                                        // real
        2,    0,    0,    0,    0, 0, 0, 0x80,                         // large
        0xFE, 0xFF, 0xFF, 0xFF,                                        // colour
        'a',  'b',  'c',  0,    0, 0, 0,                               // text
        0,    0x40, 0,    0,    0, 0, 0, 0,                            // time
        1,    0,    0,    0,    2, 0, 0, 0,    3, 0, 0, 0, 4, 0, 0, 0, // pairs
        5,    0,    6,    0,    7, 0, 8, 0,                            // held
        'x',  'y',  0,    0,    0, 0,                                  // texts
        0,    0,    0,    0,                                           // padding
    };
    Everything object;
    // Taken before reading: the checks through `kept` below prove that Read fills the object
    // already in the slot instead of putting a new one there.
    const Held<Turned> kept = object.held.held(0);
    // The result counts the bytes used, so the four bytes of padding are left out.
    ASSERT_EQ(BinaryConverter::Read(bytes, 0, object), 66u);
    EXPECT_TRUE(object.flag);
    EXPECT_EQ(object.number, -1);
    EXPECT_EQ(object.real, 1.0f);
    EXPECT_EQ(object.large, INT64_MIN + 2);
    EXPECT_EQ(object.colour, eColour::RED);
    EXPECT_EQ(object.text, "abc");
    EXPECT_EQ(object.time, DateTime(0x4000));
    EXPECT_EQ(object.pairs[1].a, 3);
    // 5 comes first in the bytes and goes to `first`, although `second` is the first member in
    // memory.
    EXPECT_EQ(kept->first, 5);
    EXPECT_EQ(kept->second, 6);
    EXPECT_EQ(object.texts[0], "xy");

    // Writing starts at offset 1, and one byte remains behind the 66 written, so both neighbours
    // must keep their 0xAA.
    Bytes written(bytes.size() + 1, 0xAA);
    ASSERT_EQ(BinaryConverter::Write(written, 1, object), 66u);
    EXPECT_EQ(Bytes(written.begin() + 1, written.begin() + 67), Bytes(bytes.begin(), bytes.begin() + 66));
    EXPECT_EQ(written.front(), 0xAA);
    EXPECT_EQ(written[67], 0xAA);
}

TEST(BinaryConverter, ReadingCleansTexts)
{
    using namespace std::string_view_literals;
    EXPECT_EQ(read<7>("abc"), "abc");
    // The no-break space takes two bytes in UTF-8 and is removed as one character.
    EXPECT_EQ(read<7>(" \t\u00A0ab"), "ab");
    EXPECT_EQ(read<7>("ab  "), "ab  ");     // white space before a zero is kept
    EXPECT_EQ(read<7>("abcde  "), "abcde"); // at the end of the field, it is removed
    EXPECT_EQ(read<7>("ab\0cd"sv), "ab");
    EXPECT_EQ(read<7>("abcdefg"), "abcdefg");
    EXPECT_EQ(read<7>("    "), "");
    EXPECT_EQ(read<9>("a\xFF"), "a\uFFFD");
    // The two bytes left of a three-byte character become one replacement character, which takes
    // three bytes itself: 1 + 3 just fills the field.
    EXPECT_EQ(read<4>("a\xED\x95"), "a\uFFFD"); // truncated by the sender
    EXPECT_EQ(read<4>("ab\xFF"), "ab");         // no room for the replacement character
}

TEST(BinaryConverter, TruncatesLongTextsBetweenCharacters)
{
    ShortText<7> object;
    // Both syllables take three bytes, so the text fills all 7. Writing keeps the last byte for a
    // zero, which costs the 'a'.
    std::copy_n("한글a", 7, object.text.data()); // received without a zero
    Bytes bytes(7, 0xAA);
    BinaryConverter::Write(bytes, 0, object);
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), std::string("한글") + '\0');

    // The copy cuts the last syllable after two of its three bytes. Writing drops this rest and
    // fills its place with zeros.
    std::copy_n("ab한글", 7, object.text.data());
    BinaryConverter::Write(bytes, 0, object);
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), std::string("ab한") + '\0' + '\0');
}

TEST(BinaryConverter, RefusesTooFewBytesAndImpossibleDates)
{
    Pair pair;
    Bytes bytes(8, 1);
    EXPECT_THROW(BinaryConverter::Read(std::span(bytes).first(7), 0, pair), BinaryError);
    EXPECT_THROW(BinaryConverter::Read(bytes, 1, pair), BinaryError);
    // Adding the size to this offset would wrap around: SIZE_MAX + 8 is 7, which would seem to fit
    // into 8 bytes.
    EXPECT_THROW(BinaryConverter::Read(bytes, SIZE_MAX, pair), BinaryError);
    EXPECT_THROW(BinaryConverter::Write(bytes, 1, pair), BinaryError);
    // A refused call changes nothing, neither the object nor the buffer.
    EXPECT_EQ(pair.a, 0);
    EXPECT_EQ(bytes, Bytes(8, 1));

    Dated dated;
    // The nearest values outside the range, one at either end.
    for (int64_t ticks : {int64_t{-1}, DateTime::maxTicks + 1}) {
        std::memcpy(bytes.data(), &ticks, sizeof ticks);
        EXPECT_THROW(BinaryConverter::Read(bytes, 0, dated), BinaryError);
    }
}

TEST(ListHelper, FindsASublistAsOneRun)
{
    const std::vector<int> list = {1, 2, 3, 2, 3};
    EXPECT_EQ(ListHelper::SublistIndex(list, {2, 3}, 0), 1);
    EXPECT_EQ(ListHelper::SublistIndex(list, {2, 3}, 2), 3);
    // One element is left from index 4, too few for a run of two.
    EXPECT_EQ(ListHelper::SublistIndex(list, {2, 3}, 4), -1);
    // An empty list is found at the start index itself, up to and including the end of the list,
    // but not beyond it.
    EXPECT_EQ(ListHelper::SublistIndex(list, {}, 5), 5);
    EXPECT_EQ(ListHelper::SublistIndex(list, {}, 6), -1);
}
