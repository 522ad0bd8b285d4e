#include "net/MemoryLine.h"

#include "engine/Unbuilt.h"

void MemoryLine::setServer(Server) { UNBUILT(); }
std::unique_ptr<Transport> MemoryLine::open(const std::string&, Transport::Handlers) { return nullptr; }
std::vector<uint8_t> MemoryLine::receive() { UNBUILT(); }
void MemoryLine::Send(Bytes) { UNBUILT(); }
void MemoryLine::Close() { UNBUILT(); }
bool MemoryLine::isOpen() const { UNBUILT(); }
