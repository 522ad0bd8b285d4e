/*
 * Converts between Json values and the nlohmann library, which does the actual parsing and
 * writing, and reads and edits those values. Text and BSON come in through fromLibrary and go out
 * through toLibrary, so the library's types stay inside this source. Readers are lenient: a value
 * of another kind gives a fallback, a shared null or an empty list. In contrast, set and add turn
 * a null into a container and throw on other kinds.
 */
#include "engine/Json.h"

#include <nlohmann/json.hpp>

#include <charconv>

using Library = nlohmann::ordered_json;

namespace
{
// Copies the tree recursively, keeping the order of members. Null and the library's discarded
// marker both end in the default case as null.
Json fromLibrary(const Library& source)
{
    switch (source.type()) {
    case Library::value_t::boolean: return source.get<bool>();
    case Library::value_t::number_integer:
    case Library::value_t::number_unsigned: return source.get<int64_t>();
    case Library::value_t::number_float: return source.get<double>();
    case Library::value_t::string: return source.get_ref<const std::string&>();
    case Library::value_t::binary: return Json::Bytes(source.get_binary());
    case Library::value_t::array: {
        Json::Items items;
        items.reserve(source.size());
        for (const Library& item : source) items.push_back(fromLibrary(item));
        return items;
    }
    case Library::value_t::object: {
        Json::Members members;
        members.reserve(source.size());
        for (const auto& [key, value] : source.items()) members.emplace_back(key, fromLibrary(value));
        return Json::object(std::move(members));
    }
    default: return nullptr;
    }
}

// Integers are tested before numbers in general, so that 5 is written as 5 and does not pass
// through a double.
Library toLibrary(const Json& source)
{
    if (source.isBool()) return source.toBool();
    if (source.isInteger()) return source.toInt();
    if (source.isNumber()) return source.toDouble();
    if (source.isText()) return source.toText();
    if (!source.bytes().empty()) return Library::binary(source.bytes());
    if (source.isArray()) {
        Library items = Library::array();
        for (const Json& item : source.items()) items.push_back(toLibrary(item));
        return items;
    }
    if (source.isObject()) {
        Library members = Library::object();
        for (const auto& [key, value] : source.members()) members[key] = toLibrary(value);
        return members;
    }
    return nullptr;
}

// Conversion runs inside the try block too, so callers see one exception type whether the parser
// or fromLibrary fails.
template <class Parse> Json parsed(Parse parse)
{
    try {
        return fromLibrary(parse());
    } catch (const Library::exception& error) {
        throw JsonError(error.what());
    }
}

// The whole text has to be a number in range, otherwise the fallback is returned: "12" gives 12,
// but "", "12px" and " 12" do not count. As an integer "1.5" fails too, because parsing stops at
// the point.
template <class T> T number(const std::string& text, T fallback)
{
    T value{};
    const char* const end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && rest == end && !text.empty() ? value : fallback;
}
} // namespace

// Keys are not checked for duplicates; lookups return the first match.
Json Json::object(Members members)
{
    Json json;
    json.value_ = std::move(members);
    return json;
}

Json Json::parse(std::string_view text)
{
    return parsed([&] { return Library::parse(text); });
}

Json Json::parseBson(std::span<const uint8_t> document)
{
    return parsed([&] { return Library::from_bson(document.begin(), document.end()); });
}

// Invalid UTF-8 is replaced instead of raising an exception, so such text can still be written,
// also into error messages.
std::string Json::text(int indentation) const
{
    return toLibrary(*this).dump(indentation, ' ', false, Library::error_handler_t::replace);
}

// BSON needs an object at the top. For other kinds the library throws its own exception, not a
// JsonError, since this does not go through parsed.
Json::Bytes Json::bson() const { return Library::to_bson(toLibrary(*this)); }

int64_t Json::toInt(int64_t fallback) const
{
    if (isInteger()) return std::get<int64_t>(value_);
    if (isBool()) return std::get<bool>(value_);
    if (isText()) return number<int64_t>(std::get<std::string>(value_), fallback);
    if (!isNumber()) return fallback;
    const double value = std::get<double>(value_);
    // Slightly below 2^63 (about 9.22e18), beyond which the cast would be undefined. NaN fails
    // both comparisons and gives the fallback as well; 2.9 becomes 2.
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
    // Only the exact words count: "false" gives false even if the fallback is true, and "yes" or
    // "1" gives the fallback.
    return text == "true" || (text != "false" && fallback);
}

std::string Json::toText(std::string fallback) const
{
    if (isText()) return std::get<std::string>(value_);
    return isNumber() || isBool() ? text() : fallback;
}

// Other kinds share one static empty value, so the reference stays valid and callers can loop
// without testing the kind first. The same holds for items and members.
const Json::Bytes& Json::bytes() const
{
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

bool Json::has(std::string_view key) const
{
    for (const auto& member : members())
        if (member.first == key) return true;
    return false;
}

// A missing key, or a value that is no object, gives a shared null, so json["a"]["b"] works
// without checks. The reference to a member can dangle once set appends to the same object.
const Json& Json::operator[](std::string_view key) const
{
    static const Json null;
    for (const auto& member : members())
        if (member.first == key) return member.second;
    return null;
}

const Json& Json::at(size_t index) const
{
    static const Json null;
    return index < items().size() ? items()[index] : null;
}

void Json::set(std::string_view key, Json value)
{
    if (isNull()) value_ = Members();
    // Throws std::bad_variant_access if the value is neither null nor an object. An existing key
    // keeps its position; a new one goes to the end.
    auto& members = std::get<Members>(value_);
    for (auto& member : members)
        if (member.first == key) return void(member.second = std::move(value));
    members.emplace_back(key, std::move(value));
}

void Json::add(Json value)
{
    if (isNull()) value_ = Items();
    std::get<Items>(value_).push_back(std::move(value));
}

// The message has to begin with "expected", because failedAt recognises it by that word.
void json_detail::wrongKind(const Json& json, const char* wanted)
{
    throw JsonError("expected " + std::string(wanted) + ", not " + std::string(cutText(json.text(), 40)));
}

DateTime json_detail::readDate(const Json& json)
{
    const std::string text = json.isText() ? json.toText() : "";
    // Text without a '-' is taken as a number, so 86400 and "86400" give the same date.
    if (text.find('-') == text.npos) return DateTime(json.toInt());
    // Of a second no parts are kept, and without a time it is midnight. "Z" is universal time.
    const bool isUniversal = text.ends_with('Z');
    const std::string_view seconds = std::string_view(text).substr(0, text.find_first_of(".Z"));
    for (const char* pattern : {"yyyy-MM-ddTHH:mm:ss", "yyyy-MM-dd HH:mm:ss", "yyyy-MM-dd"})
        if (const auto date = DateTime::parse(seconds, pattern)) return isUniversal ? date->toLocal() : *date;
    wrongKind(json, "a date");
}

// Builds a path from the inside out as the error passes each level: "pageSize" gives "pageSize:
// expected …", and "window" around it gives "window.pageSize: expected …".
void json_detail::failedAt(const std::string& place, const JsonError& error)
{
    const std::string what = error.what();
    throw JsonError(place + (what.starts_with("expected") ? ": " : ".") + what);
}
