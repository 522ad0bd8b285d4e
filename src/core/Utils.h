#pragma once

#include "engine/Ref.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class GameObject;

/// Small helpers that everything uses.
class Utils
{
public:
    static constexpr float EPSILON = 1e-5f;

    /// The active object of this name, or a new one at the root of the scene.
    static Ref<GameObject> FindOrCreate(std::string_view name);
    static void DestroyAllChild(const Ref<GameObject>& obj);

    static std::vector<uint8_t> StringToByte(std::string_view str);
    /// Into the start of the bytes; returns how many. Throws when they are too few.
    static size_t StringToByte(std::string_view str, std::span<uint8_t> strbyte);
    /// Without the NULs and spaces around it.
    static std::string ByteToString(std::span<const uint8_t> strbyte);
    static std::string ByteToString(std::span<const uint8_t> strbyte, size_t index, size_t length);
    /// As much of the text as fits; the bytes after it stay as they are.
    static void FromString(std::span<uint8_t> bytes, std::string_view str);
    /// As much as fits.
    static void FromBytes(std::span<uint8_t> dest, std::span<const uint8_t> source);

    static constexpr bool IsOutOfIndex(int64_t length, int64_t index) { return index < 0 || index >= length; }
    static bool nearlyEqual(float a, float b);

    // False, with the reason in the log, when the file system refuses.
    static bool DirectoryCreate(const std::string& strCacheRoot);
    /// True also when there is no such directory.
    static bool DirectoryDelete(const std::string& path, bool recursive);
    static bool FileWriteAllBytes(const std::string& path, std::span<const uint8_t> bytes);
};
