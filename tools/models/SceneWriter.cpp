/*
 * Prints JSON in a compact but readable form and saves it, after merging a scene with what is
 * already on disk. `writeScene` reads the old file first and then passes the merged scene to
 * `writeJson`, which prints it recursively: a value that fits on a line stays on one, and a longer
 * one is split into its elements.
 */
#include "models/SceneWriter.h"

#include <fstream>
#include <stdexcept>

namespace
{
std::string lineOf(const Json& json)
{
    std::string line;
    for (const char letter : json.dump()) { // texts contain none of these characters
        line += letter;
        if (letter == ':' || letter == ',') line += ' ';
    }
    return line;
}

void print(std::ostream& out, const Json& json, const std::string& indent = "")
{
    constexpr size_t widest = 118;
    if (const std::string line = lineOf(json); line.size() + indent.size() < widest) {
        out << line;
        return;
    }
    const std::string inner = indent + "    ";
    // Starting at the limit forces the first element onto a new line.
    size_t column = widest;
    const char* comma = "";
    out << (json.is_array() ? '[' : '{');
    for (const auto& [name, value] : json.items()) {
        const size_t length = lineOf(value).size() + 2;
        const bool fits = json.is_array() && column + length < widest;
        out << std::exchange(comma, ",") << (fits ? " " : "\n" + inner);
        if (json.is_object()) out << '"' << name << "\": ";
        print(out, value, inner);
        column = (fits ? column : inner.size()) + length;
    }
    out << '\n' << indent << (json.is_array() ? ']' : '}');
}
} // namespace

Json rounded(float value, double parts)
{
    // With 10 parts, 2.96 becomes 29.6, then 30, then the integer 3.
    const double result = std::round(value * parts) / parts;
    return result == std::floor(result) ? Json(static_cast<int>(result)) : Json(result);
}

void writeJson(const std::filesystem::path& path, const Json& json)
{
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path);
    print(file, json);
    file << '\n';
    // A stream keeps its error state, so this also catches a failed open.
    if (!file) throw std::runtime_error("cannot write " + path.string());
}

void writeScene(const std::filesystem::path& content, const std::string& name, Json scene)
{
    const std::filesystem::path path = content / "scenes" / (name + ".json");
    if (std::ifstream file(path); file) {
        // Malformed JSON makes the parser throw here, before the old file is overwritten.
        const Json children = Json::parse(file).value("children", Json::object());
        // A kept object replaces a generated one of the same name.
        for (const auto& [child, object] : children.items())
            if (object.dump().find("\"AudioSource\"") != std::string::npos) scene["children"][child] = object;
    }
    writeJson(path, scene);
}
