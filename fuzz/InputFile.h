#pragma once

#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>

/// A temporary file with the fuzzer's input, for code that reads from a path.
class InputFile
{
public:
    InputFile(const uint8_t* data, size_t size)
    {
        std::string pattern = std::filesystem::temp_directory_path() / "fuzz.XXXXXX";
        if (!mkdtemp(pattern.data())) std::abort();
        folder_ = pattern;
        std::ofstream(path(), std::ios::binary).write(reinterpret_cast<const char*>(data), static_cast<long>(size));
    }
    ~InputFile() { remove_all(folder_); }
    InputFile(const InputFile&) = delete;
    InputFile& operator=(const InputFile&) = delete;

    std::filesystem::path path() const { return folder_ / "input"; }

private:
    std::filesystem::path folder_;
};
