// Fuzzes packets of the server. The first two bytes select the packet type. The others are its payload, repeated up to the
// packet's size or left short.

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
        // Writing and reading a packet again must not change it.
        std::vector<uint8_t> first(type.size), second(type.size);
        type.write(packet.get(), first);
        type.write(type.read(first).get(), second);
        if (first != second) std::abort();
    } catch (const BinaryError&) {
        if (payload.size() >= type.size) std::abort(); // complete packets are always valid, as none contains a date
    }
    return 0;
}
