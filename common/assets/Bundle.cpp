/*
 * Writes archives of files and reads them in place. The constructor checks the directory and
 * indexes it, while the contents are checked only when find() asks for them, so opening a large
 * bundle stays cheap. Names and contents are views into the mapped file and must not outlive the
 * bundle. A manifest is an ordinary bundle with one JSON file, so it goes through the same code.
 */
#include "assets/Bundle.h"

#include "assets/AssetBundleCommon.h"
#include "engine/Json.h"

#include <cstring>
#include <stdexcept>

namespace
{
constexpr std::string_view mark = "BUNDLE1\n";
constexpr size_t headSize = mark.size() + 2 * sizeof(uint32_t);
constexpr const char* manifestName = "assetbundlemanifest";

void add(std::string& bytes, uint32_t number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); }

/// Removes `count` bytes from the front and returns them.
std::string_view take(std::string_view& bytes, size_t count)
{
    // All reading of the directory passes through here, so a wrong length ends in an exception and
    // not beyond the mapping.
    if (count > bytes.size()) throw std::runtime_error("a bundle is truncated");
    const auto taken = bytes.substr(0, count);
    bytes.remove_prefix(count);
    return taken;
}

uint32_t takeNumber(std::string_view& bytes)
{
    uint32_t number = 0;
    // Names of any length precede the numbers, so these may be unaligned and are copied instead of
    // cast.
    std::memcpy(&number, take(bytes, sizeof number).data(), sizeof number);
    return number;
}
} // namespace

Bundle::Bundle(const std::filesystem::path& file) : file_(file)
{
    try {
        std::string_view rest = file_.bytes();
        if (take(rest, mark.size()) != mark) throw std::runtime_error("this is not a bundle");
        // The size is read before the checksum, in the order in which pack() writes them.
        const uint32_t size = takeNumber(rest), crc = takeNumber(rest);
        std::string_view directory = take(rest, size);
        if (AssetBundleCommon::crc32(directory) != crc) throw std::runtime_error("its directory is damaged");
        while (!directory.empty()) {
            // Braces guarantee evaluation from left to right, which the order offset, size,
            // checksum relies on. Parentheses would not.
            const Place place{takeNumber(directory), takeNumber(directory), takeNumber(directory)};
            const uint32_t length = takeNumber(directory);
            // Names are stored sorted, so the hint makes each insertion cheap. Unsorted names
            // would still be placed correctly.
            places_.emplace_hint(places_.end(), take(directory, length), place);
        }
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

std::optional<std::string_view> Bundle::find(std::string_view path) const
{
    const auto found = places_.find(path);
    if (found == places_.end()) return std::nullopt;
    const auto& [offset, size, crc] = found->second;
    const std::string_view bytes = file_.bytes();
    // substr() throws if the offset is beyond the end, and shortens a size that is too large. Both
    // cases end up as a wrong size below.
    const auto content = offset <= bytes.size() ? bytes.substr(offset, size) : std::string_view();
    if (content.size() != size || AssetBundleCommon::crc32(content) != crc)
        throw std::runtime_error(std::string(path) + " is damaged in its bundle");
    return content;
}

std::vector<std::string> Bundle::paths() const
{
    std::vector<std::string> paths;
    for (const auto& [path, place] : places_) paths.emplace_back(path);
    return paths;
}

std::string Bundle::pack(const Files& files)
{
    size_t directorySize = 0;
    // Offsets count from the start of the bundle, so the directory size must be known first. One
    // file "a.txt" needs 16 + 5 bytes, and its content starts at 16 + 21 = 37.
    for (const auto& [path, content] : files) directorySize += 4 * sizeof(uint32_t) + path.size();
    size_t offset = headSize + directorySize;

    std::string directory, contents;
    for (const auto& [path, content] : files) {
        // The sum is the end of this content. If it fits into 32 bits, so do the offset and the
        // size that are cast below.
        if (offset + content.size() > UINT32_MAX) throw std::runtime_error(path + " makes its bundle too large");
        for (const size_t number : {offset, content.size(), size_t(AssetBundleCommon::crc32(content)), path.size()})
            add(directory, static_cast<uint32_t>(number));
        // The map iterates in order of the names, which makes the output depend on the files
        // alone.
        directory += path;
        contents += content;
        offset += content.size();
    }
    std::string bundle(mark);
    add(bundle, static_cast<uint32_t>(directory.size()));
    add(bundle, AssetBundleCommon::crc32(directory));
    return bundle + directory + contents;
}

Bundle::Dependencies Bundle::readManifest(const std::filesystem::path& file)
{
    const Bundle bundle(file);
    const auto list = bundle.find(manifestName);
    if (!list) throw std::runtime_error(file.string() + " is not a manifest");
    // The JSON is parsed into strings of its own, so the result may outlive the local bundle.
    return fromJson<Dependencies>(Json::parse(*list));
}

std::string Bundle::packManifest(const Dependencies& dependencies)
{
    return pack({{manifestName, toJson(dependencies).text()}});
}
