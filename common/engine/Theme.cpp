/*
 * Looks up colors, default properties and sizes in one JSON theme that is parsed on first use and
 * then kept, so later edits to it have no effect until a restart. Colors and sizes are converted
 * once; defaults are merged per kind and style on demand, with the style winning.
 */
#include "engine/Theme.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Layout.h"
#include "engine/Log.h"

#include <map>

namespace
{
/// Returns the theme file that comes with the program, even if layouts have another source. JSON null if it is unreadable.
const Json& file()
{
    static const Json file = [] {
        Json read;
        // If reading or parsing throws, `read` stays null.
        Guard("the theme", [&] { read = Json::parse(readFile(App::contentPath() / "UI/Theme.json")); });
        return read;
    }();
    return file;
}
} // namespace

Color Theme::color(std::string_view name)
{
    static const auto colors = [] {
        std::map<std::string, Color, std::less<>> colors;
        for (const auto& [name, color] : file()["colors"].members()) colors[name] = fromJson<Color>(color);
        return colors;
    }();
    const size_t space = name.find(' ');
    const auto found = colors.find(name.substr(0, space));
    if (found == colors.end()) throw JsonError("there is no color \"" + std::string(name) + "\"");
    if (space == name.npos) return found->second;
    // "ink 40" looks up "ink" and passes 0.4 to withAlpha(). The copy gives strtof the terminating
    // zero that a string_view lacks.
    return found->second.withAlpha(std::strtof(std::string(name.substr(space)).c_str(), nullptr) / 100);
}

const Json& Theme::usual(std::string_view kind, std::string_view style)
{
    static std::map<std::pair<std::string, std::string>, Json> known;
    // Map nodes don't move, so returned references survive later insertions.
    Json& usual = known[{std::string(kind), std::string(style)}];
    if (!usual.isNull() || (kind.empty() && style.empty())) return usual;
    if (!style.empty() && !file().isNull() && !file()["styles"].has(style))
        Log::error("There is no style \"" + std::string(style) + "\".");
    return usual = merged(file()["usual"][kind], file()["styles"][style]);
}

const Theme::Sizes& Theme::sizes()
{
    static const Sizes sizes = fromJson<Sizes>(file()["sizes"]);
    return sizes;
}

// Merges recursively: {a:1, b:{c:2, d:3}} with {b:{c:5}} gives {a:1, b:{c:5, d:3}}. Arrays are
// replaced whole. A null `says` keeps `usual`, but a null member inside it overrides.
Json merged(const Json& usual, const Json& says)
{
    if (!usual.isObject() || !says.isObject()) return says.isNull() && !usual.isNull() ? usual : says;
    Json all = usual;
    for (const auto& [name, value] : says.members()) {
        const Json& before = usual[name];
        all.set(name, before.isObject() && value.isObject() ? merged(before, value) : value);
    }
    return all;
}
