/*
 * Helpers for scene objects, for text in byte fields and for files. The copies into fixed fields
 * differ in how they treat input that is too long: StringToByte with a span throws, whereas
 * FromString and FromBytes cut it off. The file functions hand their work to Guard as a lambda and
 * signal errors by throwing inside it, which their callers see as a result of false.
 */
#include "core/Utils.h"

#include "engine/Guard.h"
#include "engine/Scene.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <system_error>

Ref<GameObject> Utils::FindOrCreate(std::string_view name)
{
    const auto found = Scenes::findObject(name);
    return found ? found : GameObject::create(std::string(name));
}

void Utils::DestroyAllChild(const Ref<GameObject>& obj)
{
    for (const auto& child : obj->children()) {
        child->setActive(false);
        child->setParent(nullptr);
        child->destroy();
    }
}

std::vector<uint8_t> Utils::StringToByte(std::string_view str) { return {str.begin(), str.end()}; }

size_t Utils::StringToByte(std::string_view str, std::span<uint8_t> strbyte)
{
    if (str.size() > strbyte.size()) throw std::length_error("the text is longer than its field");
    std::copy(str.begin(), str.end(), strbyte.begin());
    return str.size();
}

std::string Utils::ByteToString(std::span<const uint8_t> strbyte)
{
    // The explicit length of 2 keeps the NUL, which would otherwise end the literal at once.
    constexpr std::string_view removeChar("\0 ", 2);
    const std::string_view text(reinterpret_cast<const char*>(strbyte.data()), strbyte.size());
    const size_t begin = text.find_first_not_of(removeChar);
    // A field of nothing but NULs and spaces gives an empty string. Without this exit, substr
    // would throw for the position npos.
    if (begin == text.npos) return {};
    return std::string(text.substr(begin, text.find_last_not_of(removeChar) + 1 - begin));
}

std::string Utils::ByteToString(std::span<const uint8_t> strbyte, size_t index, size_t length)
{
    // The subtraction cannot wrap because index is checked first, whereas index + length could: 4
    // plus the largest size_t is 3.
    if (index > strbyte.size() || length > strbyte.size() - index) throw std::out_of_range("no such bytes");
    return ByteToString(strbyte.subspan(index, length));
}

void Utils::FromString(std::span<uint8_t> bytes, std::string_view str)
{
    std::copy_n(str.begin(), std::min(str.size(), bytes.size()), bytes.begin());
}

void Utils::FromBytes(std::span<uint8_t> dest, std::span<const uint8_t> source)
{
    std::copy_n(source.begin(), std::min(source.size(), dest.size()), dest.begin());
}

bool Utils::nearlyEqual(float a, float b)
{
    if (a == b) return true;
    const float difference = std::abs(a - b);
    if (a == 0 || b == 0 || difference < EPSILON) return difference < EPSILON * EPSILON;
    return difference / (std::abs(a) + std::abs(b)) < EPSILON;
}

bool Utils::DirectoryCreate(const std::string& strCacheRoot)
{
    return Guard("creating a directory", [&] { std::filesystem::create_directories(strCacheRoot); });
}

bool Utils::DirectoryDelete(const std::string& path, bool recursive)
{
    return Guard("deleting a directory", [&] {
        // A path to a regular file ends here too, so the file is left alone.
        if (!std::filesystem::is_directory(path)) return;
        if (recursive)
            std::filesystem::remove_all(path);
        else
            std::filesystem::remove(path);
    });
}

bool Utils::FileWriteAllBytes(const std::string& path, std::span<const uint8_t> bytes)
{
    return Guard("writing a file", [&] {
        std::ofstream file(path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        // Closing flushes the buffer, so the check below also catches a write that fails this
        // late.
        file.close();
        if (!file) throw std::system_error(errno, std::generic_category(), path);
    });
}
