// Fuzzes sound files: they are loaded or rejected within the memory limit.

#include "engine/Sound.h"

#include <cmath>
#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    try {
        const auto clip = AudioClip::from([&](const std::string&) { return bytes; }, "sound");
        if (!std::isfinite(clip->length()) || clip->length() < 0) std::abort();
    } catch (const std::runtime_error&) {
    }
    return 0;
}
