/*
 * Implements the JSON value on top of the nlohmann library, which only parses and serializes here.
 * Reading goes through Reader, whose parser events build a Json directly; writing first copies the
 * value to a library document with toLibrary(). The accessors do not fail for a value of another
 * type: they convert it, or return a fallback or a shared empty value, so that lookups can be
 * chained. set() and add() are stricter, and the json_detail functions produce the errors for the
 * mapping templates in the header.
 */
#include "engine/Json.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <charconv>
#include <numeric>

using Library = nlohmann::ordered_json;

namespace
{
/// Builds a document from parser events. Rejects deep nesting, because code that traverses documents is recursive.
class Reader final : public nlohmann::json_sax<Library>
{
public:
    Json document;

    bool null() override { return add(nullptr); }
    bool boolean(bool value) override { return add(value); }
    bool number_integer(int64_t value) override { return add(value); }
    bool number_unsigned(uint64_t value) override { return add(value); }
    bool number_float(double value, const std::string&) override { return add(value); }
    bool string(std::string& value) override { return add(std::move(value)); }
    bool binary(Library::binary_t& value) override { return add(Json::Bytes(value)); }

    bool start_object(size_t) override { return begin(true); }
    bool start_array(size_t) override { return begin(false); }
    bool key(std::string& key) override
    {
        // Kept until the value arrives, which for a nested object or array is only when that ends.
        open_.back().key = std::move(key);
        return true;
    }
    bool end_object() override { return end(); }
    bool end_array() override { return end(); }

    bool parse_error(size_t, const std::string&, const Library::exception& error) override
    {
        // Throwing here means that a failed parse does not return to parse() or parseBson(), which
        // therefore ignore the parser's result.
        throw JsonError(error.what());
    }

private:
    static constexpr size_t deepest = 500;

    /// An object or array that is being read.
    struct Open
    {
        bool isObject;
        Json::Items items;
        Json::Members members;
        std::string key; // key of the next member
    };

    bool begin(bool isObject)
    {
        // 500 levels may be open at once; the 501st is refused.
        if (open_.size() == deepest) throw JsonError("the document is nested too deep");
        open_.push_back({isObject, {}, {}, {}});
        return true;
    }
    bool end()
    {
        // Taken off the stack before add() is called, because add() puts the value into the
        // container that is then on top.
        Open whole = std::move(open_.back());
        open_.pop_back();
        if (!whole.isObject) return add(std::move(whole.items));
        unite(whole.members);
        return add(Json::object(std::move(whole.members)));
    }
    bool add(Json value)
    {
        // With nothing open, the value is the document itself.
        if (open_.empty())
            document = std::move(value);
        else if (Open& around = open_.back(); around.isObject)
            around.members.emplace_back(std::move(around.key), std::move(value));
        else
            around.items.push_back(std::move(value));
        return true;
    }

    /// Removes duplicate keys: the first member with the key gets the last value. Finds duplicates by sorting, which is fast
    /// even for many members.
    static void unite(Json::Members& members)
    {
        std::vector<size_t> sorted(members.size());
        std::iota(sorted.begin(), sorted.end(), 0);
        auto name = [&](size_t at) -> const std::string& { return members[at].first; };
        // Sorts indices, so the members stay in place. As the sort is stable, equal keys keep
        // their document order. For {"a":1,"b":2,"a":3}, `sorted` becomes 0, 2, 1: member 0
        // receives the value 3, member 2 is marked, and a:3, b:2 remain.
        std::ranges::stable_sort(sorted, {}, name);
        std::vector<bool> isAgain(members.size());
        for (size_t i = 1, first = 0; i < sorted.size(); ++i) {
            if (name(sorted[i]) != name(sorted[first])) {
                first = i;
                continue;
            }
            members[sorted[first]].second = std::move(members[sorted[i]].second);
            isAgain[sorted[i]] = true;
        }
        // Counts along while the members are tested in order. The lambda holds it by reference, so
        // that copies of the predicate share the count.
        size_t at = 0;
        std::erase_if(members, [&](const auto&) { return isAgain[at++]; });
    }

    std::vector<Open> open_;
};

Library toLibrary(const Json& source)
{
    if (source.isBool()) return source.toBool();
    // Must precede the test for isNumber(), which is also true for integers and would turn them
    // into doubles.
    if (source.isInteger()) return source.toInt();
    if (source.isNumber()) return source.toDouble();
    if (source.isText()) return source.toText();
    // Only matches if there are bytes; an empty byte array falls through to null at the end.
    if (!source.bytes().empty()) return Library::binary(source.bytes());
    if (source.isArray()) {
        Library items = Library::array();
        for (const Json& item : source.items()) items.push_back(toLibrary(item));
        return items;
    }
    if (source.isObject()) {
        Library::object_t members; // filled directly: its insert() compares each key with all others
        for (const auto& [key, value] : source.members()) members.emplace_back(key, toLibrary(value));
        return members;
    }
    return nullptr;
}

template <class T> T number(const std::string& text, T fallback)
{
    T value{};
    const char* const end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, value);
    // The whole text must be a number: "12" gives 12, but "12 m", " 12" and "" give the fallback.
    // For int64_t, so does "1.5", as parsing stops at the dot.
    return error == std::errc() && rest == end && !text.empty() ? value : fallback;
}
} // namespace

Json::Json() noexcept = default;
Json::Json(bool value) : value_(value) {}
Json::Json(int64_t value) : value_(value) {}
Json::Json(double value) : value_(value) {}
Json::Json(std::string value) : value_(std::move(value)) {}
Json::Json(std::string_view value) : value_(std::string(value)) {}
Json::Json(const char* value) : value_(std::string(value)) {}
Json::Json(Bytes value) : value_(std::move(value)) {}
Json::Json(Items value) : value_(std::move(value)) {}
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

// Compares the stored types too: the integer 1 and the double 1.0 differ, as do objects with the
// same members in another order.
bool operator==(const Json& a, const Json& b) { return a.value_ == b.value_; }

Json Json::array(Items items) { return Json(std::move(items)); }

Json Json::object(Members members)
{
    Json json;
    json.value_ = std::move(members);
    return json;
}

Json Json::parse(std::string_view text)
{
    Reader reader;
    Library::sax_parse(text, &reader);
    return std::move(reader.document);
}

Json Json::parseBson(std::span<const uint8_t> document)
{
    Reader reader;
    Library::sax_parse(document.begin(), document.end(), &reader, Library::input_format_t::bson);
    return std::move(reader.document);
}

std::string Json::text(int indentation) const
{
    // `false` keeps non-ASCII characters as UTF-8 instead of escaping them.
    return toLibrary(*this).dump(indentation, ' ', false, Library::error_handler_t::replace);
}

Json::Bytes Json::bson() const { return Library::to_bson(toLibrary(*this)); }

bool Json::isNull() const { return value_.index() == 0; }
bool Json::isBool() const { return std::holds_alternative<bool>(value_); }
bool Json::isInteger() const { return std::holds_alternative<int64_t>(value_); }
bool Json::isNumber() const { return isInteger() || std::holds_alternative<double>(value_); }
bool Json::isText() const { return std::holds_alternative<std::string>(value_); }
bool Json::isArray() const { return std::holds_alternative<Items>(value_); }
bool Json::isObject() const { return std::holds_alternative<Members>(value_); }

int64_t Json::toInt(int64_t fallback) const
{
    if (isInteger()) return std::get<int64_t>(value_);
    if (isBool()) return std::get<bool>(value_);
    if (isText()) return number<int64_t>(std::get<std::string>(value_), fallback);
    if (!isNumber()) return fallback;
    const double value = std::get<double>(value_);
    // Slightly below 2^63 (about 9.22e18), because converting a double outside the range of
    // int64_t is undefined. NaN fails both comparisons and gives the fallback; 2.9 becomes 2.
    constexpr double limit = 9.2e18;
    return value > -limit && value < limit ? static_cast<int64_t>(value) : fallback;
}

double Json::toDouble(double fallback) const
{
    if (isInteger()) return static_cast<double>(std::get<int64_t>(value_));
    if (isNumber()) return std::get<double>(value_);
    if (isBool()) return std::get<bool>(value_);
    return isText() ? number<double>(std::get<std::string>(value_), fallback) : fallback;
}

bool Json::toBool(bool fallback) const
{
    if (isBool()) return std::get<bool>(value_);
    if (isNumber()) return toDouble() != 0;
    if (!isText()) return fallback;
    const auto& text = std::get<std::string>(value_);
    // Texts other than these two words, even "1", give the fallback.
    return text == "true" || (text != "false" && fallback);
}

std::string Json::toText(std::string fallback) const
{
    if (isText()) return std::get<std::string>(value_);
    // text() comes back to toText() only for texts, which have already returned above, so this
    // does not recurse endlessly.
    return isNumber() || isBool() ? text() : fallback;
}

const Json::Bytes& Json::bytes() const
{
    // Static, so that the returned reference stays valid when there are no bytes. items() and
    // members() do the same.
    static const Bytes none;
    const auto* bytes = std::get_if<Bytes>(&value_);
    return bytes ? *bytes : none;
}

const Json::Items& Json::items() const
{
    static const Items none;
    const auto* items = std::get_if<Items>(&value_);
    return items ? *items : none;
}

const Json::Members& Json::members() const
{
    static const Members none;
    const auto* members = std::get_if<Members>(&value_);
    return members ? *members : none;
}

size_t Json::size() const { return isObject() ? members().size() : items().size(); }

bool Json::has(std::string_view key) const
{
    for (const auto& member : members())
        if (member.first == key) return true;
    return false;
}

const Json& Json::operator[](std::string_view key) const
{
    // Stands in for a missing member, so json["a"]["b"] reads as null even if there is no "a".
    static const Json null;
    for (const auto& member : members())
        if (member.first == key) return member.second;
    return null;
}

const Json& Json::at(size_t index) const
{
    static const Json null;
    // A negative index arrives here as a huge size_t, and so gives null too.
    return index < items().size() ? items()[index] : null;
}

void Json::set(std::string_view key, Json value)
{
    if (isNull()) value_ = Members();
    // Throws std::bad_variant_access if the value is neither null nor an object. An existing key
    // keeps its position and gets the new value.
    auto& members = std::get<Members>(value_);
    for (auto& member : members)
        if (member.first == key) return void(member.second = std::move(value));
    members.emplace_back(key, std::move(value));
}

void Json::add(Json value)
{
    if (isNull()) value_ = Items();
    // Throws std::bad_variant_access if the value is neither null nor an array.
    std::get<Items>(value_).push_back(std::move(value));
}

void json_detail::wrongKind(const Json& json, const char* wanted)
{
    throw JsonError("expected " + std::string(wanted) + ", not " + std::string(cutText(json.text(), 40)));
}

DateTime json_detail::readDate(const Json& json)
{
    const std::string text = json.isText() ? json.toText() : "";
    // Numbers leave `text` empty and are read as ticks, like texts without a hyphen. A text with a
    // hyphen must match one of the patterns below.
    if (text.find('-') == text.npos) return DateTime(json.toInt());
    // Drops fractions of a second; a missing time is midnight. "Z" means UTC.
    const bool isUniversal = text.ends_with('Z');
    // "2024-05-31T12:00:00.5Z" is cut to "2024-05-31T12:00:00"; the "Z" was looked up before the
    // cut, which removes it.
    const std::string_view seconds = std::string_view(text).substr(0, text.find_first_of(".Z"));
    for (const char* pattern : {"yyyy-MM-ddTHH:mm:ss", "yyyy-MM-dd HH:mm:ss", "yyyy-MM-dd"})
        if (const auto date = DateTime::parse(seconds, pattern)) return isUniversal ? date->toLocal() : *date;
    wrongKind(json, "a date");
}

void json_detail::failedAt(const std::string& place, const JsonError& error)
{
    const std::string what = error.what();
    // Called once per level on the way out, so the path grows from the inside: "expected a number,
    // …" becomes "0: expected a number, …" for element 0, then "list.0: expected a number, …" for
    // the member "list".
    throw JsonError(place + (what.starts_with("expected") ? ": " : ".") + what);
}
