#pragma once

#include "engine/Ref.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class GameObject;

class Utils
{
public:
    static constexpr float EPSILON = 1e-5f;

    /// Returns the active object of this name, or creates one at the root of the scene.
    static Ref<GameObject> FindOrCreate(std::string_view name);
    static void DestroyAllChild(const Ref<GameObject>& obj);

    static std::vector<uint8_t> StringToByte(std::string_view str);
    /// Copies `str` to the start of `strbyte`, and returns the length of `str`. Throws if `strbyte` is too short.
    static size_t StringToByte(std::string_view str, std::span<uint8_t> strbyte);
    /// Returns the text without leading and trailing NULs and spaces.
    static std::string ByteToString(std::span<const uint8_t> strbyte);
    static std::string ByteToString(std::span<const uint8_t> strbyte, size_t index, size_t length);
    /// Copies as much of `str` as fits. Leaves the remaining bytes unchanged.
    static void FromString(std::span<uint8_t> bytes, std::string_view str);
    /// Copies as many bytes as fit.
    static void FromBytes(std::span<uint8_t> dest, std::span<const uint8_t> source);

    static constexpr bool IsOutOfIndex(int64_t length, int64_t index) { return index < 0 || index >= length; }
    static bool nearlyEqual(float a, float b);

    // File operations: false on failure, with the reason in the log.
    static bool DirectoryCreate(const std::string& strCacheRoot);
    /// Deletes a directory. False on failure; true also if the directory does not exist.
    static bool DirectoryDelete(const std::string& path, bool recursive);
    static bool FileWriteAllBytes(const std::string& path, std::span<const uint8_t> bytes);
};
