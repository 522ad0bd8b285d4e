// Fuzzes frame parsing. The first byte determines the size of the pieces, which must not change the result.

#include "net/ProtocolProcessor.h"

#include <algorithm>
#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    if (size < 2) return 0;
    const ProtocolProcessor::Bytes stream(data + 1, size - 1);
    const auto read = [&](size_t cut) {
        std::vector<uint8_t> received;
        ProtocolProcessor reader([&](ProtocolProcessor::Bytes payload) {
            if (payload.empty()) std::abort();
            received.push_back(static_cast<uint8_t>(payload.size()));
            received.insert(received.end(), payload.begin(), payload.end());
        });
        for (size_t at = 0; at < stream.size(); at += cut)
            reader.Parse(stream.subspan(at, std::min(cut, stream.size() - at)));
        return received;
    };
    if (read(stream.size()) != read(1 + data[0])) std::abort();
    return 0;
}
