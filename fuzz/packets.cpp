// Arbitrary bytes for every packet that the server sends. The first two choose the class; the others are its
// payload, repeated up to its size unless the choice says that it is to be short.

#include "net/BinaryConverter.h"
#include "net/protocol/PacketType.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static const std::vector<const PacketType*> received = [] {
        std::vector<const PacketType*> types;
        for (const PacketType& type : PacketType::all())
            if (PacketType::fromServer(type.id) == &type) types.push_back(&type);
        return types;
    }();
    if (size < 3) return 0;
    const size_t choice = data[0] + 256u * data[1];
    const PacketType& type = *received[choice % received.size()];
    const bool whole = choice / received.size() % 4 != 0;

    std::vector<uint8_t> payload(data + 2, data + size);
    if (whole)
        for (size_t i = payload.size(); i < type.size; ++i) payload.push_back(payload[i - (size - 2)]);
    try {
        const Held<void> packet = type.read(payload);
        // What was read is clean: written and read again, it stays as it is.
        std::vector<uint8_t> first(type.size), second(type.size);
        type.write(packet.get(), first);
        type.write(type.read(first).get(), second);
        if (first != second) std::abort();
    } catch (const BinaryError&) {
        if (payload.size() >= type.size) std::abort(); // no packet has a date that could be wrong
    }
    return 0;
}
