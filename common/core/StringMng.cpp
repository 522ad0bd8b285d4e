/*
 * Fills numbered placeholders in a format with typed arguments, and converts between text and
 * bytes. fill() copies plain text and hands each well-formed placeholder to a Writer, which
 * appends the argument to the same output string; if that fails, the output is cut back and the
 * placeholder copied as it stood. Decimal output of formatted integers and of fractions goes
 * through Digits, so rounding, padding and grouping work on decimal digits. Culture supplies
 * separators, dates and money, while output without a specifier uses a fixed notation for numbers.
 */
#include "core/StringMng.h"

#include "core/Culture.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <unicode/unistr.h>

#include <charconv>
#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace
{
/// A decimal number: 0.d1d2d3… × 10^point. Rounding works on these digits: 1.005 with two decimals becomes 1.01.
struct Digits
{
    // Twenty digits are just enough for the largest uint64_t, 18446744073709551615.
    std::array<char, 20> digit{};
    int count = 0;
    // May lie outside the stored digits: 1200 is "12" with point 4, and 0.05 is "5" with point -1.
    int point = 0;
    bool negative = false;

    // Relies on trim(): zero has no digits at all. `negative` may still be set, so code that
    // writes a sign tests both.
    bool isZero() const { return count == 0; }

    // Dropping zeros at the end leaves the value unchanged, because `point` counts from the first
    // digit.
    void trim()
    {
        while (count > 0 && digit[count - 1] == '0') --count;
        if (count == 0) point = 0;
    }

    /// Rounds the number after its first `keep` digits, halves away from zero. The result is 0 if `keep` is negative.
    void round(int keep)
    {
        // There is nothing to cut off. This also keeps digit[keep] below within the stored digits.
        if (keep >= count) return;
        // With `keep` 0 the first digit alone decides: 0.05 to one decimal becomes 0.1, but 0.04
        // becomes 0.
        const bool up = keep >= 0 && digit[keep] >= '5';
        count = std::max(keep, 0);
        // Carries over nines: 9.96 to one decimal keeps "99", loses both nines, and becomes "1"
        // with point 2, which is 10.
        if (up) {
            while (count > 0 && digit[count - 1] == '9') --count;
            if (count > 0) {
                ++digit[count - 1];
            } else {
                digit[count++] = '1';
                ++point;
            }
        }
        trim();
    }
    void roundDecimals(int decimals) { round(point + decimals); }

    // `left` is the number of places still to write. Places before the first digit or after the
    // last stored one are zeros, so 7 with `atLeast` 3 gives "007". A separator follows when a
    // multiple of three places remains: 1234567 is split after the 1 and the 4.
    void writeWhole(std::string& text, int atLeast, std::string_view separator) const
    {
        for (int left = std::max(point, atLeast); left > 0; --left) {
            const int i = point - left;
            text += i >= 0 && i < count ? digit[i] : '0';
            if (left > 1 && left % 3 == 1) text += separator;
        }
    }

    // Does not round: it writes all the digits that are left, so callers round first. For 0.05,
    // `i` starts at -1, which yields the zero after the point.
    void writeDecimals(std::string& text, int atLeast, std::string_view separator) const
    {
        const int decimals = std::max(count - point, atLeast);
        if (decimals > 0) text += separator;
        for (int i = point; i < point + decimals; ++i) text += i >= 0 && i < count ? digit[i] : '0';
    }
};

Digits digitsOf(uint64_t number, bool negative)
{
    Digits digits;
    digits.negative = negative;
    // `number` is in two's complement, so subtracting it from 0 gives the magnitude, even for the
    // smallest int64_t, which has no positive counterpart.
    const auto end = std::to_chars(digits.digit.begin(), digits.digit.end(), negative ? 0 - number : number).ptr;
    digits.count = digits.point = static_cast<int>(end - digits.digit.begin());
    digits.trim();
    return digits;
}

/// Returns the fewest digits that identify the number (shortest round-trip).
template <class T> Digits digitsOf(T number)
{
    // The number must be finite: the loop below looks for the 'e', which "inf" and "nan" lack.
    // writeSpecial() handles those first.
    Digits digits;
    digits.negative = std::signbit(number);
    std::array<char, 32> buffer;
    const char* const end =
        std::to_chars(buffer.begin(), buffer.end(), std::abs(number), std::chars_format::scientific).ptr;
    const char* at = buffer.begin();
    for (; *at != 'e'; ++at)
        if (*at != '.') digits.digit[digits.count++] = *at;
    // from_chars() accepts a minus sign but no plus sign, so only the plus is skipped.
    at += at[1] == '+' ? 2 : 1;
    std::from_chars(at, end, digits.point);
    // Scientific notation has one digit before the point, Digits has none: 123.45 is 1.2345e+02,
    // so the point is 3.
    ++digits.point;
    digits.trim();
    return digits;
}

/// Writes a number independently of the locale. Uses an exponent only for very large and very small numbers.
void writeGeneral(std::string& text, Digits digits, int significant)
{
    // Hides binary noise: 0.1 + 0.2 has 17 digits and becomes 0.3 with 15. Digits before the
    // decimal point are kept even beyond `significant`, as in the float 16777216.
    digits.round(std::max(significant, digits.point));
    if (digits.isZero()) {
        text += '0';
        return;
    }
    if (digits.negative) text += '-';
    // 0.0001 has point -3 and is written in full; 0.00001 has point -4 and becomes "1E-05". At the
    // upper end, 1E+15 is the first power of ten with an exponent.
    if (digits.point > -4 && digits.point <= 15) {
        digits.writeWhole(text, 1, "");
        digits.writeDecimals(text, 0, ".");
        return;
    }
    char exponent[16];
    std::snprintf(exponent, sizeof exponent, "E%+03d", digits.point - 1);
    digits.point = 1;
    digits.writeWhole(text, 1, "");
    digits.writeDecimals(text, 0, ".");
    text += exponent;
}

/// A section of a number pattern, such as "+#,0.##": the text around the number, and the number of digits.
struct Pattern
{
    // These refer to the characters of the pattern, which must outlive this object.
    std::string_view before, after;
    int whole = 0;       // minimum number of digits before the decimal point
    int decimals = 0;    // minimum
    int maxDecimals = 0; // maximum
    bool grouped = false;
    bool number = false; // the pattern contains digits
    bool valid = true;

    explicit Pattern(std::string_view pattern)
    {
        constexpr std::string_view signs = "0#,.";
        // Without any sign, `begin` is the size: the whole section is then plain text and `number`
        // stays false.
        const size_t begin = std::min(pattern.find_first_of(signs), pattern.size());
        const size_t end = pattern.find_last_of(signs) + 1; // 0: none
        before = pattern.substr(0, begin);
        if (begin == pattern.size()) return;
        after = pattern.substr(end);
        number = true;

        bool pastPoint = false;
        for (const char sign : pattern.substr(begin, end - begin)) {
            if (sign == '.') {
                valid = valid && !pastPoint;
                pastPoint = true;
            } else if (sign == ',') {
                // The position of the comma does not matter: "0,0" and "#,0" both group in threes.
                grouped = true;
            } else if (sign != '0' && sign != '#') {
                // Other characters may surround the number but not interrupt it: "0-0" is invalid.
                valid = false;
            } else if (pastPoint) {
                ++maxDecimals;
                // A zero also makes the places before it mandatory: "0.#0" has at least two
                // decimals.
                if (sign == '0') decimals = maxDecimals;
            } else if (sign == '0' || whole > 0) {
                // A '#' counts only after a zero: "#,0" needs one digit, but "0#" needs two.
                ++whole;
            }
        }
    }
};

// Returns false for an invalid section before it has written anything.
bool writePattern(std::string& text, Digits digits, std::string_view patterns, const Culture& culture)
{
    std::array<std::string_view, 3> parts;
    size_t count = 0;
    // Splits at semicolons into at most three sections; what follows a third semicolon is ignored.
    for (size_t end = 0; count < parts.size() && end != patterns.npos; ++count) {
        end = patterns.find(';');
        parts[count] = patterns.substr(0, end);
        if (end != patterns.npos) patterns.remove_prefix(end + 1);
    }

    // Sections are for positive, negative and zero. Without a third one, zero uses the first;
    // without a second one, or with an empty one, negative numbers use the first with a minus
    // sign.
    const size_t zero = count == 3 ? 2 : 0;
    const bool ownNegative = count > 1 && !parts[1].empty();
    Pattern pattern(parts[digits.isZero() ? zero : digits.negative && ownNegative ? 1 : 0]);
    digits.roundDecimals(pattern.maxDecimals);
    // Rounding can turn a number into zero, which then needs the section for zero: -0.4 in
    // "+0;-0;0" becomes "0", not "-0".
    if (digits.isZero()) pattern = Pattern(parts[zero]);
    if (!pattern.valid) return false;

    // A section for negative numbers brings its own sign. Otherwise the minus goes before the
    // surrounding text: -5 in "$0" becomes "-$5".
    if (digits.negative && !digits.isZero() && !ownNegative) text += '-';
    text += pattern.before;
    if (pattern.number) {
        digits.writeWhole(text, pattern.whole, pattern.grouped ? culture.groupSeparator() : "");
        digits.writeDecimals(text, pattern.decimals, culture.decimalSeparator());
    }
    text += pattern.after;
    return true;
}

// `digits` is a minimum: 255 with 4 becomes "00ff". Longer numbers are not cut.
void writeHexadecimal(std::string& text, uint64_t number, int digits, bool upper)
{
    std::array<char, 16> buffer;
    const auto end = std::to_chars(buffer.begin(), buffer.end(), number, 16).ptr;
    const auto length = static_cast<int>(end - buffer.begin());
    if (upper)
        for (char& sign : buffer)
            if (sign >= 'a') sign -= 'a' - 'A';
    text.append(static_cast<size_t>(std::max(digits - length, 0)), '0');
    text.append(buffer.begin(), end);
}

void writeSpan(std::string& text, TimeSpan span)
{
    if (span.ticks < 0) text += '-';
    // The sign is written once in front, so the parts of a negative span must lose theirs.
    auto part = [](int value) { return std::abs(value); };
    char buffer[64];
    if (span.days() != 0) {
        std::snprintf(buffer, sizeof buffer, "%d.", part(span.days()));
        text += buffer;
    }
    std::snprintf(buffer, sizeof buffer, "%02d:%02d:%02d", part(span.hours()), part(span.minutes()),
                  part(span.seconds()));
    text += buffer;
    // The remainder of a negative span is negative too, hence part(). The zeros in front keep each
    // digit in its decimal place.
    if (const auto fraction = span.ticks % TimeSpan::ticksPerSecond) {
        std::snprintf(buffer, sizeof buffer, ".%07d", part(static_cast<int>(fraction)));
        text += buffer;
    }
}

/// Removes a number of up to three digits from the front of the text.
std::optional<int> takeNumber(std::string_view& text)
{
    unsigned number = 0;
    // A fourth digit stays in the text, and the callers then reject the placeholder. This limits
    // widths and digit counts to 999. As `number` is unsigned, a minus sign is not accepted.
    const auto end = std::from_chars(text.data(), text.data() + std::min<size_t>(text.size(), 3), number).ptr;
    if (end == text.data()) return std::nullopt;
    text.remove_prefix(static_cast<size_t>(end - text.data()));
    return static_cast<int>(number);
}

void skipBlanks(std::string_view& text) { text.remove_prefix(std::min(text.find_first_not_of(' '), text.size())); }

// Counts UTF-8 code points by leaving out continuation bytes, which have the form 10xxxxxx: "é"
// has two bytes but counts once.
size_t characters(std::string_view text)
{
    return static_cast<size_t>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

void logOnce(std::string_view format)
{
    constexpr size_t most = 1000; // limit, because the format may contain text from players
    static std::mutex mutex;
    static std::unordered_set<std::string> logged;
    {
        // The lock covers only the set and is released before the message is logged.
        std::lock_guard lock(mutex);
        if (logged.size() >= most || !logged.emplace(format).second) return;
    }
    Log::warning("Some placeholders of this text have no value: " + std::string(format));
}
} // namespace

/// Writer for the arguments of Format(). Supports format specifiers such as "F1" in "{0:F1}".
class StringMng::Writer
{
public:
    std::string& text;
    const Culture& culture;

    // Returns false if the specifier does not suit the argument. Text and time spans ignore their
    // specifier.
    bool write(const Value& value, std::string_view format) const
    {
        using Kind = Value::Kind;
        switch (value.kind) {
        case Kind::Text: text += value.write ? value.write(value.object) : value.text; return true;
        case Kind::Span: writeSpan(text, {static_cast<int64_t>(value.integer)}); return true;
        case Kind::Date: return writeDate(DateTime(static_cast<int64_t>(value.integer)), format);
        default: return format.empty() ? writePlain(value) : writeNumber(value, format);
        }
    }

private:
    bool writeDate(DateTime date, std::string_view format) const
    {
        if (!format.empty() && format != "t") return false;
        text += format.empty() ? culture.dateAndTime(date) : culture.shortTime(date);
        return true;
    }

    bool writePlain(const Value& value) const
    {
        // Here this is an enumeration with names: its kind is Integer, so "{0}" writes the name
        // while "{0:D}" writes the number.
        if (value.write) {
            text += value.write(value.object);
        } else if (value.kind == Value::Kind::Integer) {
            std::array<char, 24> buffer;
            // The stored bits need their sign back if negative; other values may exceed the range
            // of int64_t and stay unsigned.
            const auto end = value.negative ? std::to_chars(buffer.begin(), buffer.end(), int64_t(value.integer)).ptr
                                            : std::to_chars(buffer.begin(), buffer.end(), value.integer).ptr;
            text.append(buffer.begin(), end);
        } else if (!writeSpecial(value.number)) {
            writeGeneral(text, digits(value), value.kind == Value::Kind::Float ? 7 : 15);
        }
        return true;
    }

    // Returns whether the number was infinite or not a number, and thus is already written. Must
    // come before digits().
    bool writeSpecial(double number) const
    {
        if (std::isfinite(number)) return false;
        text += std::isnan(number) ? "NaN" : number < 0 ? "-Infinity" : "Infinity";
        return true;
    }

    static Digits digits(const Value& value)
    {
        switch (value.kind) {
        case Value::Kind::Integer: return digitsOf(value.integer, value.negative);
        // Back to float, because the shortest digits depend on the type: 0.1f is "0.1", but as a
        // double it would be 0.10000000149011612.
        case Value::Kind::Float: return digitsOf(static_cast<float>(value.number));
        default: return digitsOf(value.number);
        }
    }

    // `format` must not be empty. A letter in front means a specifier with an optional digit
    // count, such as "F1"; anything else is a pattern, such as "0.00".
    bool writeNumber(const Value& value, std::string_view format) const
    {
        const bool integer = value.kind == Value::Kind::Integer;
        if (!integer && writeSpecial(value.number)) return true;

        const char letter = format.front();
        if (!std::isalpha(static_cast<unsigned char>(letter)))
            return writePattern(text, digits(value), format, culture);

        std::string_view rest = format.substr(1);
        const std::optional<int> count = takeNumber(rest);
        if (!rest.empty()) return false;
        switch (letter) {
        case 'F':
        case 'f': writeFixed(digits(value), count.value_or(2), ""); return true;
        case 'N':
        case 'n': writeFixed(digits(value), count.value_or(2), culture.groupSeparator()); return true;
        case 'D':
        case 'd':
            if (!integer) return false;
            if (value.negative) text += '-';
            digits(value).writeWhole(text, count.value_or(1), "");
            return true;
        case 'X':
        case 'x':
            if (!integer) return false;
            // Negative integers were widened to 64 bits, so the mask cuts them to their original
            // size: an int of -1 gives "ffffffff" and not 16 digits.
            writeHexadecimal(text, value.integer & (~uint64_t(0) >> (64 - 8 * value.bytes)), count.value_or(1),
                             letter == 'X');
            return true;
        case 'C':
        case 'c':
            text += culture.currency(integer ? (value.negative ? double(int64_t(value.integer)) : double(value.integer))
                                             : value.number);
            return true;
        default: return false;
        }
    }

    void writeFixed(Digits digits, int decimals, std::string_view groupSeparator) const
    {
        digits.roundDecimals(decimals);
        // Tested after rounding, so that -0.04 with one decimal becomes "0.0" without a sign.
        if (digits.negative && !digits.isZero()) text += '-';
        digits.writeWhole(text, 1, groupSeparator);
        digits.writeDecimals(text, decimals, culture.decimalSeparator());
    }
};

StringMng::Value::Value(const Json& json)
{
    // Integers come before other numbers to keep them exact and to allow "D" and "X". A null value
    // matches no branch and stays an empty text.
    if (json.isInteger()) {
        setInteger(json.toInt());
    } else if (json.isNumber()) {
        kind = Kind::Double;
        number = json.toDouble();
    } else if (json.isBool()) {
        text = json.toBool() ? "True" : "False";
    } else if (!json.isNull()) {
        writeLater(json, [](const Json& it) { return it.isText() ? it.toText() : it.text(); });
    }
}

std::string StringMng::fill(const Culture* culture, std::string_view format, std::span<const Value> args)
{
    std::string text;
    text.reserve(format.size() + 16 * args.size());
    // The writer refers to `text`, so its output lands directly behind what is already there.
    const Writer writer{text, culture ? *culture : Culture::current()};

    // Writes a placeholder, given without its braces: "0,5:F1".
    auto writePlaceholder = [&](std::string_view placeholder) {
        skipBlanks(placeholder);
        const std::optional<int> index = takeNumber(placeholder);
        skipBlanks(placeholder);
        if (!index || static_cast<size_t>(*index) >= args.size()) return false;

        size_t width = 0;
        bool left = false;
        if (placeholder.starts_with(',')) {
            placeholder.remove_prefix(1);
            skipBlanks(placeholder);
            left = placeholder.starts_with('-');
            if (left) placeholder.remove_prefix(1);
            const std::optional<int> number = takeNumber(placeholder);
            skipBlanks(placeholder);
            if (!number) return false;
            width = static_cast<size_t>(*number);
        }
        // All that follows the colon is the specifier, blanks included; "{0:}" is the same as
        // "{0}".
        if (placeholder.starts_with(':'))
            placeholder.remove_prefix(1);
        else if (!placeholder.empty())
            return false;

        // Marks where the argument begins, to undo a failed attempt and to measure the width.
        const size_t start = text.size();
        if (!writer.write(args[static_cast<size_t>(*index)], placeholder)) {
            text.resize(start);
            return false;
        }
        if (width == 0) return true;
        const size_t length = characters(std::string_view(text).substr(start));
        // Padding goes behind the argument if aligned left, otherwise in front: 42 in "{0,5}" gets
        // three spaces before it.
        if (length < width) text.insert(left ? text.size() : start, width - length, ' ');
        return true;
    };

    bool complete = true;
    for (size_t at = 0; at < format.size();) {
        const char sign = format[at];
        if (sign != '{' && sign != '}') {
            const size_t start = at;
            while (at < format.size() && format[at] != '{' && format[at] != '}') ++at;
            text.append(format, start, at - start);
            continue;
        }
        // A doubled brace stands for one brace. Testing this first keeps "{{0}}" from being read
        // as a placeholder.
        if (at + 1 < format.size() && format[at + 1] == sign) {
            text += sign;
            at += 2;
            continue;
        }
        const size_t end = sign == '{' ? format.find_first_of("{}", at + 1) : format.npos;
        // The length includes both braces. It is 1 for a brace without a partner, and also if
        // another '{' comes first, so that in "{a{0}" the inner placeholder is still filled.
        const size_t length = end == format.npos || format[end] == '{' ? 1 : end + 1 - at;
        if (length == 1 || !writePlaceholder(format.substr(at + 1, length - 2))) {
            text.append(format, at, length);
            complete = false;
        }
        at += length;
    }
    if (!complete) logOnce(format);
    return text;
}

bool StringMng::IsEmpty(std::string_view str)
{
    constexpr std::string_view null = "null";
    // This form of std::equal also compares the lengths, so "nullable" does not match.
    return str.empty() || std::equal(str.begin(), str.end(), null.begin(), null.end(),
                                     [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; });
}

void StringMng::StringToByte(std::string_view str, std::span<uint8_t> strbyte)
{
    // Bytes of `strbyte` beyond the text keep their values; no NUL is added.
    std::copy_n(str.begin(), std::min(str.size(), strbyte.size()), strbyte.begin());
}

std::string StringMng::ByteToString(std::span<const uint8_t> strbyte)
{
    // Without a NUL, the whole span is the text.
    return std::string(strbyte.begin(), std::find(strbyte.begin(), strbyte.end(), 0));
}

std::vector<uint8_t> StringMng::GetBytes(std::string_view str)
{
    const auto text = icu::UnicodeString::fromUTF8(icu::StringPiece(str.data(), static_cast<int32_t>(str.size())));
    std::vector<uint8_t> bytes;
    // Counts UTF-16 units: "A" gives the bytes 41 00, and a character beyond U+FFFF gives four
    // bytes.
    for (int32_t i = 0; i < text.length(); ++i) {
        bytes.push_back(static_cast<uint8_t>(text[i] & 0xFF));
        bytes.push_back(static_cast<uint8_t>(text[i] >> 8));
    }
    return bytes;
}
