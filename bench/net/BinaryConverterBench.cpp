// Reads and writes the login reply, the largest packet. Target: at most five times the time of copying its bytes.

#include "net/BinaryConverter.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/PacketType.h"

#include <benchmark/benchmark.h>

#include <vector>

namespace
{
std::vector<uint8_t> loginReply()
{
    _PACKET_RESPONSE_LOGIN login;
    login.UserData.szNickName = "이름";
    for (auto& item : login.UserData.ItemData) item.nSerial = 1;
    for (auto& member : login.PartyInfo.PartyMember) {
        member.PCInfo.szName = "이름";
        member.PCInfo.szMunpaName = "Guild";
    }
    std::vector<uint8_t> payload(encodedSize<_PACKET_RESPONSE_LOGIN>);
    BinaryConverter::Write(payload, 0, login);
    return payload;
}

void CopyLoginReply(benchmark::State& state)
{
    const auto payload = loginReply();
    std::vector<uint8_t> copy(payload.size());
    for (auto _ : state) {
        std::memcpy(copy.data(), payload.data(), payload.size());
        benchmark::DoNotOptimize(copy.data());
        benchmark::ClobberMemory();
    }
}

void ReadLoginReply(benchmark::State& state)
{
    const auto payload = loginReply();
    _PACKET_RESPONSE_LOGIN login;
    for (auto _ : state) {
        BinaryConverter::Read(payload, 0, login);
        benchmark::DoNotOptimize(&login);
        benchmark::ClobberMemory();
    }
}

void WriteLoginReply(benchmark::State& state)
{
    auto payload = loginReply();
    _PACKET_RESPONSE_LOGIN login;
    BinaryConverter::Read(payload, 0, login);
    for (auto _ : state) {
        BinaryConverter::Write(payload, 0, login);
        benchmark::DoNotOptimize(payload.data());
        benchmark::ClobberMemory();
    }
}

/// Reads a login reply into a new packet each time, as the connection does. This includes allocating the packet's items.
void ReceiveLoginReply(benchmark::State& state)
{
    const auto payload = loginReply();
    const PacketType* type = PacketType::fromServer(_PACKET_RESPONSE_LOGIN_ID);
    for (auto _ : state) benchmark::DoNotOptimize(type->read(payload));
}
} // namespace

BENCHMARK(CopyLoginReply);
BENCHMARK(ReadLoginReply);
BENCHMARK(WriteLoginReply);
BENCHMARK(ReceiveLoginReply);
