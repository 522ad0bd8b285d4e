/*
 * Drives the packet catalogue through raw byte buffers of each entry's size. The first test makes,
 * writes and reads a packet of each type; the second looks types up by id and sender; the third
 * holds parts of a packet that was read. Errors of a read are compared as text, so a failure names
 * the packet type.
 */
#include "net/protocol/PacketType.h"
#include "net/BinaryConverter.h"
#include "net/protocol/packets/Player.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace
{
// Copies the id because the bytes need not be aligned for an int32_t. The payload must have at
// least four bytes.
int32_t idOf(std::span<const uint8_t> payload)
{
    int32_t id;
    std::memcpy(&id, payload.data(), sizeof id);
    return id;
}

// An empty result means that the read succeeded. Exceptions other than BinaryError pass through
// and fail the test.
std::string errorOf(const PacketType& type, std::span<const uint8_t> payload)
{
    try {
        type.read(payload);
    } catch (const BinaryError& error) {
        return error.what();
    }
    return "";
}
} // namespace

TEST(PacketType, EveryPacketKeepsItsIdAndContents)
{
    ASSERT_EQ(PacketType::all().size(), 652u);
    for (const PacketType& type : PacketType::all()) {
        SCOPED_TRACE(type.name);
        std::vector<uint8_t> payload(type.size);
        type.write(type.make().get(), payload);
        EXPECT_EQ(idOf(payload), type.id);

        // Bytes 0 to 3 keep the id. The rest counts 4, 5 … 250, 0, 1, so neighbouring fields
        // differ and a swap would show.
        for (size_t i = 4; i < payload.size(); ++i) payload[i] = static_cast<uint8_t>(i % 251);
        // The two written buffers are compared with each other, not with the payload: one read and
        // write may normalize arbitrary bytes, a second must change nothing.
        std::vector<uint8_t> first(type.size), second(type.size);
        type.write(type.read(payload).get(), first);
        type.write(type.read(first).get(), second);
        EXPECT_EQ(first, second);

        // A payload that is one byte short must be refused.
        payload.pop_back();
        EXPECT_TRUE(errorOf(type, payload).starts_with(std::string(type.name) + " "));
    }
}

TEST(PacketType, FindsTypesByIdAndSender)
{
    using Kind = PacketType::Kind;
    const PacketType* login = PacketType::fromServer(10002);
    ASSERT_NE(login, nullptr);
    EXPECT_STREQ(login->name, "_PACKET_RESPONSE_LOGIN");
    EXPECT_EQ(login->kind, Kind::Reply);
    EXPECT_EQ(PacketType::fromClient(10002), nullptr);
    EXPECT_EQ(PacketType::fromServer(10001), nullptr);
    EXPECT_EQ(PacketType::fromClient(10001)->size, 1291u);
    EXPECT_EQ(PacketType::fromServer(90004)->kind, Kind::Push);
    EXPECT_EQ(PacketType::fromServer(10054), nullptr); // unused
    EXPECT_EQ(PacketType::fromServer(4711), nullptr);

    int received = 0;
    for (const PacketType& type : PacketType::all()) {
        if (type.kind == Kind::Request || type.kind == Kind::Unused) continue;
        // Comparing addresses also proves that no two of these types share an id.
        EXPECT_EQ(PacketType::fromServer(type.id), &type) << type.name;
        ++received;
    }
    EXPECT_EQ(received, 357);
}

TEST(PacketType, HoldersKeepPartsOfAReceivedPacket)
{
    const PacketType* type = PacketType::fromServer(_PACKET_RESPONSE_LOGIN_ID);
    std::vector<uint8_t> payload(type->size);
    _PACKET_RESPONSE_LOGIN sent;
    sent.UserData.szNickName = "이름";
    sent.UserData.ItemData[249].nSerial = 7;
    sent.nEventControl = 3;
    type->write(&sent, payload);

    auto login = std::static_pointer_cast<_PACKET_RESPONSE_LOGIN>(type->read(payload));
    EXPECT_EQ(login->nEventControl, 3);
    // Once login is reset, these holders alone must keep the packet's memory alive.
    const Held<_ITEM_DATA> item = login->UserData.ItemData.held(249);
    const Held<_USER_DATA> user = part(login, login->UserData);
    login.reset();
    EXPECT_EQ(item->nSerial, 7);
    EXPECT_EQ(user->szNickName, "이름");
}
