#include "net/CommonSocket.h"

#include "engine/Unbuilt.h"

CommonSocket::CommonSocket(std::string address, PacketDispatcher& packetManager)
    : Url(std::move(address)), PacketManager(packetManager), Protocol([this](Bytes payload) { ReceivePacket(payload); })
{
}
CommonSocket::~CommonSocket() = default;
void CommonSocket::Open(Action, Action, Action) { UNBUILT(); }
void CommonSocket::Close() { UNBUILT(); }
bool CommonSocket::IsConnected() const { UNBUILT(); }
bool CommonSocket::Send(Bytes) { UNBUILT(); }
void CommonSocket::ReceivePacket(Bytes) { UNBUILT(); }
void CommonSocket::Update() { UNBUILT(); }
std::string CommonSocket::ToString() const { UNBUILT(); }
