/*
 * Collects binary data along with the glTF buffer views and accessors that describe it; file then
 * joins them with the JSON text into one GLB. The text refers to accessors by number, so the order
 * of the add calls must match it.
 */
#pragma once

#include "engine/Json.h"

/// Builder for glTF files with binary data.
struct Glb
{
    std::string text; // JSON without buffer views and accessors, which are added in the order of the calls
    Json views = Json::array(), accessors = Json::array();
    std::string data;
    std::string extras = "{}"; // copied into the file unchanged

    size_t addBytes(std::string_view bytes)
    {
        // Starts each view at a multiple of four: after 5 bytes, the next one begins at 8.
        data.resize((data.size() + 3) / 4 * 4);
        views.add(Json::object({{"buffer", 0}, {"byteOffset", data.size()}, {"byteLength", bytes.size()}}));
        data += bytes;
        return views.size() - 1;
    }
    template <class T> void add(const char* type, int width, const std::vector<T>& numbers)
    {
        const size_t view = addBytes({reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T)});
        // The glTF codes for float, unsigned byte and unsigned short. Other types of numbers would
        // be labelled wrongly.
        const int kind = std::is_same_v<T, float> ? 5126 : sizeof(T) == 1 ? 5121 : 5123;
        accessors.add(Json::object({{"bufferView", view},
                                    {"componentType", kind},
                                    {"count", numbers.size() / static_cast<size_t>(width)},
                                    {"type", type}}));
    }

    std::string file() const
    {
        Json json = Json::parse(text);
        if (!json.has("bufferViews")) json.set("bufferViews", views);
        json.set("accessors", accessors);
        json.set("buffers", Json::array({Json::object({{"byteLength", data.size()}})}));
        // Copies the low four bytes, which come first on a little-endian machine.
        auto number = [](size_t n) { return std::string(reinterpret_cast<const char*>(&n), 4); };
        auto chunk = [&](std::string_view kind, std::string bytes, char filling) {
            bytes.resize((bytes.size() + 3) / 4 * 4, filling);
            return number(bytes.size()) + std::string(kind) + bytes;
        };
        // Drops the opening brace of the JSON, so that the extras come first without being parsed.
        const std::string all = "{\"extras\": " + extras + ", " + json.text().substr(1);
        // The length is explicit, as the name of the chunk contains a NUL.
        const std::string chunks = chunk("JSON", all, ' ') + chunk({"BIN\0", 4}, data, '\0');
        return "glTF" + number(2) + number(chunks.size() + 12) + chunks;
    }
};
