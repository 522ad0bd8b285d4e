#pragma once

#include "../tests/engine/TemporaryFolder.h"

#include <cstdint>
#include <fstream>

/// A temporary file with the fuzzer's input, for code that reads from a path.
class InputFile
{
public:
    InputFile(const uint8_t* data, size_t size)
    {
        std::ofstream(path(), std::ios::binary).write(reinterpret_cast<const char*>(data), static_cast<long>(size));
    }
    std::filesystem::path path() const { return folder_.path / "input"; }

private:
    const TemporaryFolder folder_;
};
