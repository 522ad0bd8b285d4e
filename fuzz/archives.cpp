// Fuzzes tar archives: every file is read, or the archive is rejected.

#include "engine/Tar.h"
#include "InputFile.h"

#include <cstdlib>
#include <stdexcept>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const InputFile file(data, size);
    try {
        TarReader tar(file.path());
        while (tar.next()) {
            uint64_t read = 0;
            tar.read([&](std::string_view piece) { read += piece.size(); });
            if (read > size) std::abort(); // tar does not compress
        }
    } catch (const std::runtime_error&) {
    }
    return 0;
}
