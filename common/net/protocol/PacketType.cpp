/*
 * Joins the packet lists into one table and answers lookups by id or by class from indexes built
 * over it. The table and the indexes are function-local statics, built once on first use. The
 * indexes hold pointers into the table, so it must not change afterwards.
 */
#include "net/protocol/PacketType.h"

#include "net/protocol/PacketList.h"

#include <string>
#include <typeindex>
#include <unordered_map>

namespace
{
using TypesById = std::unordered_map<int32_t, const PacketType*>;

template <class Wanted> TypesById collect(Wanted wanted)
{
    TypesById types;
    // emplace keeps the first type it gets for an id and ignores a later duplicate without notice.
    for (const PacketType& type : PacketType::all())
        if (wanted(type.kind)) types.emplace(type.id, &type);
    return types;
}

const PacketType* find(const TypesById& types, int32_t id)
{
    auto found = types.find(id);
    return found == types.end() ? nullptr : found->second;
}
} // namespace

const std::vector<PacketType>& PacketType::all()
{
    static const std::vector<PacketType> types = [] {
        std::vector<PacketType> all;
        for (PacketList list :
             {arenaPackets(),  auctionPackets(), booksPackets(),     chatPackets(),      dungeonsPackets(),
              eventsPackets(), friendsPackets(), guildPackets(),     itemsPackets(),     manorPackets(),
              partyPackets(),  petsPackets(),    playerPackets(),    purchasesPackets(), questsPackets(),
              skillsPackets(), systemPackets(),  treasuresPackets(), upgradesPackets(),  worldPackets()})
            all.insert(all.end(), list.begin(), list.end());
        return all;
    }();
    return types;
}

const PacketType* PacketType::fromServer(int32_t id)
{
    static const TypesById types = collect([](Kind kind) { return kind == Kind::Reply || kind == Kind::Push; });
    return find(types, id);
}

const PacketType* PacketType::fromClient(int32_t id)
{
    static const TypesById types = collect([](Kind kind) { return kind == Kind::Request; });
    return find(types, id);
}

const PacketType& PacketType::of(const std::type_info& packet)
{
    static const auto types = [] {
        std::unordered_map<std::type_index, const PacketType*> types;
        // Keyed by class instead of id, so unused packets and shared ids are covered too.
        for (const PacketType& type : all()) types.emplace(*type.packet, &type);
        return types;
    }();
    // at() throws std::out_of_range for a class that is in none of the lists.
    return *types.at(packet);
}

Held<void> PacketType::read(std::span<const uint8_t> payload) const
{
    Held<void> packet = make();
    try {
        decode(payload, packet.get());
    } catch (const BinaryError& error) {
        // Only a BinaryError gets the class name in front; other exceptions pass through
        // unchanged.
        throw BinaryError(std::string(name) + " " + error.what());
    }
    return packet;
}
