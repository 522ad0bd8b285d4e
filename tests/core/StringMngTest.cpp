/*
 * Checks text formatting with numbered placeholders, and the conversions between texts and bytes.
 * The filled helper passes its arguments to StringMng::Format, and tables pair a format with the
 * wanted text. Numbers and times follow the current culture unless one is given, so the culture
 * test expects the default results before it switches. Invalid placeholders stay in the text and
 * are logged.
 */
#include "core/StringMng.h"
#include "core/Culture.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <gtest/gtest.h>

#include <cmath>

namespace
{
// SQUARE is 2. A plain placeholder prints the name, a numeric format such as 00 prints "02".
ENUM(eSHAPE, int32_t, ROUND = 1, SQUARE)
enum class Plain : uint8_t { Three = 3 };
struct Shape
{
    std::string ToString() const { return "here"; }
};

// Keeps the type of each argument, because the result depends on it: a float, a double and a
// uint8_t are formatted differently.
template <class... Args> std::string filled(std::string_view text, const Args&... args)
{
    return StringMng::Format(text, args...);
}
} // namespace

TEST(StringMng, FillsPlaceholders)
{
    const std::string name = "Mu";
    const FixedText<9> fixed("검객");
    const char* const none = nullptr;
    // Doubled braces give one literal brace, so "{{{0}}}" becomes "{Mu}". Widths count characters
    // and not bytes: 검객 has two characters in six bytes, and a width of 4 adds two spaces. A null
    // pointer and an empty Json give no text. 93784 seconds are one day (86400) and 7384 seconds,
    // which is 02:03:04.
    const std::pair<std::string, std::string> cases[] = {
        {filled("{0}/{1}", 3, 10), "3/10"},
        {filled("{1}{0}{1}", name, 'c'), "cMuc"},
        {filled("{{{0}}} }}{{", name), "{Mu} }{"},
        {filled("[{0,4}|{0,-4}|{0, 1}]", fixed), "[  검객|검객  |검객]"},
        {filled("{0} {1} {2} {3}", true, eSHAPE::SQUARE, Plain::Three, Shape()), "True SQUARE 3 here"},
        {filled("{0:00}{1:d3}", eSHAPE::SQUARE, Plain::Three), "02003"},
        {filled("{0}|{1}|", none, Json()), "||"},
        {filled("{0:0.0} {1} {2}", Json(2.5), Json("a"), Json::parse(R"({"a":[1]})")), R"(2.5 a {"a":[1]})"},
        {filled("{0} {1}", Json::Items{1, "two"}), "1 two"},
        {filled("{0} {1}", std::vector{1, 2}), "1 2"},
        {filled("{0} {1}", INT64_MIN, UINT64_MAX), "-9223372036854775808 18446744073709551615"},
        {filled("{0} {1} {2}", uint8_t(200), int8_t(-3), -0.0), "200 -3 0"},
        {filled("no arguments"), "no arguments"},
        {filled("{0} {1}", TimeSpan::seconds(93784), -TimeSpan::seconds(1.5)), "1.02:03:04 -00:00:01.5000000"},
    };
    for (const auto& [text, wanted] : cases) EXPECT_EQ(text, wanted);
}

TEST(StringMng, FormatsNumbers)
{
    struct Case
    {
        const char* format;
        // Whole numbers in the table become doubles too; integers are checked separately below.
        double number;
        const char* wanted;
    };
    // Halves are rounded away from zero by the shortest decimal form: 1.005 gives 1.01 though its
    // binary value lies slightly lower. A number rounded to zero loses its sign, and with three
    // sections it takes the third: -0.2 gives "0" with "+0;-0;0". An empty third section gives no
    // text, and without a third one zero uses the first.
    const Case cases[] = {
        {"{0}", 0.1, "0.1"},
        {"{0}", 1234567.891, "1234567.891"},
        {"{0}", 1e21, "1E+21"},
        {"{0}", 1.25e-7, "1.25E-07"},
        {"{0}", -NAN, "NaN"},
        {"{0:N0}", -INFINITY, "-Infinity"},
        {"{0:F1}", 0.05, "0.1"},
        {"{0:F0}", 2.5, "3"},
        {"{0:f2}", 1.005, "1.01"},
        {"{0:F2}", -0.001, "0.00"},
        {"{0:F1}", 99.96, "100.0"},
        {"{0:N0}", 1234567.5, "1,234,568"},
        {"{0:N2}", -1234.5, "-1,234.50"},
        {"{0:0.00}%", 12, "12.00%"},
        {"{0:0}", 0.4, "0"},
        {"{0:0,0}", 5, "05"},
        {"{0:0,0}", 1234567, "1,234,567"},
        {"{0:0,0.00}", 1.5, "01.50"},
        {"{0:#,0.##}", 0, "0"},
        {"{0:#,0.##}", 1000, "1,000"},
        {"{0:#,0.##}", -1234.567, "-1,234.57"},
        {"{0:#,0.##}", 999.999, "1,000"},
        {"{0:+0;-0;0}", 7, "+7"},
        {"{0:+0;-0;0}", -7, "-7"},
        {"{0:+0;-0;0}", 0, "0"},
        {"{0:+0;-0;0}", -0.2, "0"},
        {"{0:+0;-0;}", 0, ""},
        {"{0:+0;-0}", 0, "+0"},
        {"{0,6:F1}|", 2.25, "   2.3|"},
    };
    for (const Case& one : cases) EXPECT_EQ(filled(one.format, one.number), one.wanted) << one.format;

    // Floats are printed with float precision. Widened to double, 0.1f would show as
    // 0.10000000149011612.
    EXPECT_EQ(filled("{0} {1} {2}", 0.57f * 100, 12345678.0f, 0.1f), "57 12345678 0.1");
    EXPECT_EQ(filled("{0:N0} {0:F1}", 12345678.0f), "12,345,678 12345678.0");

    // Integers.
    EXPECT_EQ(filled("{0:00000000}{1:000000}", 20240105, 70809), "20240105070809");
    // The digits asked for do not include the sign: -42 with D4 has four digits after the minus.
    EXPECT_EQ(filled("{0:D4} {0:d} {0:000}", -42), "-0042 -42 -042");
    // Negative numbers show the bits of their own type, so a 32-bit -1 gives eight digits.
    EXPECT_EQ(filled("{0:x8} {0:X} {1:x} {2:x2}", 0xAB, -1, uint8_t(7)), "000000ab AB ffffffff 07");
    EXPECT_EQ(filled("{0,2:D2}", 7), "07");
    // The magnitude of this number does not fit into int64_t, so simply negating it would
    // overflow.
    EXPECT_EQ(filled("{0:N0}", INT64_MIN), "-9,223,372,036,854,775,808");
}

TEST(StringMng, FormatsByCulture)
{
    const DateTime time(2024, 3, 9, 15, 4, 5);
    EXPECT_EQ(filled("{0:t}|{0}", time), "3:04 PM|3/9/24, 3:04:05 PM");
    EXPECT_EQ(filled("{0:C}", 1234.5), "$1,234.50");
    // The culture given applies to this call only. It also sets the number of decimals: the won
    // has none.
    EXPECT_EQ(StringMng::Format(Culture::of("ko-KR"), "{0:C} {1:t}", 1100, time), "₩1,100 오후 3:04");

    // Changes the culture for the calls that follow, so the expectations for the default culture
    // have to come first.
    Culture::setCurrent(Culture::of("de"));
    EXPECT_EQ(Culture::current().name(), "de-DE");
    EXPECT_EQ(filled("{0:N2} {0:#,0.##} {0:F1}", 1234.5), "1.234,50 1.234,5 1234,5");
    EXPECT_EQ(filled("dwRate > {0}", 1234.5), "dwRate > 1234.5"); // queries do not depend on the culture
    // An unknown name falls back to en-US, not to the current de-DE.
    EXPECT_EQ(Culture::of("no such tongue!").name(), "en-US");
}

TEST(StringMng, KeepsInvalidPlaceholdersAndLogsThemOnce)
{
    int logged = 0;
    Log::subscribe(Log::Subscriber([&](const std::string&, const std::string&, Log::Type) { ++logged; }));
    // These include an index beyond the only argument, names and signs in place of an index, a
    // number too large for 64 bits, excessive widths and precisions, and formats that do not suit
    // a number.
    const char* const formats[] = {
        "{1}",
        "{",
        "}",
        "{}",
        "{name}",
        "{0",
        "{-0}",
        "{0:F1234}",
        "{0,99999}",
        "{0:yyyy}",
        "{0:00:00}",
        "{0;1}",
        "{99999999999999999999}",
        "{0:0.0.0}",
    };
    for (const std::string text : formats) {
        EXPECT_EQ(filled("a " + text + " b", 7), "a " + text + " b");
        // The second call returns the same text but must not log again: 14 formats used twice give
        // 14 messages, not 28.
        EXPECT_EQ(filled("a " + text + " b", 7), "a " + text + " b");
    }
    EXPECT_EQ(logged, static_cast<int>(std::size(formats)));
    EXPECT_EQ(filled("{ {0}", 7), "{ 7");
    // D and x are formats for integers, so a fraction leaves both placeholders as they are.
    EXPECT_EQ(filled("{0:D2} {0:x}", 1.5), "{0:D2} {0:x}");
}

TEST(StringMng, TestsAndConvertsTexts)
{
    EXPECT_TRUE(StringMng::IsEmpty(""));
    // The word itself counts as empty, but only as the whole text: "nullx" is valid, and so is a
    // single space.
    EXPECT_TRUE(StringMng::IsEmpty("Null"));
    EXPECT_TRUE(StringMng::IsValid(" "));
    EXPECT_TRUE(StringMng::IsValid("nullx"));

    std::vector<uint8_t> bytes{1, 2, 3};
    // Only as many bytes as the text has are replaced, so the 3 stays. The longer text after it is
    // cut to the three bytes of the vector, without an error.
    StringMng::StringToByte("ab", bytes);
    EXPECT_EQ(bytes, (std::vector<uint8_t>{'a', 'b', 3}));
    StringMng::StringToByte("wxyz", bytes);
    EXPECT_EQ(StringMng::ByteToString(bytes), "wxy");
    EXPECT_EQ(StringMng::ByteToString(std::array<uint8_t, 3>{'a', 0, 'b'}), "a");
    // The bytes are UTF-16 with the low byte first: 한 is U+D55C and gives 5C D5.
    EXPECT_EQ(StringMng::GetBytes("a한"), (std::vector<uint8_t>{'a', 0, 0x5C, 0xD5}));
}
