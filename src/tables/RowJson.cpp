/*
 * Converts table rows to and from JSON by means of a description of their memory layout, without
 * knowing the row types. Both directions recurse in the same way: records go member by member,
 * arrays element by element, and single values end in visit(), which casts the address to the
 * actual type.
 */
#include "tables/RowJson.h"

#include "tables/ValueType.h"

namespace
{
/// Calls the function with the value in its actual type.
template <class Function> void visit(const ValueType& type, void* value, Function&& function)
{
    // The casts are unchecked, so the kind must match the object at the address. For a kind that
    // is not listed, the function is not called.
    switch (type.kind) {
    case ValueType::Bool: return function(*static_cast<bool*>(value));
    case ValueType::Int8: return function(*static_cast<int8_t*>(value));
    case ValueType::UInt8: return function(*static_cast<uint8_t*>(value));
    case ValueType::Int16: return function(*static_cast<int16_t*>(value));
    case ValueType::UInt16: return function(*static_cast<uint16_t*>(value));
    case ValueType::Int32: return function(*static_cast<int32_t*>(value));
    case ValueType::UInt32: return function(*static_cast<uint32_t*>(value));
    case ValueType::Int64: return function(*static_cast<int64_t*>(value));
    case ValueType::UInt64: return function(*static_cast<uint64_t*>(value));
    case ValueType::Float: return function(*static_cast<float*>(value));
    case ValueType::Double: return function(*static_cast<double*>(value));
    case ValueType::Text: return function(*static_cast<std::string*>(value));
    case ValueType::Date: return function(*static_cast<DateTime*>(value));
    case ValueType::Span: return function(*static_cast<TimeSpan*>(value));
    default: break;
    }
}
} // namespace

Json rowToJson(const ValueType& type, const void* row)
{
    // entries() and visit() take a pointer to non-const, which they share with the reading
    // direction.
    void* const value = const_cast<void*>(row); // not modified
    Json json;
    if (type.kind == ValueType::Record) {
        json = Json::object();
        for (const auto& member : type.members)
            json.set(member.name, rowToJson(*member.type, static_cast<const std::byte*>(row) + member.offset));
    } else if (type.element) {
        json = Json::array();
        const auto entries = type.entries(value);
        // The entries are raw bytes, so the loop advances by the element size: 12 bytes of 4-byte
        // elements are read at 0, 4 and 8.
        for (size_t at = 0; at < entries.size(); at += type.element->size)
            json.add(rowToJson(*type.element, &entries[at]));
    } else {
        visit(type, value, [&](const auto& field) { json = toJson(field); });
    }
    return json;
}

void rowFromJson(const ValueType& type, void* row, const Json& json)
{
    if (type.kind == ValueType::Record) {
        if (!json.isObject()) json_detail::wrongKind(json, "an object");
        for (const auto& member : type.members) {
            const std::string name(member.name);
            // Missing members keep the value that the row already has.
            if (!json.has(name)) continue;
            // The wrapper adds the member's name to an error from the levels below.
            json_detail::at(
                name, [&] { rowFromJson(*member.type, static_cast<std::byte*>(row) + member.offset, json[name]); });
        }
    } else if (type.element) {
        if (!json.isArray()) json_detail::wrongKind(json, "an array");
        // Arrays of fixed size have no resize function. Resizing must come before entries(), which
        // would otherwise describe the old storage.
        if (type.resize) type.resize(row, json.size());
        const auto entries = type.entries(row);
        // Stops at the shorter side. For a fixed array of 3 elements, 5 JSON values leave the last
        // two unused, and 2 values leave the third element as it was.
        for (size_t i = 0; i < json.size() && i * type.element->size < entries.size(); ++i)
            json_detail::at(std::to_string(i),
                            [&] { rowFromJson(*type.element, &entries[i * type.element->size], json[i]); });
    } else {
        visit(type, row, [&](auto& field) { fromJson(json, field); });
    }
}

uint32_t keyOf(const ValueType& type, const void* row)
{
    // The member's offset is not added, so the key must lie at the very start of the row. A type
    // without members makes at() throw.
    return static_cast<uint32_t>(rowToJson(*type.members.at(0).type, row).toInt());
}
