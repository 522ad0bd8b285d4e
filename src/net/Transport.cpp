#include "net/Transport.h"

#include "engine/Unbuilt.h"

std::unique_ptr<Transport> Transport::openTcp(const std::vector<HostEndPoint>&, Handlers) { UNBUILT(); }
std::unique_ptr<Transport> Transport::openWebSocket(const std::string&, Handlers) { UNBUILT(); }
